import type { TextTable } from '../translate'

/** One customer: data, notes, intent and tags. */
export const customerProfileTexts = {
  cvCustomerDrawer: ['客户详情', '客戶詳情', 'Customer details'],
  cvProfile: ['画像', '畫像', 'Profile'],
  cvIntent: ['意向', '意向', 'Intent'],
  cvBasic: ['资料', '資料', 'Details'],
  cvNotes: ['备注', '備註', 'Notes'],
  cvChats: ['会话', '會話', 'Chats'],
  cvDeals: ['成交', '成交', 'Deals'],
  profile: ['客户资料', '客戶資料', 'Profile'],

  // Photo.
  'customerAvatar.change': ['更换客户头像', '更換客戶頭像', 'Change customer photo'],
  'customerAvatar.uploading': ['正在更新头像', '正在更新頭像', 'Updating photo'],
  'customerAvatar.format': ['请选择 PNG、JPG、WebP 或 GIF 图片', '請選擇 PNG、JPG、WebP 或 GIF 圖片', 'Choose a PNG, JPG, WebP or GIF image'],
  'customerAvatar.tooLarge': ['图片不能超过 5 MB', '圖片不能超過 5 MB', 'Image must be 5 MB or less'],
  'customerAvatar.invalid': ['头像更新失败，请重试', '頭像更新失敗，請重試', 'Photo could not be updated. Try again'],

  // Data.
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
  notes: ['备注', '備註', 'Notes'],
  cvCustomerNotes: ['客户备注', '客戶備註', 'Customer notes'],
  cvNoteHint: ['记录偏好、需求或其他备注', '記錄偏好、需求或其他備註', 'Preferences, needs or notes'],
  cvNoteMaxTip: ['最多添加 {count} 条备注', '最多新增 {count} 條備註', 'Up to {count} notes'],
  cvNoteTooLong: ['备注内容不能超过 {count} 个字符', '備註內容不能超過 {count} 個字元', 'Notes must be {count} characters or fewer.'],

  // Chats and deals.
  cvRecordSearch: ['搜索聊天记录', '搜尋聊天紀錄', 'Search messages'],
  cvDealSearch: ['搜索订单或商品', '搜尋訂單或商品', 'Search orders or products'],
  cvUndatedRecords: ['按日期筛选时，不显示没有日期的记录', '依日期篩選時，不顯示沒有日期的紀錄', 'Undated records are excluded from date filters'],

  // Intent.
  intent: ['客户意向', '客戶意向', 'Intent'],
  cvCustomerIntent: ['客户意向', '客戶意向', 'Customer intent'],
  cvUnassessed: ['待评估', '待評估', 'Unassessed'],
  cvHigh: ['高意向', '高意向', 'High intent'],
  cvMedium: ['中意向', '中意向', 'Medium intent'],
  cvLow: ['低意向', '低意向', 'Low intent'],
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
  cvScoreHelp: ['评分说明', '評分說明', 'Scoring guide'],
  cvScoreHint: ['评分来自会话评估，评估前不显示分数。', '評分來自會話評估，評估前不顯示分數。', 'Scores come from chat assessments. No score is shown before assessment.'],
  cvScoreIntro: ['综合评分由 7 个维度共同计算', '綜合評分由 7 個維度共同計算', 'Overall score combines 7 dimensions'],
  cvWeight: ['权重 {count}%', '權重 {count}%', 'Weight {count}%'],
  cvScoreRule: ['根据真实需求、互动情况和购买信号评分。尚无评估的维度保持“待评估”；没有留下联系方式，不代表意向低。', '依真實需求、互動情況和購買訊號評分。尚無評估的維度保持「待評估」；沒有留下聯絡方式，不代表意向低。', 'Based on real needs, engagement and buying signals. Missing assessments remain unassessed. Missing contact details do not imply low intent.'],
  cvScoreNeeds: ['线索与需求', '線索與需求', 'Leads & needs'],
  cvScoreNeedsRule: ['看客户是否提出真实的咨询、问题、使用场景、预期效果和限制条件，不要求说得出产品名称或版本。', '看客戶是否提出真實的諮詢、問題、使用情境、預期效果和限制條件，不要求說得出產品名稱或版本。', 'Assess genuine enquiries, problems, use cases, expected outcomes and constraints. Customers need not know product names or versions.'],
  cvScoreInfo: ['留资与兴趣', '聯絡資料與興趣', 'Contact details & interest'],
  cvScoreInfoRule: ['仅有社交账号不算主动留资。愿意提供信息、同意联系、持续沟通，都是有效信号。', '僅有社交帳號，不算主動留下聯絡資料。願意提供資料、同意聯絡、持續溝通，都是有效訊號。', 'A social account alone is not volunteered contact information. Sharing details, agreeing to contact and sustained follow-up are useful signals.'],
  cvScoreProgress: ['推进与成交意向', '推進與成交意向', 'Progress & buying intent'],
  cvScoreProgressRule: ['愿意接受下一步安排或预约，说明洽谈正在推进；询价、要报价、谈合同、付款和下单，体现成交意向。', '願意接受下一步安排或預約，代表洽談正在推進；詢價、索取報價、洽談合約、付款和下單，反映成交意向。', 'Accepting next steps and appointments show progress. Pricing, quotes, contracts, payment and orders indicate buying intent.'],
  cvGotIt: ['知道了', '知道了', 'Got it'],

  // Tags.
  cvCustomerProfile: ['客户画像', '客戶畫像', 'Customer profile'],
  cvTagCount: ['{count} 个标签', '{count} 個標籤', '{count} tags'],
  cvAddTags: ['添加标签', '新增標籤', 'Add tags'],
  cvPortraitNext: ['下一组标签', '下一組標籤', 'Next tags'],
  cvPortraitPrevious: ['上一组标签', '上一組標籤', 'Previous tags'],
  cvNoPortraitTags: ['暂无画像标签', '暫無畫像標籤', 'No profile tags'],
  cvAddProfileTags: ['添加画像标签', '新增畫像標籤', 'Add profile tags'],
  cvTagSearch: ['搜索标签', '搜尋標籤', 'Search tags'],
  cvTagSearchAll: ['搜索标签或分组', '搜尋標籤或分組', 'Search tags or groups'],
  cvSelectedTags: ['已选择 {count} 个标签', '已選擇 {count} 個標籤', '{count} tags selected'],
  cvSingle: ['单选', '單選', 'Single'],
  cvMultiple: ['多选', '多選', 'Multiple'],
  cvClearGroup: ['清空本组', '清除本組', 'Clear group'],
  cvRemove: ['移除', '移除', 'Remove'],
  cvSaveTags: ['保存标签', '儲存標籤', 'Save tags'],
  cvTagsSaveHint: ['保存后生效', '儲存後生效', 'Save to apply'],
  cvTagAISource: ['AI 根据对话动态更新', 'AI 依對話動態更新', 'AI updates from conversations'],
  cvTagSystemSource: ['系统根据客户数据更新', '系統依客戶資料更新', 'Updated from customer data'],
  cvTagManualSource: ['客服手动标记', '客服手動標記', 'Tagged by agents'],
} satisfies TextTable
