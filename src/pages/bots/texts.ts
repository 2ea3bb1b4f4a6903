import { textsOf } from '@/i18n/translate'

export const botListText = textsOf('mobile.', {
  'resourceUi.botDescription': ['基于智能体配置的销售 AI Bot。', '基於智能體配置的銷售 AI Bot。', 'Sales AI Bot based on agent configuration.'],
  'resourceUi.quickAnswer': ['快速回答', '快速回答', 'Quick Answer'],
  'resourceUi.smartReasoning': ['智能推理', '智能推理', 'Smart Reasoning'],
  resourceBotDebug: ['测试对话', '測試會話', 'Debug'],
  resourceExpertStart: ['从专家模板开始', '從專家範本開始', 'Start with an expert'],
  resourceExpertHint: ['用行业模板创建机器人', '以產業範本建立機器人', 'Create a bot from an industry template'],
  resourceExpertCount: ['{count} 个行业模板', '{count} 個產業範本', '{count} industry templates'],
  resourceExpertCatalog: ['行业模板', '產業範本', 'Industry templates'],
  resourceExpertBrowse: ['浏览模板', '瀏覽範本', 'Browse templates'],
})
