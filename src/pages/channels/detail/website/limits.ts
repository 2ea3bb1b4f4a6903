import './texts'
import type { WebsiteWidgetConfig } from './widget'

export const mostQuestions = 4
export const mostLabelBytes = 20
export const longestTitle = 20
export const longestGreeting = 1000

export const widgetLabelBytes = (label: string): number => new TextEncoder().encode(label).length

const isHexColor = (color: string): boolean => /^#[\da-f]{6}$/i.test(color)

export type WidgetTab = 'appearance' | 'opening' | 'install'

export interface WidgetProblem {
  /** The key of the error message. */
  text: string
  /** The tab where the user can correct the problem. If missing, the tab doesn't change. */
  tab?: WidgetTab
}

/** The first reason why the widget can't be published. */
export function findWidgetProblem(config: WebsiteWidgetConfig): WidgetProblem | undefined {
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
