import { type Locale, sessionStore } from '@/core/session'
import type { ShownWidgetConfig, WebsiteWidgetConfig } from './config'

/** What a new widget says, as the server stores it in the language of whoever created it. */
export const widgetDefaultTexts = {
  launcher_label: { zh_cn: '在线咨询', zh_tw: '線上諮詢', en: 'Chat with us' },
  window_title: { zh_cn: '在线客服', zh_tw: '線上客服', en: 'Online support' },
  welcome_message: {
    zh_cn: '您好，欢迎咨询！我们可以为您提供产品介绍、方案建议与服务支持，请问有什么可以帮您？',
    zh_tw: '您好，歡迎諮詢！我們可以為您提供產品介紹、方案建議與服務支援，請問有什麼可以幫您？',
    en: 'Hi! Ask us about products, plans or support.',
  },
  question_product: { zh_cn: '了解产品功能', zh_tw: '了解產品功能', en: 'Product features' },
  question_handoff: { zh_cn: '联系人工客服', zh_tw: '聯絡人工客服', en: 'Contact support' },
  question_password: { zh_cn: '如何修改账号密码', zh_tw: '如何修改帳號密碼', en: 'Change my password' },
} as const satisfies Record<string, Record<Locale, string>>

type DefaultKey = keyof typeof widgetDefaultTexts

/** What new widgets said before. */
const legacyWidgetDefaults: Partial<Record<DefaultKey, readonly string[]>> = {
  window_title: ['AI 客服', 'QORVIK 智能客服'],
  welcome_message: [
    'Hello, welcome! We can help with product information, recommendations and support. How can we help you?',
  ],
  question_product: ['Learn about product features'],
  question_password: ['How do I change my password?'],
}

const isDefault = (text: string, key: DefaultKey) =>
  [...Object.values<string>(widgetDefaultTexts[key]), ...(legacyWidgetDefaults[key] ?? [])].includes(text)

/** The configuration with the texts that visitors read where none were ever stored. */
export const fillWidgetConfig = (config: WebsiteWidgetConfig): ShownWidgetConfig => ({
  ...config,
  launcherLabel: config.launcherLabel ?? widgetDefaultTexts.launcher_label.en,
  windowTitle: config.windowTitle ?? widgetDefaultTexts.window_title.en,
})

/**
 * The configuration as the user reads it: texts that the widget came with stand in his language. Only for the eyes: what
 * visitors read stays as it is stored. `typed` are the user's own words, even where they read like a default.
 */
export function localizeWidgetDefaults(
  config: WebsiteWidgetConfig,
  locale: Locale,
  typed: ReadonlySet<string> = new Set(),
): ShownWidgetConfig {
  const localize = (text: string, ...keys: DefaultKey[]) => {
    const key = typed.has(text) ? undefined : keys.find((one) => isDefault(text, one))
    return key ? widgetDefaultTexts[key][locale] : text
  }
  const { launcherLabel, windowTitle } = fillWidgetConfig(config)
  return {
    ...config,
    launcherLabel: localize(launcherLabel, 'launcher_label'),
    windowTitle: localize(windowTitle, 'window_title'),
    fixedWelcomeMessage: localize(config.fixedWelcomeMessage, 'welcome_message'),
    fallbackQuestions: config.fallbackQuestions.map((question) => ({
      ...question,
      text: localize(question.text, 'question_product', 'question_handoff', 'question_password'),
    })),
  }
}

export const localizeWidgetConfig = (config: WebsiteWidgetConfig, typed?: ReadonlySet<string>) =>
  localizeWidgetDefaults(config, sessionStore.locale, typed)
