import { textsOf } from '@/i18n/translate'

export const websiteWidgetText = textsOf('mobile.resourceWeb.web.web_config.', {
  // Installation.
  device_type: ['设备类型', '裝置類型', 'Device'],
  website: ['网站', '網站', 'Website'],
  mobile: ['移动端', '行動端', 'Mobile'],
  script_tab: ['脚本', '腳本', 'Script'],
  html_tab: ['HTML', 'HTML', 'HTML'],
  url_tab: ['直接链接', '直接連結', 'Direct URL'],
  copy_url: ['复制链接', '複製連結', 'Copy URL'],
  page_title: ['页面标题', '頁面標題', 'Page Title'],
  page_title_placeholder: ['默认：AI Chat', '預設：AI Chat', 'Default: AI Chat'],

  'user_identifier.title': ['用户标识（可选）', '使用者標識（選填）', 'User label (optional)'],
  'user_identifier.summary': ['在会话中显示昵称，而不是网站名称。', '在會話中顯示暱稱，而不是網站名稱。', 'Use a nickname instead of the website name in conversations.'],
  'user_identifier.expand_btn': ['查看示例', '查看範例', 'View example'],
  'user_identifier.collapse_btn': ['收起', '收合', 'Collapse'],
  'user_identifier.description': ['如需在平台会话中显示当前网站用户，请传入 userIdentifier，建议使用网站中的用户昵称。不传时，平台仍显示网站名称。', '如需在平台會話中顯示目前網站使用者，請傳入 userIdentifier，建議使用網站中的使用者暱稱。不傳時，平台仍顯示網站名稱。', 'To show the current website user in platform conversations, pass userIdentifier. Prefer the user\'s nickname from your site. If omitted, the platform still shows the website name.'],
  'user_identifier.initial_title': ['页面加载时传入昵称', '頁面載入時傳入暱稱', 'Nickname on page load'],
  'user_identifier.after_login_title': ['用户登录后', '使用者登入後', 'After sign-in'],
  'user_identifier.url_note': ['链接支持 userIdentifier 参数，但固定链接无法自动识别当前用户。请在打开或嵌入前把用户昵称加到链接中，用户切换账号时重新设置链接。', '連結支援 userIdentifier 參數，但固定連結無法自動識別目前使用者。請在開啟或嵌入前把使用者暱稱加到連結中，使用者切換帳號時重新設定連結。', 'The access URL supports the userIdentifier parameter, but the fixed link cannot know the current user automatically. Append the user\'s nickname before opening or embedding it. Reset the link when the user switches accounts.'],
  'user_identifier.url_example_title': ['在链接中附上昵称', '在連結中附上暱稱', 'Open with a nickname'],
  'user_identifier.note_display': ['传入后，平台优先显示该值，其次才是网站名称。', '傳入後，平台優先顯示該值，其次才是網站名稱。', 'After it is passed, the platform uses this value before the website name.'],
  'user_identifier.note_type': ['只传非空字符串。请勿传手机号、邮箱等敏感明文，必要时使用会员 ID 或脱敏标识。', '只傳非空字串。請勿傳手機號碼、電郵等敏感明文，必要時使用會員 ID 或去識別化標識。', 'Pass a non-empty string only. Do not pass sensitive plain text such as phone numbers or email addresses; use a member ID or masked identifier when needed.'],
  'user_identifier.note_switch': ['用户切换账号时，请再次调用 setUserIdentifier 更新显示。', '使用者切換帳號時，請再次呼叫 setUserIdentifier 更新顯示。', 'When the user switches accounts, call setUserIdentifier again to update the display.'],

  // Tabs and buttons.
  'widget.install_tab': ['安装', '安裝', 'Installation'],
  'widget.appearance_tab': ['外观', '外觀', 'Appearance'],
  'widget.opening_tab': ['智能开场', '智慧開場', 'Smart opening'],
  'widget.live_preview': ['预览', '預覽', 'Preview'],
  'widget.save_publish': ['保存并发布', '儲存並發佈', 'Save & publish'],

  // Appearance.
  'widget.avatar': ['入口头像', '入口頭像', 'Launcher avatar'],
  'widget.avatar_description': ['网页右下角的头像，默认使用机器人头像。', '網頁右下角的頭像，預設使用機器人頭像。', 'Bottom-right avatar. Uses the bot\'s avatar by default.'],
  'widget.avatar_size_hint': ['不超过 2 MB', '不超過 2 MB', 'up to 2 MB'],
  'widget.avatar_invalid': ['请使用不超过 2 MB 的 PNG、JPG 或 WebP 图片', '請使用不超過 2 MB 的 PNG、JPG 或 WebP 圖片', 'Use PNG, JPG or WebP, up to 2 MB'],
  'widget.window_style': ['聊天窗口样式', '聊天視窗樣式', 'Widget style'],
  'widget.launcher_label': ['按钮文案', '按鈕文案', 'Button label'],
  'widget.launcher_label_limit': ['最多 20 字节（约 6 个汉字）', '最多 20 位元組（約 6 個中文字）', 'Max 20 UTF-8 bytes'],
  'widget.window_title': ['窗口标题', '視窗標題', 'Window title'],
  'widget.theme_color': ['主题色', '主題色', 'Theme color'],

  // Smart opening.
  'widget.welcome_strategy': ['欢迎策略', '歡迎策略', 'Welcome strategy'],
  'widget.opening.history_enhanced': ['欢迎语 + 历史', '歡迎語 + 歷史', 'Greeting + history'],
  'widget.opening.history_enhanced_hint': ['没有历史或生成失败时使用固定欢迎语；有历史会话时接续上次话题。', '沒有歷史或產生失敗時使用固定歡迎語；有歷史會話時接續上次話題。', 'Use the fixed greeting without history or when generation fails; continue previous conversations when available.'],
  'widget.opening.fixed': ['固定欢迎语', '固定歡迎語', 'Fixed greeting'],
  'widget.opening.fixed_hint': ['无论是否有历史会话，都使用固定欢迎语。', '無論是否有歷史會話，都使用固定歡迎語。', 'Use the fixed greeting regardless of conversation history.'],
  'widget.welcome_message': ['默认欢迎语', '預設歡迎語', 'Default greeting'],
  'widget.opening.continueLastTopic': ['接续上次话题', '接續上次話題', 'Continue last topic'],
  'widget.opening.continueLastTopic_hint': ['根据上次会话的时间、话题和未解决的问题生成欢迎语。', '根據上次會話的時間、話題和未解決的問題產生歡迎語。', 'Generate a greeting using the last conversation time, topic and unresolved issues.'],
  'widget.opening.timezoneGreeting': ['按访客时区问候', '依訪客時區問候', 'Use visitor time zone'],
  'widget.opening.timezoneGreeting_hint': ['根据访客所在时区使用早上、下午或晚上的问候。', '根據訪客所在時區使用早上、下午或晚上的問候。', 'Use morning, afternoon or evening greetings based on the visitor\'s time zone.'],
  'widget.opening.questions': ['推荐问题', '推薦問題', 'Suggested questions'],
  'widget.opening.dynamic_hint': ['根据最近 5–10 轮对话生成 3–4 个短问题。预览仅显示固定内容和兜底问题。', '根據最近 5–10 輪對話產生 3–4 個短問題。預覽僅顯示固定內容和備用問題。', 'Generate 3–4 short questions from the latest 5–10 conversation turns. The preview only shows fixed content and fallback questions.'],
  'widget.question_trigger': ['显示时机', '顯示時機', 'Show suggestions'],
  'widget.immediate': ['立即显示', '立即顯示', 'Show immediately'],
  'widget.after_5_seconds': ['5 秒后显示', '5 秒後顯示', 'Show after 5 seconds'],
  'widget.returning_visitor': ['仅再次来访时显示', '僅再次來訪時顯示', 'Returning visitors only'],
  'widget.opening.fallback': ['兜底问题', '備用問題', 'Fallback questions'],
  'widget.opening.fallback_hint': ['没有历史会话或生成失败时使用。选择“仅再次来访时显示”时，只向确有历史会话的访客显示。可添加 1–4 个问题，较长的文字会自动换行。', '沒有歷史會話或產生失敗時使用。選擇「僅再次來訪時顯示」時，只向確有歷史會話的訪客顯示。可新增 1–4 個問題，較長的文字會自動換行。', 'Used without history (except returning-only mode) or if generation fails. Returning-only mode requires confirmed history. Add 1–4 questions; longer text wraps automatically.'],
  'widget.opening.question_label': ['问题 {index}', '問題 {index}', 'Question {index}'],
  'widget.opening.remove': ['移除', '移除', 'Remove'],
  'widget.opening.add': ['添加问题', '新增問題', 'Add question'],
  'widget.opening.required': ['请填写欢迎语和至少一个兜底问题。', '請填寫歡迎語和至少一個備用問題。', 'Enter a greeting and at least one fallback question.'],
})

