import type { Texts } from '../router.ts'

export interface Tool {
  toolCode: string
  toolVersion: string
  enabled: boolean
  config: object
}

interface Content {
  contentFormat: string
  content: string
  tools: Tool[]
}

/** A template of the platform, from which a business makes its own skills. */
export interface SkillTemplate extends Content {
  code: string
  id: number
  name: Texts
  description: Texts
  category: string
  icon: string
}

/** A skill of the business. */
export interface Skill extends Content {
  id: number
  templateCode: string
  name: string
  description: string
  category: string
  status: 'draft' | 'published' | 'disabled'
  syncStatus: string
  /** If true, the server can't copy this skill to the bots. */
  isBroken: boolean
  mcpServices: string[]
  /** The published versions, the oldest first. */
  versions: { id: number; version: number; publishedAt: string; content: string }[]
}

export interface Skills {
  list: Skill[]
  /** The skills that each bot uses, by the bot's id. A bot can also use a template directly. */
  bound: Map<number, { resourceType: string; skillId: number }[]>
  /** The requests that have created skills, by idempotency key: a repeated request must not create a second skill. */
  keys: Map<string, { body: string; id: number }>
}

const tool = (toolCode: string, enabled = true): Tool => ({
  toolCode,
  toolVersion: 'v1',
  enabled,
  config: {},
})
const tools = (codes = '') =>
  codes
    .split(' ')
    .filter(Boolean)
    .map((code) => tool(code))

const business = (prompt: string) =>
  JSON.stringify({ schema_version: 1, business_prompt: prompt, reply_language: 'customer' })

const lead = (prompt: string, scenario = 'conversation-qualified', mode = 'create') =>
  JSON.stringify({ schema_version: 1, scenario, mode, prompt })

const template = (
  code: string,
  icon: string,
  category: string,
  name: Texts,
  description: Texts,
  content: string,
  codes?: string,
): Omit<SkillTemplate, 'id'> => ({
  code,
  icon,
  category,
  name,
  description,
  content,
  contentFormat: content.startsWith('{') ? 'json' : 'system_prompt_text',
  tools: tools(codes),
})

