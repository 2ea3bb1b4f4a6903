import { textsOf } from '@/i18n/translate'

export const documentText = textsOf('mobile.document.', {
  detail: ['文档', '文件', 'Document'],
  new: ['添加文档', '新增文件', 'Add document'],
  edit: ['编辑文档', '編輯文件', 'Edit document'],
  reparse: ['重新处理', '重新處理', 'Reprocess'],
  download: ['下载', '下載', 'Download'],

  info: ['文件信息', '檔案資訊', 'File info'],
  format: ['文件类型', '檔案類型', 'File type'],
  source: ['来源', '來源', 'Source'],
  size: ['大小', '大小', 'Size'],
  category: ['分类', '分類', 'Category'],
  fileId: ['文件 ID', '檔案 ID', 'File ID'],
  summary: ['摘要', '摘要', 'Summary'],
  emptySummary: ['暂无摘要', '暫無摘要', 'No summary'],
  expand: ['展开', '展開', 'Expand'],
  collapse: ['收起', '收合', 'Collapse'],

  content: ['内容', '內容', 'Content'],
  preview: ['预览', '預覽', 'Preview'],
  noPreview: ['暂无预览', '暫無預覽', 'No preview'],
  chunks: ['分块', '分塊', 'Chunks'],
  chunk: ['分块 {index}', '分塊 {index}', 'Chunk {index}'],
  noChunks: ['暂无分块', '暫無分塊', 'No chunks'],
  pipeline: ['流程', '流程', 'Pipeline'],
  noPipeline: ['暂无处理记录', '暫無處理紀錄', 'No pipeline data'],

  editBody: ['编辑内容', '編輯內容', 'Edit content'],
  title: ['标题', '標題', 'Title'],
  bodyPlaceholder: ['输入内容（支持 Markdown）', '輸入內容（支援 Markdown）', 'Write content (Markdown supported)'],
  emptyBody: ['暂无内容，可在此添加。', '暫無內容，可在此新增。', 'No content yet. Add it here.'],
  metadata: ['标题与分类', '標題與分類', 'Title & category'],
  draft: ['保存草稿', '儲存草稿', 'Save draft'],
  publish: ['发布并处理', '發佈並處理', 'Publish & process'],
})
