import { textsOf } from '@/i18n/translate'

export const teamText = textsOf('mobile.', {
  resourceTeamSubtitle: ['管理团队和成员', '管理團隊和成員', 'Organize teams and members'],
  resourceTeamPeople: ['成员', '成員', 'Members'],
  resourceSearchMembers: ['搜索团队或成员', '搜尋團隊或成員', 'Search teams or members'],
  resourceMembersCount: ['{count} 名成员', '{count} 名成員', '{count} members'],
  resourceMembersFailed: ['部分团队的成员加载失败，搜索结果可能不完整', '部分團隊的成員載入失敗，搜尋結果可能不完整', 'The members of some teams could not be loaded, so the search may miss them'],
  resourceNewTeam: ['新建团队', '新增團隊', 'New team'],
  resourceEditTeam: ['编辑团队', '編輯團隊', 'Edit team'],
  resourceTeamHasMembers: ['请先移除全部成员，再删除此团队', '請先移除全部成員，再刪除此團隊', 'Remove all members before deleting this team'],
  'resourceUi.allTeams': ['全部团队', '全部團隊', 'All teams'],
  'resourceUi.teamDetails': ['团队详情', '團隊詳情', 'Team details'],
  'resourceUi.joined': ['已加入成员 {count} 人', '已加入成員 {count} 人', '{count} team members'],
  addMember: ['添加成员', '新增成員', 'Add member'],
  'resourceUi.manageMembers': ['管理成员', '管理成員', 'Manage members'],
  'resourceUi.removeMember': ['移除成员', '移除成員', 'Remove member'],
  'resourceUi.deleteTeam': ['删除团队', '刪除團隊', 'Delete team'],
})

export const teamDeletionText = textsOf('mobile.teamConfirm.', {
  deleteTitle: ['删除团队', '刪除團隊', 'Delete team'],
  deleteContent: ['删除团队“{name}”？此操作无法撤销。', '刪除團隊「{name}」？此操作無法復原。', 'Delete team {name}? This action cannot be undone.'],
  blocked: ['请先移除全部成员，再删除此团队。', '請先移除全部成員，再刪除此團隊。', 'Remove all members before deleting this team.'],
})