export const skillTemplates: readonly SkillTemplate[] = [
  template(
    'qorvik-human-handoff',
    'headset',
    'service',
    ['转人工', '轉人工', 'Human handoff'],
    [
      '客户需要人工时，交给合适的团队并附上摘要。',
      '客戶需要人工時，交給合適的團隊並附上摘要。',
      'Hands a chat to the right team, with a summary.',
    ],
    business('Hand over when the customer asks for a person, complains, or asks the same question twice.'),
    'notify_wecom_group',
  ),
  template(
    'qorvik-proactive-order-follow-up',
    'follow-up',
    'sales',
    ['主动跟进', '主動跟進', 'Proactive follow-up'],
    [
      '报价或试用后无人回复时主动跟进。',
      '報價或試用後無人回覆時主動跟進。',
      'Writes again when nobody answers after a quote or a trial.',
    ],
    business('Write again two days after a quote. Stop as soon as the customer answers.'),
  ),
  template(
    'qorvik-voice-message-sender',
    'message-square-text',
    'service',
    ['语音回复', '語音回覆', 'Voice replies'],
    [
      '客户发来语音时，用语音回复。',
      '客戶傳來語音時，用語音回覆。',
      'Answers with a spoken message when the customer has sent one.',
    ],
    business('Speak in short sentences. Keep names and amounts as they are.'),
    'audio.text_to_speech conversation.send_voice_message',
  ),
  template(
    'qorvik-wecom-material-sender',
    'search',
    'marketing',
    ['发送企微素材', '傳送企微素材', 'WeCom materials'],
    [
      '按客户的需要发送素材库里的内容。',
      '依客戶的需要傳送素材庫裡的內容。',
      'Sends what fits from the library.',
    ],
    business('Send the fabric guide when a customer asks for samples.'),
    'resolve_wecom_material send_wecom_material',
  ),
  template(
    'qorvik-holiday-greeting',
    '',
    'marketing',
    ['节日问候', '節日問候', 'Holiday greeting'],
    ['为每位客户写一段节日问候。', '為每位客戶寫一段節日問候。', 'Writes one greeting for each customer.'],
    business('Greet in one or two sentences. Name the holiday, sell nothing.'),
    'holiday.calendar.lookup customer.profile.get_marketing_view customer.intent.get_marketing_view greeting.generate_text audio.text_to_speech conversation.send_voice_message',
  ),
  template(
    'qorvik-smart-quotation',
    '',
    'sales',
    ['智能报价', '智能報價', 'Smart quotation'],
    [
      '先查知识库价格，再查小店价格。',
      '先查知識庫價格，再查小店價格。',
      'Looks up prices in the knowledge base first, then in the shop.',
    ],
    business('Quote only prices that were found. Name the source and the day.'),
    'catalog_search',
  ),
  template(
    'create-sales-lead',
    'user-round-check',
    'sales',
    ['创建销售线索', '建立銷售線索', 'Create sales leads'],
    [
      '当客户在对话中说明需求、预算、数量或时间，并留下联系方式或同意回访时，识别为有效线索，整理关键信息，自动创建销售线索并交给负责的销售跟进；信息不足时继续礼貌询问，不重复创建，也不会在客户明确拒绝后再次打扰，所有记录都会注明来源对话与时间，便于团队随时核对、补充和分配后续工作。若客户已有进行中的线索，则只更新其中发生变化的内容，并保留此前由员工填写的备注与判断。',
      '當客戶在會話中說明需求、預算、數量或時間，並留下聯絡方式或同意回訪時，識別為有效線索，整理關鍵資訊，自動建立銷售線索並交給負責的銷售跟進；資訊不足時繼續禮貌詢問，不重複建立，也不會在客戶明確拒絕後再次打擾，所有紀錄都會註明來源會話與時間，便於團隊隨時核對、補充和分配後續工作。若客戶已有進行中的線索，則只更新其中發生變化的內容，並保留此前由員工填寫的備註與判斷。',
      'Recognises a lead when a customer names a need, a budget or a date and leaves a way to be reached, notes what is known, and hands it to sales without ever making the same lead twice.',
    ],
    lead('A lead is whoever names windows to be fitted and leaves a number.'),
  ),
  template(
    'human-voice',
    'life-buoy',
    'service',
    ['自然语气', '自然語氣', 'Natural tone'],
    ['让最终回复更像真人。', '讓最終回覆更像真人。', 'Makes the final reply sound like a person.'],
    'Write as you speak. No lists, no exclamation marks.',
  ),
  template(
    'wechat-moments-publish',
    '',
    'marketing',
    ['发布朋友圈', '發佈朋友圈', 'Publish to Moments'],
    ['撰写并发布朋友圈。', '撰寫並發佈朋友圈。', 'Writes and publishes Moments.'],
    business('One room, one fabric, one sentence.'),
    'create_wechat_moment',
  ),
  template(
    'wechat-moments-engagement',
    '',
    'marketing',
    ['朋友圈互动', '朋友圈互動', 'Engage on Moments'],
    ['评论和点赞客户的朋友圈。', '評論和按讚客戶的朋友圈。', 'Comments on and likes customers’ Moments.'],
    business('Comment only on homes and families, in the customer’s language.'),
    'comment_wechat_moment like_wechat_moment',
  ),
].map((one, index) => ({ ...one, id: 11 + index }))

/** Whether a business can make a new skill from the template. Only "Smart quotation" doesn't allow it. */
export const isDerivable = ({ code }: SkillTemplate): boolean => code !== 'qorvik-smart-quotation'

const publishedAt = (version: number) => `2025-0${version + 1}-12 10:2${version}:00`

