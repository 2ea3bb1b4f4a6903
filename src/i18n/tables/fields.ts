import type { TextTable } from '../translate'

/** Labels of fields and columns that many records have. */
export const fieldTexts = {
  name: ['名称', '名稱', 'Name'],
  description: ['描述', '描述', 'Description'],
  details: ['详情', '詳情', 'Details'],
  status: ['状态', '狀態', 'Status'],
  type: ['类型', '類型', 'Type'],
  content: ['消息内容', '訊息內容', 'Content'],
  message: ['消息', '訊息', 'Message'],
  prompt: ['提示词', '提示詞', 'Prompt'],
  date: ['日期', '日期', 'Date'],
  createdAt: ['创建时间', '建立時間', 'Created'],
  updatedAt: ['更新时间', '更新時間', 'Updated'],
  members: ['成员', '成員', 'Members'],
  searchPlaceholder: ['名称、账号或内容', '名稱、帳號或內容', 'Name, account or content'],
} satisfies TextTable
