import { textsOf } from '@/i18n/translate'

/** The texts of the list of customers, of the pages for adding customers, and of the page of a single customer. */
export const customerText = textsOf('mobile.', {
  cvCustomerTitle: ['客户管理', '客戶管理', 'Customers'],
  cvCustomerSubtitle: ['资料、意向与会话', '資料、意向與會話', 'Profiles, intent and chats'],
  cvGroups: ['群聊', '群組', 'Groups'],
  cvCustomers: ['{count} 位客户', '{count} 位客戶', '{count} customers'],
  cvMembers: ['{count} 位成员', '{count} 位成員', '{count} members'],
  openChat: ['进入会话', '進入會話', 'Open chat'],

  // Search and filters.
  cvSearchCustomer: ['搜索客户', '搜尋客戶', 'Search customers'],
  cvCompanyData: ['企业数据', '企業資料', 'Company data'],
  cvSales: ['负责客服', '負責客服', 'Assigned agent'],
  cvEndDate: ['结束日期', '結束日期', 'End date'],
  cvSource: ['来源', '來源', 'Source'],
  cvConversationSource: ['会话', '會話', 'Conversation'],
  cvImportSource: ['导入', '匯入', 'Imported'],
  cvWechatSync: ['微信同步', '微信同步', 'WeChat sync'],
  cvWecomSync: ['企业微信同步', '企業微信同步', 'WeCom sync'],
  cvHasLead: ['联系方式', '聯絡方式', 'Contact details'],
  cvYes: ['已提供', '已提供', 'Provided'],
  cvNo: ['未提供', '未提供', 'Not provided'],

  // Actions on several customers.
  cvCustomerActions: ['客户操作', '客戶操作', 'Customer actions'],
  cvCurrentResults: ['当前结果', '目前結果', 'Current results'],
  cvBatchTags: ['添加标签', '新增標籤', 'Add tags'],
  cvBatchNotes: ['添加备注', '新增備註', 'Add notes'],
  cvAppendNote: ['添加备注', '新增備註', 'Add note'],
  cvAppendHint: ['为所选客户追加备注，原有备注会保留', '為所選客戶附加備註，原有備註會保留', 'Append to selected customers; existing notes are kept'],
  cvConfirmAppend: ['追加', '附加', 'Append'],
  cvBatchDelete: ['删除所选', '刪除所選', 'Delete selected'],
  cvDeleteHint: ['将从客户和会话列表中移除，已有消息和成交记录会保留。', '將從客戶和會話清單中移除，現有訊息和成交紀錄會保留。', 'Remove from customers and chats. Existing messages and deals are kept.'],

  // Group chats.
  cvGroupInfo: ['群信息', '群組資訊', 'Group info'],
  cvGroupNote: ['群备注', '群組備註', 'Group note'],
  cvGroupNoNote: ['暂无群备注', '暫無群組備註', 'No group note'],
  cvGroupActive: ['正常', '正常', 'Active'],
  cvGroupInvalid: ['已失效', '已失效', 'Unavailable'],
  cvConversationId: ['会话 ID', '會話 ID', 'Chat ID'],

  // Adding a customer by hand.
  cvManualAdd: ['手动添加', '手動新增', 'Add customer'],
  cvManualMatchHint: ['如已有同名、同电话或同邮箱的客户，将更新该客户的资料。', '如已有姓名、電話或電郵相同的客戶，將更新該客戶的資料。', 'An existing customer with the same name, phone or email will be updated.'],
  cvCreating: ['新建客户', '新增客戶', 'New customer'],
  cvCreateHint: ['请输入客户名称', '請輸入客戶名稱', 'Enter a customer name'],
  cvCustomerName: ['客户名称', '客戶名稱', 'Customer name'],
  cvPhoneOptional: ['电话（选填）', '電話（選填）', 'Phone (optional)'],
  cvPhoneInvalid: ['请输入有效电话号码', '請輸入有效電話號碼', 'Enter a valid phone number'],
  cvCreateCustomer: ['创建客户', '建立客戶', 'Create customer'],
  cvCreatedNotesFailed: ['客户已保存，但备注保存失败。请重试，无需再次创建客户。', '客戶已儲存，但備註儲存失敗。請重試，無需再次建立客戶。', 'The customer was saved, but notes failed. Retry without creating another customer.'],
  cvRetryNotes: ['重新保存备注', '重新儲存備註', 'Retry saving notes'],

  // Synchronizing the contacts and groups of a connected account.
  cvSyncHint: ['选择账号，预览联系人和群聊', '選擇帳號，預覽聯絡人和群組', 'Choose accounts to preview contacts and groups'],
  cvSyncAccounts: ['选择账号', '選擇帳號', 'Choose accounts'],
  cvSyncAccountHint: ['请选择已连接的账号，可多选。', '請選擇已連線的帳號，可多選。', 'Select connected accounts. You can choose more than one.'],
  cvSyncNoAccount: ['没有符合条件的账号，请先在“渠道”中连接账号', '沒有符合條件的帳號，請先在「渠道」中連接帳號', 'No matching accounts. Connect an account in Channels'],
  cvMainland: ['大陆版', '大陸版', 'Mainland'],
  cvInternational: ['国际版', '國際版', 'International'],
  cvSyncPreview: ['预览并同步', '預覽並同步', 'Preview & sync'],
  cvSyncContacts: ['联系人', '聯絡人', 'Contacts'],
  cvSyncGroups: ['群聊', '群組', 'Groups'],
  cvSyncNewOnly: ['仅同步新记录，已存在或已删除的记录会跳过。', '僅同步新紀錄，已存在或已刪除的紀錄會略過。', 'Sync new records. Existing or deleted records are skipped.'],
  cvAlreadySynced: ['已同步', '已同步', 'Synced'],
  cvNewRecord: ['新增', '新增', 'New'],
  cvNext: ['下一步', '下一步', 'Next'],
  cvPrevious: ['上一步', '上一步', 'Previous'],
  cvConfirmSync: ['同步', '同步', 'Sync'],
  cvCreatedCustomers: ['新增客户', '新增客戶', 'New customers'],
  cvCreatedGroups: ['新增群聊', '新增群組', 'New groups'],
  cvExistingSkipped: ['已存在，已跳过', '已存在，已略過', 'Existing, skipped'],
  cvViewCustomers: ['查看客户', '查看客戶', 'View customers'],
  cvViewGroups: ['查看群聊', '查看群組', 'View groups'],

  // One customer.
  cvProfile: ['画像', '畫像', 'Profile'],
  cvIntent: ['意向', '意向', 'Intent'],
  cvBasic: ['资料', '資料', 'Details'],
  cvNotes: ['备注', '備註', 'Notes'],
  cvChats: ['会话', '會話', 'Chats'],
  cvDeals: ['成交', '成交', 'Deals'],

  // Photo.
  'customerAvatar.change': ['更换客户头像', '更換客戶頭像', 'Change customer photo'],
  'customerAvatar.uploading': ['正在更新头像', '正在更新頭像', 'Updating photo'],
  'customerAvatar.format': ['请选择 PNG、JPG、WebP 或 GIF 图片', '請選擇 PNG、JPG、WebP 或 GIF 圖片', 'Choose a PNG, JPG, WebP or GIF image'],
  'customerAvatar.tooLarge': ['图片不能超过 5 MB', '圖片不能超過 5 MB', 'Image must be 5 MB or less'],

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
  cvCustomerNotes: ['客户备注', '客戶備註', 'Customer notes'],
  cvNoteHint: ['记录偏好、需求或其他备注', '記錄偏好、需求或其他備註', 'Preferences, needs or notes'],
  cvNoteMaxTip: ['最多添加 {count} 条备注', '最多新增 {count} 條備註', 'Up to {count} notes'],
  cvNoteTooLong: ['备注内容不能超过 {count} 个字符', '備註內容不能超過 {count} 個字元', 'Notes must be {count} characters or fewer.'],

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
  cvCustomerProfile: ['客户画像', '客戶畫像', 'Customer profile'],
  cvTagCount: ['{count} 个标签', '{count} 個標籤', '{count} tags'],
  cvAddTags: ['添加标签', '新增標籤', 'Add tags'],
  cvPortraitNext: ['下一组标签', '下一組標籤', 'Next tags'],
  cvPortraitPrevious: ['上一组标签', '上一組標籤', 'Previous tags'],
  cvNoPortraitTags: ['暂无画像标签', '暫無畫像標籤', 'No profile tags'],
  cvAddProfileTags: ['添加画像标签', '新增畫像標籤', 'Add profile tags'],
})

/** How likely a customer is to buy, in words. The "Compact" texts fit inside the small ring that shows the score. */
export const intentText = textsOf('mobile.cv', {
  Unassessed: ['待评估', '待評估', 'Unassessed'],
  High: ['高意向', '高意向', 'High intent'],
  Medium: ['中意向', '中意向', 'Medium intent'],
  Low: ['低意向', '低意向', 'Low intent'],
  UnassessedCompact: ['待评估', '待評估', 'Unrated'],
  HighCompact: ['高', '高', 'High'],
  MediumCompact: ['中', '中', 'Medium'],
  LowCompact: ['低', '低', 'Low'],
})
