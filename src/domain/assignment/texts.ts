import { textsOf } from '@/i18n/translate'

/** The texts of the sheets in which the user assigns a chat or a channel to colleagues or a bot. */
export const assignmentText = textsOf('mobile.channelPicker.', {
  title: ['分配渠道成员', '指派渠道成員', 'Assign channel members'],
  method: ['分配方式', '指派方式', 'Assignment'],
  member: ['分配给成员', '指派給成員', 'Assign to members'],
  team: ['分配给团队', '指派給團隊', 'Assign to a team'],
  unassigned: ['不分配', '不指派', 'Unassigned'],
  chooseMembers: ['选择成员', '選擇成員', 'Choose members'],
  chooseTeams: ['选择团队', '選擇團隊', 'Choose a team'],
  multiple: ['可多选', '可多選', 'Multiple'],
  single: ['单选', '單選', 'Single'],
  save: ['保存分配', '儲存指派', 'Save assignment'],
  noMembers: ['没有可选成员', '沒有可選成員', 'No available members'],
  noTeams: ['没有可选团队', '沒有可選團隊', 'No available teams'],
  botTitle: ['分配机器人', '指派機器人', 'Assign bot'],
  bot: ['接待机器人', '接待機器人', 'Service bot'],
  searchBot: ['搜索机器人名称或用途', '搜尋機器人名稱或用途', 'Search bot name or purpose'],
  none: ['不使用', '不使用', 'None'],
  noBots: ['没有可选机器人', '沒有可選機器人', 'No available bots'],
  noResults: ['没有匹配的结果', '沒有相符的結果', 'No matches'],
  trySearch: ['换个关键词试试', '換個關鍵字試試', 'Try another keyword'],
})
