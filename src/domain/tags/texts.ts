import { textsOf } from '@/i18n/translate'

/** The texts for choosing tags, as a filter or for a customer. */
export const tagText = textsOf('mobile.', {
  cvTagHint: ['同组标签匹配任一，跨组同时满足', '同組標籤符合任一，跨組同時符合', 'Any tag per group; all selected groups'],
  cvTagUngrouped: ['未分组', '未分組', 'Ungrouped'],
  cvTagNoMatch: ['没有匹配的标签', '沒有相符的標籤', 'No matching tags'],
  cvTagLoadFailed: ['标签加载失败，请重试', '標籤載入失敗，請重試', 'Could not load tags. Please retry.'],
  cvRemoveFilterTag: ['移除标签 {name}', '移除標籤 {name}', 'Remove tag {name}'],

  cvTagSearch: ['搜索标签', '搜尋標籤', 'Search tags'],
  cvTagSearchAll: ['搜索标签或分组', '搜尋標籤或分組', 'Search tags or groups'],
  cvSelectedTags: ['已选择 {count} 个标签', '已選擇 {count} 個標籤', '{count} tags selected'],
  cvSingle: ['单选', '單選', 'Single'],
  cvMultiple: ['多选', '多選', 'Multiple'],
  cvClearGroup: ['清空本组', '清除本組', 'Clear group'],
  cvSaveTags: ['保存标签', '儲存標籤', 'Save tags'],
  cvTagsSaveHint: ['保存后生效', '儲存後生效', 'Save to apply'],
  cvTagAISource: ['AI 根据对话动态更新', 'AI 依對話動態更新', 'AI updates from conversations'],
  cvTagSystemSource: ['系统根据客户数据更新', '系統依客戶資料更新', 'Updated from customer data'],
  cvTagManualSource: ['客服手动标记', '客服手動標記', 'Tagged by agents'],
})
