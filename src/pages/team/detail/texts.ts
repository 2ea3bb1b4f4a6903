import { textsOf } from '@/i18n/translate'

export const teamMemberText = textsOf('mobile.teamConfirm.', {
  removeTitle: ['移除成员', '移除成員', 'Remove member'],
  removeContent: ['将“{name}”移出此团队？', '將「{name}」移出此團隊？', 'Remove {name} from this team?'],
  removeHint: ['账号和其他团队的成员身份将保留。', '帳號和其他團隊的成員身分將保留。', 'The account and other team memberships are kept.'],
  remove: ['移除', '移除', 'Remove'],
  addPickerTitle: ['添加成员', '新增成員', 'Add members'],
  context: ['企业组织', '企業組織', 'Organization'],
  addTitle: ['添加企业成员', '新增企業成員', 'Add organization members'],
  filter: ['筛选', '篩選', 'Filters'],
  'member.search_placeholder': ['搜索成员', '搜尋成員', 'Search members'],
  'member.role_filter': ['角色名称', '角色名稱', 'Role name'],
  'member.contact_filter': ['邮箱 / 手机号', '電郵 / 手機號碼', 'Email / phone'],
  'member.no_contact': ['暂无邮箱或手机号', '暫無電郵或手機號碼', 'No email or phone'],
  'member.no_results': ['没有匹配的成员', '沒有相符的成員', 'No matching members'],
  'member.no_candidates': ['没有可添加的成员', '沒有可新增的成員', 'No members to add'],
  'member.selected': ['已选 {count} 人', '已選 {count} 人', '{count} selected'],
  'member.add': ['加入团队', '加入團隊', 'Add to team'],
})
