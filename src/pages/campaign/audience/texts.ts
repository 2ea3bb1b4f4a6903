import { textsOf } from '@/i18n/translate'

export const audienceText = textsOf('mobile.camp.', {
  audienceNotice: [
    '仅显示账号（{name}）可触达的客户。',
    '僅顯示帳號（{name}）可觸及的客戶。',
    'Only reachable customers for this account ({name}) are shown.',
  ],
  audienceDefault: ['未选择时发送给全部可触达客户', '未選擇時傳送給全部可觸及客戶', 'No selection uses all reachable recipients'],
  personalCount: ['{count} 位客户', '{count} 位客戶', '{count} customers'],
  groupCount: ['{count} 个群聊', '{count} 個群組', '{count} groups'],
  selectCurrent: ['全选已显示的', '全選已顯示的', 'Select this list'],
  audienceLowest: ['最低分', '最低分', 'Min. score'],
  audienceHighest: ['最高分', '最高分', 'Max. score'],
})

export const filterText = textsOf('mobile.camp.pc.marketing.filter.', {
  title: ['筛选受众', '篩選受眾', 'Filter audience'],
  criteria: ['筛选条件', '篩選條件', 'Filters'],
  region: ['地区', '地區', 'Region'],
  all_countries: ['全部国家和地区', '全部國家和地區', 'All countries'],
  last_active: ['最近活跃', '最近活躍', 'Last active'],
  since: ['{day} 起', '{day} 起', 'since {day}'],
  tags: ['标签', '標籤', 'Tags'],
  search_placeholder: ['搜索客户…', '搜尋客戶…', 'Search customers...'],
  group_search_placeholder: ['搜索群聊或备注', '搜尋群組或備註', 'Search groups or notes'],
  tab_candidates: ['候选', '候選', 'Candidates'],
  tab_selected: ['已选', '已選', 'Selected'],
  none_selected: ['未选择', '未選擇', 'None selected'],
  selected_unit: ['{count} 位客户', '{count} 位客戶', '{count} customers'],
  currently_selected: ['已选：', '已選：', 'Selected: '],
  clear_current: ['清空已选', '清空已選', 'Clear this tab'],
  score: ['意向分', '意向分', 'Intent score'],
  group_status: ['群聊状态', '群組狀態', 'Group Status'],
  group_status_all: ['全部', '全部', 'All'],
  group_status_active: ['正常', '正常', 'Active'],
  group_status_dissolved: ['已解散', '已解散', 'Dissolved'],
  group_member_count: ['{count} 位成员', '{count} 位成員', '{count} members'],
  group_not_selectable: ['此群聊不可选择', '此群組不可選擇', 'This group cannot be selected'],
  group_members: ['成员', '成員', 'Members'],
  group_members_title: ['成员：{name}', '成員：{name}', 'Members: {name}'],
})
