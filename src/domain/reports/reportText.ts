import { registerTexts, type TextParameters, translate } from '@/i18n/translate'
import { consoleReportTexts } from './console.texts'
import { reportTexts } from './texts'

registerTexts(consoleReportTexts)
registerTexts(reportTexts)

/** A text of the report vocabulary: `reportText('report.metrics.conversation_count')`. */
export const reportText = (key: string, parameters?: TextParameters): string =>
  translate(`mobile.report.dashboard.${key}`, parameters)
