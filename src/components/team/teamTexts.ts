import { registerTexts, type TextTable } from '@/i18n/translate'

registerTexts({
  resourceNewTeam: ['新建团队', '新增團隊', 'New team'],
  resourceEditTeam: ['编辑团队', '編輯團隊', 'Edit team'],
  resourceTeamHasMembers: [
    '请先移除全部成员，再删除此团队',
    '請先移除全部成員，再刪除此團隊',
    'Remove all members before deleting this team',
  ],
  'teamConfirm.deleteTitle': ['删除团队', '刪除團隊', 'Delete team'],
  'teamConfirm.deleteContent': [
    '删除团队“{name}”？此操作无法撤销。',
    '刪除團隊「{name}」？此操作無法復原。',
    'Delete team {name}? This action cannot be undone.',
  ],
  'teamConfirm.blocked': [
    '请先移除全部成员，再删除此团队。',
    '請先移除全部成員，再刪除此團隊。',
    'Remove all members before deleting this team.',
  ],
} satisfies TextTable)
