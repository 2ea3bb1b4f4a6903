import type { KnowledgeScope } from '@/domain/bots/record'
import { type TextTable, type TextTriple, textsOf } from '@/i18n/translate'
import type { BotStep } from './useBotEditor'

/**
 * The prompt of new bots, in each language. Don't change these texts: the app compares them with a bot's prompt to find
 * out whether the prompt was ever edited.
 */
export const defaultPrompts: TextTriple = [
  '你是一名友好、专业的客服助手。请依据已核实的信息回答问题；无法确定的内容请转交人工确认。',
  '你是一名友好、專業的客服助手。請依據已核實的資訊回答問題；無法確定的內容請轉交人工確認。',
  'You are a friendly, professional customer service assistant. Answer using verified information. Refer anything uncertain to a human for verification.',
]

export const botText = textsOf('mobile.botEditor.', {
  defaultPrompt: defaultPrompts,
  newBot: ['新建机器人', '新增機器人', 'New bot'],

  basics: ['基本信息', '基本資料', 'Basics'],
  persona: ['人设', '人設', 'Persona'],
  knowledge: ['知识', '知識', 'Knowledge'],
  publish: ['发布', '發佈', 'Publish'],
  'heading.basics': ['认识你的机器人', '認識你的機器人', 'Meet your bot'],
  'heading.persona': ['接待人设', '接待人設', 'Service persona'],
  'heading.knowledge': ['业务知识', '業務知識', 'Business knowledge'],
  'heading.publish': ['准备好上线了吗？', '準備好上線了嗎？', 'Ready to go live?'],
  unsaved: ['本地草稿', '本機草稿', 'Local draft'],
  saved: ['已保存', '已儲存', 'Saved'],
  next: ['保存并继续', '儲存並繼續', 'Save & next'],
  previous: ['上一步', '上一步', 'Previous'],
  confirmPublish: ['发布', '發佈', 'Publish'],

  // Basics.
  avatar: ['头像', '頭像', 'Avatar'],
  avatarChange: ['更换头像', '更換頭像', 'Change avatar'],
  avatarHint: ['支持 PNG、JPG、WebP，最大 2 MB，发布后生效。', '支援 PNG、JPG、WebP，最大 2 MB，發佈後生效。', 'PNG, JPG or WebP, up to 2 MB. Publish to apply.'],
  avatarInvalid: ['请选择不超过 2 MB 的 PNG、JPG 或 WebP 图片。', '請選擇不超過 2 MB 的 PNG、JPG 或 WebP 圖片。', 'Choose a PNG, JPG or WebP image up to 2 MB.'],
  name: ['名称', '名稱', 'Name'],
  description: ['描述', '描述', 'Description'],
  mode: ['运行模式', '執行模式', 'Mode'],
  quickAnswer: ['快速回答', '快速回答', 'Quick Answer'],
  quickAnswerHint: ['优先基于知识库快速回复，减少推理步骤。', '優先基於知識庫快速回覆，減少推理步驟。', 'Prioritize fast knowledge-base replies with fewer reasoning steps.'],
  smartReasoning: ['智能推理', '智能推理', 'Smart Reasoning'],
  smartReasoningHint: ['通过多步推理和可选技能处理复杂问题。', '透過多步推理和可選技能處理複雜問題。', 'Use multi-step reasoning and optional skills for complex questions.'],
  model: ['对话模型', '對話模型', 'Chat model'],

  // Persona.
  prompt: ['人设提示词', '人設提示詞', 'Persona prompt'],
  promptPlaceholder: ['角色与语气', '角色與語氣', 'Role and tone'],
  split: ['分段回复', '分段回覆', 'Split answers'],
  splitHint: ['按段落分条发送', '依段落分開傳送', 'Send paragraphs separately'],
  merge: ['合并消息', '合併訊息', 'Merge messages'],
  mergeHint: ['合并连续消息后再回复', '合併連續訊息後再回覆', 'Combine messages, then reply'],
  web: ['联网搜索', '網路搜尋', 'Web search'],
  webHint: ['查找最新信息', '搜尋最新資訊', 'Find current information'],
  repliesReload: ['重新加载设置', '重新載入設定', 'Reload settings'],

  // Writing the persona with AI.
  writer: ['AI 撰写', 'AI 撰寫', 'Write with AI'],
  requirements: ['需求', '需求', 'Requirements'],
  requirementsPlaceholder: [
    '描述你的业务、机器人需要帮客户做什么，以及沟通方式。\n\n例如：我们销售家居用品。先了解客户的需求和预算，再推荐商品。语气友好，不要催促客户下单。',
    '描述你的業務、機器人需要幫客戶做什麼，以及溝通方式。\n\n例如：我們銷售家居用品。先瞭解客戶的需求和預算，再推薦商品。語氣友好，不要催促客戶下單。',
    'Describe your business, what the bot should help customers with, and how it should communicate.\n\nFor example: We sell home goods. Ask about the customer’s needs and budget before recommending products. Be friendly and avoid pushing customers to place an order.',
  ],
  tone: ['语气', '語氣', 'Tone'],
  'tone.professional': ['专业亲切', '專業親切', 'Professional and friendly'],
  'tone.warm': ['温暖耐心', '溫暖耐心', 'Warm and patient'],
  'tone.concise': ['简洁高效', '簡潔高效', 'Concise and efficient'],
  generate: ['生成', '產生', 'Generate'],
  usePersona: ['使用此人设', '使用此人設', 'Use persona'],

  // Knowledge, skills and tools.
  scope: ['知识范围', '知識範圍', 'Scope'],
  'scope.all': ['全部知识', '全部知識', 'All knowledge'],
  'scope.selected': ['指定知识', '指定知識', 'Selected knowledge'],
  'scope.none': ['不使用知识库', '不使用知識庫', 'No knowledge base'],
  chooseKnowledge: ['选择知识', '選擇知識', 'Choose knowledge'],
  skills: ['技能', '技能', 'Skills'],
  manageSkills: ['管理', '管理', 'Manage'],
  skillSearch: ['搜索技能', '搜尋技能', 'Search skills'],
  skillsUnavailable: [
    '此机器人尚未关联有效的 Qorvik Bot，暂时无法保存所选技能。',
    '此機器人尚未關聯有效的 Qorvik Bot，暫時無法儲存所選技能。',
    'This Agent is not linked to a valid Qorvik Bot, so skill bindings cannot be saved yet.',
  ],
  quickWithoutSkills: ['技能和工具仅适用于“智能推理”模式，可在“基本信息”中切换。', '技能和工具僅適用於「智能推理」模式，可在「基本資料」中切換。', 'Skills and tools are for Smart Reasoning. You can change the mode under Basics.'],
  replaceSkill: ['替换技能', '替換技能', 'Replace Skill'],
  replaceSkillQuestion: ['同一系列只能启用一个技能，是否替换当前选择？', '同一系列只能啟用一個技能，是否替換目前選擇？', 'Only one Skill from the same family can be enabled. Replace the current selection?'],
  'sync.pending': ['等待同步', '等待同步', 'Sync pending'],
  'sync.syncing': ['同步中', '同步中', 'Syncing'],
  'sync.stable': ['已生效', '已生效', 'Active'],
  'sync.synced': ['已同步', '已同步', 'Synced'],
  'sync.failed': ['同步失败', '同步失敗', 'Sync failed'],
  'sync.delete_pending': ['删除同步中', '刪除同步中', 'Deletion syncing'],
  'sync.delete_failed': ['删除同步失败', '刪除同步失敗', 'Deletion sync failed'],
  'sync.not_synced': ['未同步', '未同步', 'Not synced'],
  'sync.not_required': ['无需同步', '無需同步', 'No sync required'],
  knowledgeTools: ['知识工具', '知識工具', 'Knowledge tools'],
  toolsHidden: [
    '知识范围为“不使用知识库”时，知识库检索和 Wiki 工具会被隐藏并取消勾选。选择知识范围后会重新显示。',
    '知識範圍為「不使用知識庫」時，知識庫檢索和 Wiki 工具會被隱藏並取消勾選。選擇知識範圍後會重新顯示。',
    'Knowledge Base RAG and Wiki tools are hidden and unchecked while knowledge scope is set to Do not use knowledge base. Select a knowledge base scope to show them again.',
  ],

  // Publishing and trying out.
  channels: ['渠道', '渠道', 'Channels'],
  debug: ['测试对话', '測試會話', 'Try a test chat'],
  debugTitle: ['测试对话', '測試會話', 'Test chat'],
  debugNotice: ['测试当前机器人配置，不会向客户发送消息。', '測試目前機器人設定，不會向客戶傳送訊息。', 'Test this bot’s setup. No messages are sent to customers.'],
  ask: ['输入测试问题', '輸入測試問題', 'Test question'],
  sample0: ['你能提供哪些服务？', '你能提供哪些服務？', 'What services can you help with?'],
  sample1: ['如何联系人工客服？', '如何聯絡人工客服？', 'How can I reach a human agent?'],
  sample2: ['我想了解一下你们的产品。', '我想瞭解一下你們的產品。', 'I’d like to know more about your products.'],
  published: ['AI 机器人配置已保存', 'AI 機器人設定已儲存', 'AI Bot configuration saved'],

  // What went wrong.
  nameRequired: ['请输入机器人名称', '請輸入機器人名稱', 'Enter bot name'],
  promptRequired: ['请输入人设提示词', '請輸入人設提示詞', 'Enter system prompt'],
  modelRequired: ['请选择可用的对话模型', '請選擇可用的對話模型', 'Choose an available chat model'],
  repliesNotLoaded: ['回复设置加载失败，请重试。', '回覆設定載入失敗，請重試。', 'Could not load reply settings. Retry.'],
  repliesInDoubt: [
    '无法确认设置是否已保存，或保存结果与所选不一致。请重新加载后重试。',
    '無法確認設定是否已儲存，或儲存結果與所選不一致。請重新載入後重試。',
    'The saved state could not be confirmed or differs from the requested state. Reload and retry.',
  ],
  partial: ['部分设置已保存，请查看错误后重试', '部分設定已儲存，請查看錯誤後重試', 'Some settings were saved. Review the error and retry'],
  sessionChanged: ['账号已变更，请重新打开此机器人', '帳號已變更，請重新開啟此機器人', 'Account changed. Reopen this bot'],
} satisfies TextTable & Record<BotStep | `heading.${BotStep}` | `scope.${KnowledgeScope}`, TextTriple>)
