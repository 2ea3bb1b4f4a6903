import { textsOf } from '@/i18n/translate'

export const greetingPlanText = textsOf('mobile.resourceUi.', {
  textTemplate: ['问候模板', '問候範本', 'Greeting templates'],
  editPlanText: ['编辑活动文案', '編輯活動文案', 'Edit plan text'],
  sender: ['发送方', '傳送方', 'Sender'],
})

export const greetingText = textsOf('mobile.camp.', {
  text: ['文字', '文字', 'Text'],
  image: ['图片', '圖片', 'Image'],
  fixed: ['固定主题', '固定主題', 'Fixed theme'],
  random: ['随机', '隨機', 'Random'],
  sequential: ['按顺序', '依順序', 'In order'],
  avoidRepeat: ['避免连续重复', '避免連續重複', 'Avoid repeats'],
  templateSearch: ['搜索模板', '搜尋範本', 'Search templates'],
  templateCount: ['已选 {count} 个', '已選 {count} 個', '{count} selected'],
  templateName: ['模板名称', '範本名稱', 'Name'],
  newTextTemplate: ['新建文字模板', '新增文字範本', 'New text template'],
  planTextHint: ['修改仅对本活动生效。', '修改僅對本活動生效。', 'These edits apply to this campaign only.'],
  editPlanText: ['编辑活动文案', '編輯活動文案', 'Edit plan text'],
  restoreText: ['恢复原文', '恢復原文', 'Restore original'],
  morning: ['早上', '早上', 'Morning'],
  noon: ['中午', '中午', 'Afternoon'],
  evening: ['晚上', '晚上', 'Evening'],
  weatherSignature: ['城市与署名', '城市與署名', 'City & signature'],
  city: ['天气城市', '天氣城市', 'Weather city'],
  signature: ['署名', '署名', 'Signature'],
  citySearch: ['搜索城市', '搜尋城市', 'Search cities'],
  dailySchedule: ['排期（UTC+8）', '排程（UTC+8）', 'Schedule (UTC+8)'],
  everyDay: ['每天', '每天', 'Every day'],
  workdays: ['工作日', '工作日', 'Weekdays'],
  weekends: ['周末', '週末', 'Weekends'],
  dailyTimeZone: [
    '问候时间采用 Asia/Shanghai（UTC+8）',
    '問候時間採用 Asia/Shanghai（UTC+8）',
    'Greeting times use Asia/Shanghai (UTC+8)',
  ],
  preview: ['预览', '預覽', 'Preview'],
  previewHint: [
    '天气等变量会在发送时填入',
    '天氣等變數會在傳送時填入',
    'Weather and other variables are filled when sending',
  ],
})

/** Texts that the web console uses as well. */
export const dailyGreetingText = textsOf('mobile.camp.pc.marketing.dailyGreeting.', {
  previewWeather: ['晴', '晴', 'Sunny'],
  previewToday: ['今天', '今天', 'Today'],
  previewReminder: ['出门记得带伞', '出門記得帶傘', 'Take an umbrella when you go out'],
  previewBlessing: ['祝您今天愉快', '祝您今天愉快', 'Have a wonderful day'],
  previewNextDay: ['预览下一天', '預覽下一天', 'Preview next day'],
  uploadLogo: ['上传 Logo', '上傳 Logo', 'Upload logo'],
  removeLogo: ['移除 Logo', '移除 Logo', 'Remove logo'],
  logoInvalid: [
    'Logo 须为 PNG、JPG 或 WebP，且不超过 1 MB',
    'Logo 須為 PNG、JPG 或 WebP，且不超過 1 MB',
    'Logo must be PNG, JPG or WebP and no larger than 1 MB',
  ],
})

export const posterText = textsOf('mobile.dailyEditor.', {
  newImage: ['新建图片模板', '新增圖片範本', 'New image template'],
  newText: ['新建文字模板', '新增文字範本', 'New text template'],
  upload: ['上传图片', '上傳圖片', 'Upload image'],
  complete: ['成品图片', '成品圖片', 'Finished image'],
  background: ['背景图片', '背景圖片', 'Background image'],
  backgroundHint: [
    '上传背景图，再添加日期、天气和署名。',
    '上傳背景圖，再加入日期、天氣和署名。',
    'Upload a background and add date, weather and signature fields.',
  ],
  completeHint: [
    '直接发送成品图片，不含动态内容。',
    '直接傳送成品圖片，不含動態內容。',
    'Send the finished image without dynamic fields.',
  ],
  uploadHint: [
    'PNG / JPG / WebP · 最大 12 MB，每边不超过 4096 像素。',
    'PNG / JPG / WebP · 最大 12 MB，每邊不超過 4096 像素。',
    'PNG / JPG / WebP · Up to 12 MB and 4096 px per side.',
  ],
  fields: ['布局内容', '版面內容', 'Layout fields'],
  width: ['宽度', '寬度', 'Width'],
  height: ['高度', '高度', 'Height'],
  font: ['字号', '字級', 'Font size'],
  color: ['颜色', '顏色', 'Color'],
  align: ['对齐', '對齊', 'Alignment'],
  left: ['左', '左', 'Left'],
  center: ['中', '中', 'Center'],
  right: ['右', '右', 'Right'],
  date: ['日期', '日期', 'Date'],
  weather: ['天气', '天氣', 'Weather'],
  temperature: ['温度', '溫度', 'Temperature'],
  reminder1: ['提醒 1', '提醒 1', 'Reminder 1'],
  reminder2: ['提醒 2', '提醒 2', 'Reminder 2'],
  reminder3: ['提醒 3', '提醒 3', 'Reminder 3'],
  reminder4: ['提醒 4', '提醒 4', 'Reminder 4'],
  logo: ['Logo', 'Logo', 'Logo'],
  signature: ['署名', '署名', 'Signature'],
})
