import { goHttp, type RequestOptions } from '@/core/request'

/** An id in the form in which the server sent it: a number, or text if it is too large for a JavaScript number. */
export type Id = string | number

interface UserListQuery {
  page: number
  pageSize: number
  name?: string
  role?: string
}

export interface Invitation {
  name: string
  emails: string[]
  type: 'user'
  roleIds?: Id[]
  teamIds?: Id[]
}

export interface PasswordReset {
  password: string
  code: string
  codeId: string
}

export interface PasswordChange {
  code: string
  codeId: string
  oldPassword: string
  newPassword: string
  confirmPassword: string
}

export interface CorporateInfo {
  company_name: string
  contact_name: string
  phone_code: string
  phone_number: string
  industry: number
  channels: number[]
  service_desc: string
  support_desc: string
  channel_other_text: string
}

const withToast = { showMsg: true }

export const userApi = {
  getAssignableRoles: (options?: RequestOptions) => goHttp.get('/api/user/assignableRoles', {}, options),
  getUserPermissionRoles: (userId: Id, options?: RequestOptions) =>
    goHttp.get('/api/user/permissionRoles', { userId }, options),
  replaceUserPermissionRoles: (userId: Id, roleIds: Id[]) =>
    goHttp.put('/api/user/permissionRoles', { userId, roleIds }),

  getUserList: (query: UserListQuery) => goHttp.get('/api/user/userList', query),
  getUserDetail: (query: { ID: Id }) => goHttp.get('/api/user/user', query),
  getInvitationOptions: () => goHttp.get('/api/user/invitationOptions'),
  /** The server writes the invitation in the language of the user who sends it, which it reads from the headers. */
  inviteMembers: (body: Invitation) => goHttp.post('/api/user/inviteMember', body),
  updateUser: (body: { ID: Id; name: string; type?: unknown }) => goHttp.put('/api/user/user', body),
  deleteUser: (body: { ID: Id }) => goHttp.delete('/api/user/user', body, withToast),

  forgetWithSms: (body: PasswordReset & { regionCode: string; phone: string }) =>
    goHttp.post('/api/user/forgetWithSms', body, withToast),
  forgetWithEmail: (body: PasswordReset & { email: string }) =>
    goHttp.post('/api/user/forgetWithEmail', body, withToast),

  getInfo: (query: { ID: Id }) => goHttp.get('/api/user/info', query),
  getProfile: () => goHttp.get('/api/user/profile'),
  updateProfileBasic: (body: { name: string } | { avatar: string }) =>
    goHttp.put('/api/user/profile/basic', body, withToast),
  updateProfileEmail: (body: { code: string; codeId: string; email: string }) =>
    goHttp.put('/api/user/profile/email', body, withToast),
  updateProfilePhone: (body: { code: string; codeId: string; regionCode: string; phone: string }) =>
    goHttp.put('/api/user/profile/phone', body, withToast),
  changePassword: (body: PasswordChange) => goHttp.post('/api/user/changePassword', body, withToast),
  getTenantCorporateInfo: () => goHttp.get('/api/user/tenantCorporateInfo'),
  saveTenantCorporateInfo: (body: CorporateInfo) =>
    goHttp.post('/api/user/tenantCorporateInfo', body, withToast),
}
