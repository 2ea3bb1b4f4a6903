import { textsOf } from '@/i18n/translate'

export const knowledgeListText = textsOf('mobile.', {
  resourceIndustryKnowledge: ['行业知识', '產業知識', 'Industry knowledge'],
  resourceIndustryKnowledgeHint: ['浏览行业知识和常见问题', '瀏覽產業知識和常見問題', 'Browse industry knowledge and FAQs'],
  resourceKnowledgeSearch: ['搜索知识库', '搜尋知識庫', 'Search knowledge bases'],
  resourceKnowledgeCreate: ['新建知识库', '新增知識庫', 'New knowledge base'],
  resourceKnowledgeCreateSubmit: ['创建知识库', '建立知識庫', 'Create knowledge base'],
  resourceKnowledgeName: ['知识库名称', '知識庫名稱', 'Knowledge base name'],
  resourceKnowledgeType: ['知识类型', '知識類型', 'Knowledge type'],
  resourceFaq: ['问答', '問答', 'FAQ'],
  'ledger.documentCount': ['{count} 篇文档', '{count} 篇文件', '{count} documents'],
  'ledger.sourceCount': ['{count} 个来源', '{count} 個來源', '{count} sources'],
  'ledger.usableAI': ['可用于 AI 回答', '可用於 AI 回答', 'Ready for AI answers'],
})
