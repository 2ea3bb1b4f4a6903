import type { TextTable } from '../translate'

/** Choosing rows of a list, and doing something with all of them. */
export const choosingTexts = {
  cvReset: ['重置', '重設', 'Reset'],
  cvSelected: ['已选 {count}', '已選 {count}', '{count} selected'],

  cvBatch: ['批量操作', '批次操作', 'Bulk actions'],
  cvSelectAll: ['全选', '全選', 'Select all'],
  cvBatchFailed: ['{count} 项操作失败，请检查后重试', '{count} 項操作失敗，請檢查後重試', '{count} actions failed. Review and retry'],
} satisfies TextTable
