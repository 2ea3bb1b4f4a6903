import { textsOf } from '@/i18n/translate'

export const customerPageText = textsOf('mobile.', {
  // Tabs.
  cvProfile: ['画像', '畫像', 'Profile'],
  cvIntent: ['意向', '意向', 'Intent'],
  cvBasic: ['资料', '資料', 'Details'],
  cvNotes: ['备注', '備註', 'Notes'],
  cvChats: ['会话', '會話', 'Chats'],
  cvDeals: ['成交', '成交', 'Deals'],

  // The customer's data.
  cvBasicInfo: ['基本信息', '基本資料', 'Basics'],
  firstName: ['名', '名', 'First name'],
  lastName: ['姓', '姓', 'Last name'],
  company: ['公司', '公司', 'Company'],
  city: ['城市', '城市', 'City'],
  country: ['国家/地区', '國家/地區', 'Country / region'],
  cvTelephone: ['电话号码', '電話號碼', 'Phone number'],
  cvPhoneCountry: ['区号', '區號', 'Country code'],
  cvCountryCode: ['完整号码', '完整號碼', 'Full number'],
  cvSocial: ['社交账号', '社交帳號', 'Social profiles'],
  cvSocialUnsupported: ['此渠道暂不支持', '此渠道暫不支援', 'Not supported by this channel'],
  cvWeibo: ['微博', '微博', 'Weibo'],

  // Notes.
  cvNoteTooLong: ['备注内容不能超过 {count} 个字符', '備註內容不能超過 {count} 個字元', 'Notes must be {count} characters or fewer.'],

  // Saving.
  cvSavedPart: [
    '已保存：{saved}。未保存：{rest}。{reason}',
    '已儲存：{saved}。未儲存：{rest}。{reason}',
    'Saved: {saved}. Not saved: {rest}. {reason}',
  ],

  // Chats and deals.
  cvRecordSearch: ['搜索聊天记录', '搜尋聊天紀錄', 'Search messages'],
  cvDealSearch: ['搜索订单或商品', '搜尋訂單或商品', 'Search orders or products'],
  cvUndatedRecords: ['按日期筛选时，不显示没有日期的记录', '依日期篩選時，不顯示沒有日期的紀錄', 'Undated records are excluded from date filters'],

  // Intent.
  cvCustomerIntent: ['客户意向', '客戶意向', 'Customer intent'],
  cvPoints: ['{count} 分', '{count} 分', '{count} points'],
  cvDimensions: ['查看各项评分', '查看各項評分', 'View all scores'],
  cvDimLead: ['线索有效性', '線索有效性', 'Lead validity'],
  cvDimNeed: ['需求识别度', '需求識別度', 'Clear needs'],
  cvDimInfo: ['留资意愿', '留資意願', 'Info sharing'],
  cvDimInteraction: ['互动主动度', '互動主動度', 'Engagement'],
  cvDimInterest: ['兴趣深化度', '興趣深化度', 'Interest'],
  cvDimProgress: ['推进意愿', '推進意願', 'Readiness'],
  cvDimClosing: ['成交意向', '成交意向', 'Buying intent'],

  // How intent is scored.
  cvWeight: ['权重 {count}%', '權重 {count}%', 'Weight {count}%'],
  cvGotIt: ['知道了', '知道了', 'Got it'],

  // Tags.
  cvAddProfileTags: ['添加画像标签', '新增畫像標籤', 'Add profile tags'],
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
