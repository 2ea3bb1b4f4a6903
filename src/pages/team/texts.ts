import { registerTexts, type TextTable } from '@/i18n/translate'

registerTexts({
  resourceTeamSubtitle: ['管理团队和成员', '管理團隊和成員', 'Organize teams and members'],
  resourceTeamPeople: ['成员', '成員', 'Members'],
  resourceSearchMembers: ['搜索团队或成员', '搜尋團隊或成員', 'Search teams or members'],
  resourceMembersCount: ['{count} 名成员', '{count} 名成員', '{count} members'],
  resourceMembersFailed: ['部分团队的成员加载失败，搜索结果可能不完整', '部分團隊的成員載入失敗，搜尋結果可能不完整', 'The members of some teams could not be loaded, so the search may miss them'],
} satisfies TextTable)
