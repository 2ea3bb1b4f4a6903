import { textsOf } from '@/i18n/translate'

export const industryText = textsOf('mobile.industryMobile.', {
  total: ['共 {count} 条', '共 {count} 筆', 'Total {count}'],
  title: ['行业知识', '產業知識', 'Industry knowledge'],
  search: ['搜索知识库', '搜尋知識庫', 'Search knowledge'],
  documentSearch: ['搜索文档', '搜尋文件', 'Search documents'],
  allDocuments: ['全部文档', '全部文件', 'All documents'],
  readonly: ['只读', '唯讀', 'Read only'],
  documents: ['{count} 份文档', '{count} 份文件', '{count} documents'],
  version: ['版本', '版本', 'Version'],
  source: ['来源', '來源', 'Source'],
  effective: ['生效日期', '生效日期', 'Effective date'],
  region: ['适用地区', '適用地區', 'Region'],
  previewNote: ['只读预览 · {count} 个问答', '唯讀預覽 · {count} 個問答', 'Read-only preview · {count} Q&A sections'],
  summary: ['摘要', '摘要', 'Summary'],
  fileContent: ['文件内容', '檔案內容', 'File content'],
  documentType: ['文件类型', '檔案類型', 'File type'],
  documentCategory: ['分类', '分類', 'Category'],
})
