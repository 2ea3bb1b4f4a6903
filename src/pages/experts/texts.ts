import { textsOf } from '@/i18n/translate'

export const expertText = textsOf('mobile.', {
  expertTitle: ['行业专家', '產業專家', 'Industry experts'],
  expertSearch: ['行业、技能或场景', '產業、技能或場景', 'Industry, skill or scenario'],
  expertTotal: ['{count} 位专家', '{count} 位專家', '{count} experts'],
  expertEmpty: ['未找到专家', '找不到專家', 'No experts found'],
  expertSearchHint: ['换个关键词试试', '換個關鍵字試試', 'Try another search'],
  expertUse: ['使用模板', '使用範本', 'Use template'],
  expertConfig: ['查看详情', '查看詳情', 'Details'],
  expertSwipe: ['上下滑动', '上下滑動', 'Swipe up or down'],
  expertPrevious: ['上一位专家', '上一位專家', 'Previous expert'],
  expertNext: ['下一位专家', '下一位專家', 'Next expert'],
  expertFocus: ['查看{name}', '查看{name}', 'Focus {name}'],
  expertCreating: ['创建中…', '建立中…', 'Creating…'],
  expertResume: ['检查创建结果', '檢查建立結果', 'Check creation'],

  // One expert.
  expertBasics: ['基本信息', '基本資料', 'Basics'],
  expertBotName: ['机器人名称', '機器人名稱', 'Bot name'],
  expertCategory: ['分类', '分類', 'Category'],
  expertVersion: ['模板版本', '範本版本', 'Template version'],
  expertPersona: ['人设', '人設', 'Persona'],
  expertUnknown: ['未配置', '未設定', 'Not configured'],
  expertKnowledge: ['知识库', '知識庫', 'Knowledge'],
  expertKnowledgeScope: ['范围', '範圍', 'Scope'],
  expertAllKnowledge: ['全部', '全部', 'All'],
  expertSelectedKnowledge: ['指定', '指定', 'Selected'],
  expertNoKnowledge: ['不使用', '不使用', 'None'],
  expertSelectKnowledge: ['选择知识库', '選擇知識庫', 'Choose knowledge'],
  expertEmptyKnowledge: ['未关联行业知识库', '未關聯產業知識庫', 'No linked industry knowledge'],
  expertKnowledgeMissing: ['{count} 个关联知识库当前不可用', '{count} 個關聯知識庫目前無法使用', '{count} linked knowledge bases are currently unavailable'],
  expertKnowledgeFailed: ['加载失败，请重试。', '載入失敗，請重試。', 'Unable to load. Retry.'],

  // Test chat.
  'expertPreview.title': ['专家测试对话', '專家測試會話', 'Expert test chat'],
  'expertPreview.action': ['测试', '測試', 'Test'],
  'expertPreview.mode': ['模板测试', '範本測試', 'Template test'],
  'expertPreview.notice': ['使用真实模型测试模板，不会创建机器人，也不会向客户发送消息。模型用量会计费。', '使用真實模型測試範本，不會建立機器人，也不會向客戶傳送訊息。模型用量會計費。', 'Test the template with a real model. No bot is created and no messages are sent to customers. Model usage is billed.'],
  'expertPreview.ask': ['输入测试问题', '輸入測試問題', 'Ask a test question'],
  'expertPreview.stopped': ['已停止接收，已产生的模型用量仍会计费。', '已停止接收，已產生的模型用量仍會計費。', 'Stopped receiving. Model usage already incurred is still billed.'],
})
