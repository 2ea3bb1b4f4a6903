import { textsOf } from '@/i18n/translate'

/** The texts that the list of customers and the page of a single customer share. */
export const customerText = textsOf('mobile.', {
  openChat: ['进入会话', '進入會話', 'Open chat'],

  // How the customer came into the list.
  cvConversationSource: ['会话', '會話', 'Conversation'],
  cvImportSource: ['导入', '匯入', 'Imported'],
  cvWechatSync: ['微信同步', '微信同步', 'WeChat sync'],
  cvWecomSync: ['企业微信同步', '企業微信同步', 'WeCom sync'],

  // Photo.
  'customerAvatar.change': ['更换客户头像', '更換客戶頭像', 'Change customer photo'],
  'customerAvatar.uploading': ['正在更新头像', '正在更新頭像', 'Updating photo'],
  'customerAvatar.format': ['请选择 PNG、JPG、WebP 或 GIF 图片', '請選擇 PNG、JPG、WebP 或 GIF 圖片', 'Choose a PNG, JPG, WebP or GIF image'],
  'customerAvatar.tooLarge': ['图片不能超过 5 MB', '圖片不能超過 5 MB', 'Image must be 5 MB or less'],

  // Notes.
  cvCustomerNotes: ['客户备注', '客戶備註', 'Customer notes'],
  cvNoteHint: ['记录偏好、需求或其他备注', '記錄偏好、需求或其他備註', 'Preferences, needs or notes'],
  cvNoteMaxTip: ['最多添加 {count} 条备注', '最多新增 {count} 條備註', 'Up to {count} notes'],

  // Tags.
  cvCustomerProfile: ['客户画像', '客戶畫像', 'Customer profile'],
  cvTagCount: ['{count} 个标签', '{count} 個標籤', '{count} tags'],
  cvAddTags: ['添加标签', '新增標籤', 'Add tags'],
  cvPortraitNext: ['下一组标签', '下一組標籤', 'Next tags'],
  cvPortraitPrevious: ['上一组标签', '上一組標籤', 'Previous tags'],
  cvNoPortraitTags: ['暂无画像标签', '暫無畫像標籤', 'No profile tags'],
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
