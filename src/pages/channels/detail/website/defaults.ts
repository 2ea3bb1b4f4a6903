import { type Locale, sessionStore } from '@/core/session'
import type { WebsiteWidgetConfig, WidgetForm } from './config'

/** What a new widget says. The server stores it in one of these languages. */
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

/** The configuration with its default texts in one language. Whatever else somebody has written stays. */
export function localizeWidgetDefaults(config: WebsiteWidgetConfig, locale: Locale): WidgetForm {
  const localize = (text: string | undefined, ...keys: DefaultKey[]) => {
    const key = keys.find((one) => text === undefined || isDefault(text, one))
    return key ? widgetDefaultTexts[key][locale] : text!
  }
  return {
    ...config,
    launcherLabel: localize(config.launcherLabel, 'launcher_label'),
    windowTitle: localize(config.windowTitle, 'window_title'),
    fixedWelcomeMessage: localize(config.fixedWelcomeMessage, 'welcome_message'),
    fallbackQuestions: config.fallbackQuestions.map((question) => ({
      ...question,
      text: localize(question.text, 'question_product', 'question_handoff', 'question_password'),
    })),
  }
}

export const localizeWidgetConfig = (config: WebsiteWidgetConfig) =>
  localizeWidgetDefaults(config, sessionStore.locale)
