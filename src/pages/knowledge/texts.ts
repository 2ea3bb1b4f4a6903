import { textsOf } from '@/i18n/translate'

export const knowledgeListText = textsOf('mobile.', {
  resourceIndustryKnowledge: ['行业知识', '產業知識', 'Industry knowledge'],
  resourceIndustryKnowledgeHint: ['浏览行业知识和常见问题', '瀏覽產業知識和常見問題', 'Browse industry knowledge and FAQs'],
  resourceKnowledgeSearch: ['搜索知识库', '搜尋知識庫', 'Search knowledge bases'],
  resourceKnowledgeCreate: ['新建知识库', '新增知識庫', 'New knowledge base'],
  resourceKnowledgeCreateSubmit: ['创建知识库', '建立知識庫', 'Create knowledge base'],
  resourceKnowledgeName: ['知识库名称', '知識庫名稱', 'Knowledge base name'],
})