export const websiteText = textsOf('mobile.', {
  websiteNotReady: ['暂时无法安装', '暫時無法安裝', 'Installation is not ready'],
  websiteNotReadyHint: ['需要已验证的聊天窗口域名和渠道 ID，下方示例还不能使用。', '需要已驗證的聊天視窗網域和渠道 ID，下方範例還不能使用。', 'A verified widget origin and channel ID are required. This example cannot be installed yet.'],
  websiteTitleLimit: ['窗口标题最多 20 个字符', '視窗標題最多 20 個字元', 'Use up to 20 characters for the window title'],
  websiteInvalidColor: ['请输入有效的十六进制颜色', '請輸入有效的十六進位顏色', 'Enter a valid hex color'],
  websiteOpenFailed: ['无法打开链接，请复制到浏览器中打开。', '無法開啟連結，請複製到瀏覽器中開啟。', 'Could not open the link. Copy it to your browser.'],
  resourceWebsiteConfig: ['网站设置', '網站設定', 'Website setup'],
})

export const colorText = textsOf('mobile.colorPicker.', {
  title: ['选择颜色', '選擇顏色', 'Choose color'],
  preview: ['颜色预览', '顏色預覽', 'Color preview'],
  presets: ['预设颜色', '預設顏色', 'Preset colors'],
  custom: ['自定义颜色', '自訂顏色', 'Custom color'],
  hex: ['十六进制颜色', '十六進位顏色', 'Hex color'],
  invalid: ['请输入六位十六进制数字，例如 #2F6BF5', '請輸入六位十六進位數字，例如 #2F6BF5', 'Enter six hex digits, for example #2F6BF5'],
  choose: ['选择颜色', '選擇顏色', 'Choose color'],
  red: ['红', '紅', 'Red'],
  green: ['绿', '綠', 'Green'],
  blue: ['蓝', '藍', 'Blue'],
})
