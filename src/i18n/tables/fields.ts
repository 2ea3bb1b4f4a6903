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
  date: ['日期', '日期', 'Date'],
  createdAt: ['创建时间', '建立時間', 'Created'],
  updatedAt: ['更新时间', '更新時間', 'Updated'],
  members: ['成员', '成員', 'Members'],
  searchPlaceholder: ['名称、账号或内容', '名稱、帳號或內容', 'Name, account or content'],

  // People and their accounts.
  password: ['密码', '密碼', 'Password'],
  phone: ['电话', '電話', 'Phone'],
  email: ['邮箱', '電郵', 'Email'],
  resourceCodeInvalid: ['请使用字母、数字、下划线或连字符', '請使用字母、數字、底線或連字號', 'Use letters, numbers, underscores or hyphens'],
  resourceEmailInvalid: ['请输入有效的邮箱', '請輸入有效的電郵', 'Enter a valid email'],
  photo: ['图片', '圖片', 'Photo'],
  cvCustomerDetails: ['查看详情', '查看詳情', 'View details'],

  // Channels.
  cvAccount: ['渠道 / 账号', '渠道 / 帳號', 'Channel / account'],
  'resourceUi.allDay': ['全天', '全天', 'All day'],
} satisfies TextTable
