import { textsOf } from '@/i18n/translate'

export const customerPageText = textsOf('mobile.', {
  cvSavedPart: [
    '已保存：{saved}。未保存：{rest}。{reason}',
    '已儲存：{saved}。未儲存：{rest}。{reason}',
    'Saved: {saved}. Not saved: {rest}. {reason}',
  ],
})

/** Texts that explain the intent score: how likely a customer is to buy. */
export const scoreText = textsOf('mobile.cvScore', {
  Help: ['评分说明', '評分說明', 'Scoring guide'],
  Intro: ['综合评分由 7 个维度共同计算', '綜合評分由 7 個維度共同計算', 'Overall score combines 7 dimensions'],
  Rule: ['根据真实需求、互动情况和购买信号评分。尚无评估的维度保持“待评估”；没有留下联系方式，不代表意向低。', '依真實需求、互動情況和購買訊號評分。尚無評估的維度保持「待評估」；沒有留下聯絡方式，不代表意向低。', 'Based on real needs, engagement and buying signals. Missing assessments remain unassessed. Missing contact details do not imply low intent.'],
  Needs: ['线索与需求', '線索與需求', 'Leads & needs'],
  NeedsRule: ['看客户是否提出真实的咨询、问题、使用场景、预期效果和限制条件，不要求说得出产品名称或版本。', '看客戶是否提出真實的諮詢、問題、使用情境、預期效果和限制條件，不要求說得出產品名稱或版本。', 'Assess genuine enquiries, problems, use cases, expected outcomes and constraints. Customers need not know product names or versions.'],
  Info: ['留资与兴趣', '聯絡資料與興趣', 'Contact details & interest'],
  InfoRule: ['仅有社交账号不算主动留资。愿意提供信息、同意联系、持续沟通，都是有效信号。', '僅有社交帳號，不算主動留下聯絡資料。願意提供資料、同意聯絡、持續溝通，都是有效訊號。', 'A social account alone is not volunteered contact information. Sharing details, agreeing to contact and sustained follow-up are useful signals.'],
  Progress: ['推进与成交意向', '推進與成交意向', 'Progress & buying intent'],
  ProgressRule: ['愿意接受下一步安排或预约，说明洽谈正在推进；询价、要报价、谈合同、付款和下单，体现成交意向。', '願意接受下一步安排或預約，代表洽談正在推進；詢價、索取報價、洽談合約、付款和下單，反映成交意向。', 'Accepting next steps and appointments show progress. Pricing, quotes, contracts, payment and orders indicate buying intent.'],
})
