import { channelApi } from '@/api/channels'
import { firstText, isRecord, isSame, recordOf, recordsOf } from '@/core/records'
import { type Locale, sessionStore } from '@/core/session'

interface FallbackQuestion {
  id: string
  text: string
  /** Always empty, so that a tap on the question sends it as a message. */
  action: ''
}

/**
 * The look and the first messages of the chat window on a website. Fields that the app doesn't show are kept and sent
 * back unchanged.
 */
export interface WebsiteWidgetConfig {
  /** If empty, the chat window shows the bot's picture. */
  launcherAvatarUrl: string
  launcherLabel: string
  windowTitle: string
  /** Like "#2F6BF5". */
  themeColor: string
  welcomeStrategy: 'history_enhanced' | 'fixed'
  fixedWelcomeMessage: string
  continueLastTopic: boolean
  timezoneGreeting: boolean
  dynamicQuestionsEnabled: boolean
  questionTrigger: 'immediate' | 'after_5_seconds' | 'returning_visitor'
  fallbackQuestions: FallbackQuestion[]
}

/** The texts of a new widget. The server stores them in one of these languages. */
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

/** Former default texts, which older widgets may still have. */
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

/** The values for fields that were never stored. */
const blankWidget = (): WebsiteWidgetConfig => ({
  launcherAvatarUrl: '',
  launcherLabel: widgetDefaultTexts.launcher_label[sessionStore.locale],
  windowTitle: widgetDefaultTexts.window_title[sessionStore.locale],
  themeColor: '',
  welcomeStrategy: 'history_enhanced',
  fixedWelcomeMessage: '',
  continueLastTopic: false,
  timezoneGreeting: false,
  dynamicQuestionsEnabled: false,
  questionTrigger: 'immediate',
  fallbackQuestions: [],
})

/** If a widget was never changed, the server may send null or no data. Without data, `stored` is the envelope. */
export function readWidgetConfig(stored: unknown): WebsiteWidgetConfig {
  const answer = recordOf(stored).code === undefined ? (stored ?? {}) : {}
  if (!isRecord(answer)) throw new Error('mobile.emptyResponse')
  const known = Object.entries(blankWidget()).map(([name, value]): [string, unknown] => [
    name,
    answer[name] ?? value,
  ])
  const questions = recordsOf(answer.fallbackQuestions)
  return {
    ...answer,
    ...(Object.fromEntries(known) as unknown as WebsiteWidgetConfig),
    fallbackQuestions: questions.map((question) => ({
      ...question,
      id: firstText(question.id),
      text: firstText(question.text),
      action: '',
    })),
  }
}

/** Translates the default texts of a configuration. Texts that a user has written stay as they are. */
export function localizeWidgetDefaults(config: WebsiteWidgetConfig, locale: Locale): WebsiteWidgetConfig {
  const localize = (text: string, ...keys: DefaultKey[]) => {
    const key = keys.find((one) => isDefault(text, one))
    return key ? widgetDefaultTexts[key][locale] : text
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

/**
 * Translates the default texts of a new website into the user's language and saves them. This must happen right after
 * the website was created: later, a default text could also be a colleague's choice.
 */
export async function localizeNewWidget(id: string): Promise<void> {
  // The user is waiting, and the website also works without translated texts. So don't wait long.
  const signal = AbortSignal.timeout(10_000)
  const localize = async () => {
    const stored = await channelApi.getWebsiteWidgetConfig(id, { signal })
    const config = readWidgetConfig(stored)
    const localized = localizeWidgetDefaults(config, sessionStore.locale)
    if (isSame(config, localized)) return
    // Don't send the empty values of fields that the server fills in itself.
    const sent = Object.entries(localized).filter(([name]) => recordOf(stored)[name] != null)
    await channelApi.updateWebsiteWidgetConfig(id, Object.fromEntries(sent), { signal, showMsg: false })
  }
  await localize().catch(localize)
}