/** Makes a skill of the business. With a `versionCount` of 0, it was never published. */
function skill(
  id: number,
  templateCode: string,
  name: string,
  description: string,
  versionCount: number,
  more: Partial<Skill> = {},
): Skill {
  const source = skillTemplates.find(({ code }) => code === templateCode)
  const content = more.content ?? source?.content ?? ''
  return {
    id,
    templateCode,
    name,
    description,
    category: source?.category ?? 'service',
    status: versionCount ? 'published' : 'draft',
    syncStatus: versionCount ? 'stable' : 'not_synced',
    isBroken: false,
    contentFormat: source?.contentFormat ?? 'system_prompt_text',
    content,
    tools: structuredClone(source?.tools ?? []),
    mcpServices: [],
    versions: Array.from({ length: versionCount }, (_, index) => ({
      id: id * 100 + index,
      version: index + 1,
      publishedAt: publishedAt(index + 1),
      content: index + 1 < versionCount ? content.replace(/\.(?="|$)/, `. (${index + 1})`) : content,
    })),
    ...more,
  }
}

const handoff = `When to hand off
- The customer asks for a person, a visit or a call back.
- A complaint, a damaged delivery or a refund.
- The same question twice without an answer.

Which team to use
- Showroom: samples, reservations, visits.
- After-sales: orders that have been delivered.

Before and after
Tell the customer who takes over and when.
Write a summary: wish, window size, order number.`

const createList = (): Skill[] => [
  skill(
    201,
    'qorvik-human-handoff',
    'Handoff to the showroom',
    'Hands a chat over when a customer wants to reserve, complain or talk to a person.',
    6,
    { content: business(handoff) },
  ),
  skill(
    202,
    'qorvik-proactive-order-follow-up',
    'Quote follow-up',
    'Writes again two days after a quote and stops as soon as somebody answers.',
    2,
  ),
  skill(
    203,
    'qorvik-voice-message-sender',
    'Voice replies',
    'Answers with a spoken message when the customer has sent one.',
    0,
    { tools: [tool('audio.text_to_speech')] },
  ),
  skill(204, 'qorvik-human-handoff', '售后转人工', '已送达订单的问题交给售后团队。', 1),
  skill(205, 'qorvik-wecom-material-sender', '面料手册', '客户要样品时发送面料手册。', 3, {
    syncStatus: 'failed',
  }),
  skill(206, 'qorvik-holiday-greeting', 'Lunar new year', 'Writes one greeting for each customer.', 1, {
    status: 'disabled',
  }),
  skill(207, 'qorvik-smart-quotation', 'Curtain prices', 'Answers what a window costs.', 1),
  skill(208, 'create-sales-lead', 'Leads from chats', 'Notes who wants windows fitted.', 1),
  skill(209, 'create-sales-lead', 'Leads from the website’s form', 'Takes over what was typed there.', 1, {
    content: lead('Every form is a lead.', 'form-import'),
  }),
  skill(210, 'human-voice', 'Our tone', 'Short, warm, without exclamation marks.', 2),
  skill(211, 'wechat-moments-publish', '每周一窗', '每周发布一张客户家的窗。', 2),
  skill(212, 'wechat-moments-engagement', '老客户互动', '评论和点赞老客户的朋友圈。', 1, {
    syncStatus: 'pending',
    isBroken: true,
  }),
  skill(213, '', 'Size advice', 'Explains how to measure a window.', 4, {
    content: 'Ask for width and height in centimetres. Add 20 cm on each side for curtains.',
    mcpServices: ['shop-catalogue'],
  }),
  // To test old data, this description is longer than the app allows today.
  skill(
    214,
    'qorvik-proactive-order-follow-up',
    'Visits without an answer',
    'Reminds customers of a visit that they haven’t confirmed yet, first after a day and once more on the morning before, and leaves everybody alone who has said that another day would suit them better.',
    1,
    { status: 'disabled' },
  ),
]

const tenantSkill = (skillId: number) => ({ resourceType: 'tenant_skill', skillId })

export const createSkills = (): Skills => ({
  list: createList(),
  // Special cases for tests: bot 501 has two skills from the same template (201 and 204), and a disabled skill (206).
  bound: new Map([
    [501, [201, 204, 202, 206, 213].map(tenantSkill)],
    [502, [...[204, 205, 212].map(tenantSkill), { resourceType: 'system_template', skillId: 16 }]],
  ]),
  keys: new Map(),
})

export const mcpServices = [
  {
    serviceCode: 'shop-catalogue',
    displayName: 'Shop catalogue',
    description: 'Products, prices and stock of the shop.',
    enabled: true,
    lifecycleStatus: 'available',
    tools: [
      { toolId: 'catalogue.search', displayName: 'Find products' },
      { toolId: 'catalogue.stock', displayName: 'Look up stock' },
    ],
  },
  {
    serviceCode: 'calendar',
    displayName: 'Visits',
    description: 'Free days of the fitters, and appointments.',
    enabled: true,
    lifecycleStatus: 'available',
    tools: [{ toolId: 'visits.find_day', displayName: 'Find a free day' }],
  },
  {
    serviceCode: 'delivery-tracking',
    displayName: '物流查询',
    description: '按单号查询包裹位置。',
    enabled: false,
    lifecycleStatus: 'available',
    tools: [{ toolId: 'parcel.track', displayName: '查询包裹' }],
  },
  {
    serviceCode: 'accounting',
    displayName: 'Accounting',
    description: 'Invoices and open amounts.',
    enabled: true,
    lifecycleStatus: 'planned',
    tools: [],
  },
]
