import { textsOf } from '@/i18n/translate'

export const planText = textsOf('mobile.camp.', {
  toolActive: ['主动营销', '主動營銷', 'Proactive marketing'],
  toolActiveHint: [
    '选择工具，按客户行为或日期主动触达。',
    '選擇工具，依客戶行為或日期主動觸及。',
    'Choose a tool to trigger outreach from customer behavior or dates.',
  ],
})

/** What each automatic kind of campaign does, in a few words. */
export const toolHintText = textsOf('mobile.camp.pc.marketing.config.proactive.tools.', {
  holiday_greeting: ['节日 · 意向 · 文字或语音', '節日 · 意向 · 文字或語音', 'Calendar · intent · text or voice'],
  dormant_reactivation: ['重新联系沉睡客户', '重新聯絡沉睡客戶', 'Reconnect with inactive customers'],
  daily_greeting: ['早 / 中 / 晚 · 天气', '早 / 中 / 晚 · 天氣', 'Morning / afternoon / evening · weather'],
  wechat_moments_publish: ['生成内容并定时发布', '產生內容並定時發佈', 'Generate and schedule content'],
  wechat_moments_engagement: ['按内容点赞或评论', '依內容按讚或評論', 'Understand and engage appropriately'],
  proactive_follow_up: ['报价后跟进', '報價後跟進', 'Follow up after a quote'],
})

export const riskRules = ([0, 1, 2, 3, 4, 5] as const).map((at) => `guide.items.${at}` as const)
export const riskBehaviors = ([0, 1, 2, 3, 4, 5, 6, 7, 8] as const).map((at) => `behaviors.items.${at}` as const)

export const riskText = textsOf('mobile.camp.pc.marketing.add.risk_confirm.', {
  'title': ['微信/企业微信营销安全须知', '微信/企業微信營銷安全須知', 'WeChat/WeCom Marketing Safety Notice'],
  'recommendation.content': [
    '建议每天最多向同一用户发送一条营销消息。频繁打扰容易被投诉，账号可能因此被限制使用。',
    '建議每天最多向同一使用者傳送一則營銷訊息。頻繁打擾容易被投訴，帳號可能因此被限制使用。',
    'Send at most one marketing message a day to the same user. Frequent messages get reported, and the account may be restricted.',
  ],
  'guide.title': [
    '新设备登录提示（养号期：前 3 天）',
    '新裝置登入提示（養號期：前 3 天）',
    'New Device Login Tips (Account Warm-up Period: First 3 Days)',
  ],
  'guide.items.0': ['保持设备在线，使用同一网络。', '保持裝置在線，使用同一網路。', 'Keep the device online and on one network.'],
  'guide.items.1': ['只回复主动发来消息的客户。', '只回覆主動傳來訊息的客戶。', 'Only reply to customers who write first.'],
  'guide.items.2': ['每天只添加少量好友。', '每天只新增少量好友。', 'Add no more than a few contacts a day.'],
  'guide.items.3': ['不要群发，也不要发起营销活动。', '不要群發，也不要發起營銷活動。', 'Send no broadcasts and no campaigns.'],
  'guide.items.4': ['不要修改昵称、头像和密码。', '不要修改暱稱、頭像和密碼。', 'Leave the name, the picture and the password as they are.'],
  'guide.items.5': ['不要在其他设备上登录。', '不要在其他裝置上登入。', 'Do not sign in on another device.'],
  'behaviors.title': ['微信官方处罚的九类行为', '微信官方處罰的九類行為', 'Nine Behaviors Penalized by WeChat Official Policies'],
  'behaviors.items.0': [
    '批量群发：短时间内向很多人发送相同内容。',
    '批次群發：短時間內向很多人傳送相同內容。',
    'Mass messages: sending the same text to many people in a short time.',
  ],
  'behaviors.items.1': [
    '频繁加人：短时间内添加大量好友。',
    '頻繁加人：短時間內新增大量好友。',
    'Mass contacts: adding many contacts at once.',
  ],
  'behaviors.items.2': [
    '批量建群：大量建群或拉人进群。',
    '批次建群：大量建群或拉人進群。',
    'Mass groups: creating many groups, or adding people who did not ask.',
  ],
  'behaviors.items.3': [
    '诱导分享：以奖励或恐吓要求他人转发、关注。',
    '誘導分享：以獎勵或恐嚇要求他人轉發、關注。',
    'Forced sharing: using rewards or threats to make people share or follow.',
  ],
  'behaviors.items.4': [
    '违规外链：发送钓鱼、病毒或不明链接。',
    '違規連結：傳送釣魚、病毒或不明連結。',
    'Unsafe links: pages that steal data, carry viruses or hide where they lead.',
  ],
  'behaviors.items.5': [
    '虚假宣传：夸大功效，或发布不实优惠。',
    '虛假宣傳：誇大功效，或發佈不實優惠。',
    'False promises: offers and effects that are not true.',
  ],
  'behaviors.items.6': [
    '违法内容：涉及赌博、色情、欺诈等信息。',
    '違法內容：涉及賭博、色情、詐騙等資訊。',
    'Illegal content: gambling, pornography, fraud and the like.',
  ],
  'behaviors.items.7': [
    '骚扰用户：对方拒绝后仍继续发送。',
    '騷擾使用者：對方拒絕後仍繼續傳送。',
    'Harassment: messaging people who have said no.',
  ],
  'behaviors.items.8': [
    '买卖账号：出租、出借或买卖微信账号。',
    '買賣帳號：出租、出借或買賣微信帳號。',
    'Account trading: renting, lending or selling an account.',
  ],
  'agreement': [
    '我已阅读、理解并接受上述风险，同意继续发送。',
    '我已閱讀、理解並接受上述風險，同意繼續傳送。',
    'I have read, understood, and accepted the risks above, and I agree to continue sending.',
  ],
})
