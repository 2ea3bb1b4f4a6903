import { registerTexts, textsOf } from '@/i18n/translate'

const prefix = 'mobile.camp.pc.marketing.config.'
registerTexts({ 'camp.noVoices': ['暂无可用声音，请先配置声音。', '暫無可用聲音，請先設定聲音。', 'No available voice. Configure a voice first.'] })

export const holidayText = textsOf(`${prefix}holiday.`, {
  'title': ['节日问候', '節日問候', 'Holiday greetings'],
  'description': [
    '按本计划的受众、排期、发送频率和重试设置，逐一发送节日问候。',
    '依本計劃的受眾、排程、傳送頻率和重試設定，逐一傳送節日問候。',
    'Send individual holiday greetings using this plan’s audience, schedule, send frequency, and retry settings.',
  ],
  'code': ['节日', '節日', 'Holiday'],
  'holidays.new_year': ['元旦', '元旦', 'New Year'],
  'holidays.spring_festival': ['春节', '春節', 'Spring Festival'],
  'holidays.lantern_festival': ['元宵节', '元宵節', 'Lantern Festival'],
  'holidays.qingming': ['清明节', '清明節', 'Qingming Festival'],
  'holidays.labor_day': ['劳动节', '勞動節', 'Labor Day'],
  'holidays.dragon_boat': ['端午节', '端午節', 'Dragon Boat Festival'],
  'holidays.mid_autumn': ['中秋节', '中秋節', 'Mid-Autumn Festival'],
  'holidays.national_day': ['国庆节', '國慶節', 'National Day'],
  'holidays.christmas': ['圣诞节', '聖誕節', 'Christmas'],
  'locale': ['语言', '語言', 'Language'],
  'locales.zh_cn': ['简体中文', '簡體中文', 'Simplified Chinese'],
  'locales.zh_tw': ['繁体中文', '繁體中文', 'Traditional Chinese'],
  'locales.en_us': ['英语', '英語', 'English'],
  'tone': ['语气', '語氣', 'Tone'],
  'tones.warm': ['温暖自然', '溫暖自然', 'Warm and Natural'],
  'tones.professional': ['专业', '專業', 'Professional'],
  'tones.cheerful': ['欢快', '歡快', 'Cheerful'],
  'tones.concise': ['简洁', '簡潔', 'Concise'],
  'intent_personalization': ['意向个性化', '意向個人化', 'Intent personalization'],
  'intent_description': [
    '最多提及一个近期已确认的兴趣；没有时根据客户资料个性化。',
    '最多提及一個近期已確認的興趣；沒有時依客戶資料個人化。',
    'Include up to one recent, verified interest. If none is available, personalize from the customer profile.',
  ],
  'delivery_mode': ['形式', '形式', 'Format'],
  'delivery.text': ['文字', '文字', 'Text'],
  'delivery.voice': ['语音', '語音', 'Voice'],
  'voice': ['声音', '聲音', 'Voice'],
  'voice_placeholder': ['选择系统声音或克隆声音', '選擇系統聲音或複製聲音', 'Select a system or cloned voice'],
  'voice_speed': ['语速', '語速', 'Voice speed'],
  'fallback_policy': ['语音失败时', '語音失敗時', 'If voice fails'],
  'fallback.fallback_to_text': ['改发文字', '改發文字', 'Send text instead'],
  'fallback.skip': ['跳过问候', '略過問候', 'Skip greeting'],
  'errors.code_required': [
    '请选择节日，或输入 2–64 位小写代码，可含字母、数字、下划线和连字符。',
    '請選擇節日，或輸入 2–64 位小寫代碼，可含字母、數字、底線和連字號。',
    'Select a holiday or enter a 2-64 character lowercase code using letters, numbers, underscores, or hyphens.',
  ],
  'errors.voice_required': ['请选择声音。', '請選擇聲音。', 'Select a voice.'],
})
