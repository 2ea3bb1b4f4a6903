import { registerTexts } from '@/i18n/translate'

registerTexts({
  'document.detail': ['文档', '文件', 'Document'],
  'document.new': ['添加文档', '新增文件', 'Add document'],
  'document.edit': ['编辑文档', '編輯文件', 'Edit document'],
  'document.reparse': ['重新处理', '重新處理', 'Reprocess'],
  'document.download': ['下载', '下載', 'Download'],

  'document.info': ['文件信息', '檔案資訊', 'File info'],
  'document.format': ['文件类型', '檔案類型', 'File type'],
  'document.source': ['来源', '來源', 'Source'],
  'document.size': ['大小', '大小', 'Size'],
  'document.category': ['分类', '分類', 'Category'],
  'document.fileId': ['文件 ID', '檔案 ID', 'File ID'],
  'document.summary': ['摘要', '摘要', 'Summary'],
  'document.emptySummary': ['暂无摘要', '暫無摘要', 'No summary'],
  'document.expand': ['展开', '展開', 'Expand'],
  'document.collapse': ['收起', '收合', 'Collapse'],

  'document.content': ['内容', '內容', 'Content'],
  'document.preview': ['预览', '預覽', 'Preview'],
  'document.noPreview': ['暂无预览', '暫無預覽', 'No preview'],
  'document.chunks': ['分块', '分塊', 'Chunks'],
  'document.chunk': ['分块 {index}', '分塊 {index}', 'Chunk {index}'],
  'document.noChunks': ['暂无分块', '暫無分塊', 'No chunks'],
  'document.pipeline': ['流程', '流程', 'Pipeline'],
  'document.noPipeline': ['暂无处理记录', '暫無處理紀錄', 'No pipeline data'],

  'document.editBody': ['编辑内容', '編輯內容', 'Edit content'],
  'document.title': ['标题', '標題', 'Title'],
  'document.bodyPlaceholder': ['输入内容（支持 Markdown）', '輸入內容（支援 Markdown）', 'Write content (Markdown supported)'],
  'document.emptyBody': ['暂无内容，可在此添加。', '暫無內容，可在此新增。', 'No content yet. Add it here.'],
  'document.metadata': ['标题与分类', '標題與分類', 'Title & category'],
  'document.draft': ['保存草稿', '儲存草稿', 'Save draft'],
  'document.publish': ['发布并处理', '發佈並處理', 'Publish & process'],
})
