import { textsOf } from '@/i18n/translate'

/** The texts for a document's source and state, and for a document without a category. */
export const documentFactText = textsOf('mobile.', {
  draft: ['草稿', '草稿', 'Draft'],
  'document.manual': ['在线文档', '線上文件', 'Online document'],
  'document.file': ['上传文件', '上傳檔案', 'Uploaded file'],
  'document.url': ['网页', '網頁', 'Web page'],
  'document.pending': ['等待处理', '等待處理', 'Pending'],
  'document.processing': ['处理中', '處理中', 'Processing'],
  'document.completed': ['已就绪', '已就緒', 'Ready'],
  'document.failed': ['失败', '失敗', 'Failed'],
  'document.cancelled': ['已取消', '已取消', 'Cancelled'],
  'document.running': ['运行中', '執行中', 'Running'],
  'document.success': ['已完成', '已完成', 'Completed'],
  'document.uncategorized': ['未分类', '未分類', 'Uncategorized'],
})
export type DocumentFactText = Parameters<typeof documentFactText>[0]
