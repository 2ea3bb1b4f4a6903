import { firstText, isRecord, recordsOf } from '@/core/records'

export interface FallbackQuestion {
  id: string
  text: string
  /** Once told what a tap does. Now it always asks the question, and the field stays empty. */
  action: ''
}

/** How the chat window on a website looks and begins. Fields that phones don't show travel back as they came. */
export interface WebsiteWidgetConfig {
  /** Empty: the bot's own picture. */
  launcherAvatarUrl: string
  /** Both are missing until they are first stored. */
  launcherLabel?: string
  windowTitle?: string
  /** As "#2F6BF5". */
  themeColor: string
  welcomeStrategy: 'history_enhanced' | 'fixed'
  fixedWelcomeMessage: string
  continueLastTopic: boolean
  timezoneGreeting: boolean
  dynamicQuestionsEnabled: boolean
  questionTrigger: 'immediate' | 'after_5_seconds' | 'returning_visitor'
  fallbackQuestions: FallbackQuestion[]
}

/** With all its texts, as visitors read them. */
export type WidgetForm = Required<WebsiteWidgetConfig>

export const mostQuestions = 4
export const mostLabelBytes = 20
export const longestTitle = 20
export const longestGreeting = 1000

const blank: WebsiteWidgetConfig = {
  launcherAvatarUrl: '',
  themeColor: '',
  welcomeStrategy: 'history_enhanced',
  fixedWelcomeMessage: '',
  continueLastTopic: false,
  timezoneGreeting: false,
  dynamicQuestionsEnabled: false,
  questionTrigger: 'immediate',
  fallbackQuestions: [],
}

export function readWidgetConfig(answer: unknown): WebsiteWidgetConfig {
  if (!isRecord(answer)) throw new Error('mobile.emptyResponse')
  const known = Object.entries(blank).map(([name, value]): [string, unknown] => [name, answer[name] ?? value])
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

export const widgetLabelBytes = (label: string): number => new TextEncoder().encode(label).length

const isHexColor = (color: string): boolean => /^#[\da-f]{6}$/i.test(color)

export type WidgetTab = 'appearance' | 'opening' | 'install'

export interface WidgetProblem {
  /** Key of a text. */
  text: string
  /** Where it can be mended. Missing: the tab stays. */
  tab?: WidgetTab
}

/** The first thing that keeps the widget from being published. */
export function findWidgetProblem(config: WidgetForm): WidgetProblem | undefined {
  const { windowTitle, fixedWelcomeMessage: greeting, fallbackQuestions: questions } = config
  const appearance = (text: string): WidgetProblem => ({ text, tab: 'appearance' })

  if (widgetLabelBytes(config.launcherLabel) > mostLabelBytes)
    return appearance('mobile.resourceWeb.web.web_config.widget.launcher_label_limit')
  if (!windowTitle.trim()) return appearance('mobile.required')
  if (windowTitle.length > longestTitle) return appearance('mobile.websiteTitleLimit')
  if (!isHexColor(config.themeColor)) return { text: 'mobile.websiteInvalidColor' }
  const opensWell =
    greeting.trim() !== '' &&
    greeting.length <= longestGreeting &&
    questions.length > 0 &&
    questions.length <= mostQuestions &&
    questions.every(({ text }) => text.trim())
  if (!opensWell) return { text: 'mobile.resourceWeb.web.web_config.widget.opening.required', tab: 'opening' }
  return undefined
}
