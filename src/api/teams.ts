import { goHttp } from '@/core/request'

const team = '/api/team/team'
const withToast = { showMsg: true }

export interface TeamForm {
  name: string
  /** 1 enabled, 2 disabled. */
  enable: number
}

export const teamApi = {
  getTeamList: (query: { page: number; pageSize: number }) => goHttp.get('/api/team/teamList', query),
  getTeamDetail: (query: { ID: number }) => goHttp.get(team, query),
  createTeam: (body: TeamForm) => goHttp.post(team, body, withToast),
  updateTeam: (body: TeamForm & { ID: number }) => goHttp.put(team, body, withToast),
  deleteTeam: (body: { ID: number }) => goHttp.delete(team, body, withToast),
  getTeamMembers: (query: { ID: number }) => goHttp.get('/api/team/getUserTeam', query),
  /** Replaces all members, so `memberIds` must contain the existing ones, too. */
  addTeamMembers: (body: { ID: number; memberIds: readonly number[] }) =>
    goHttp.post('/api/team/addUserTeam', body, withToast),
}
