import { recordOf, recordsOf, type UnknownRecord } from '@/core/records'
import { formatListTime } from '@/domain/conversations/item'
import './texts'

/** The server's summary of a conversation. The server extends it after every few rounds of question and answer. */
export interface Summary {
  /** Whether the summary is turned on: the server then keeps extending it. */
  enabled: boolean
  /** The server's message about the state of the summary; may be empty. */
  message: string
  /** The number of rounds after which the server extends the summary. */
  threshold: string
  rounds: { text: string; percent: number } | undefined
  records: SummaryRecord[]
}

interface SummaryRecord {
  key: string
  time: string
  sections: { label: string; text: string }[]
  /** The text to show if there are no sections, or the key of this text. */
  fallback: string
}

const sections = [
  ['conversationSummary', 'mobile.cvSummary'],
  ['customerNeeds', 'mobile.cvSummaryNeeds'],
  ['currentProgress', 'mobile.cvSummaryProgress'],
  ['keyDecisions', 'mobile.cvSummaryDecisions'],
  ['serviceSuggestions', 'mobile.cvSummarySuggestions'],
] as const

const textOf = (value: unknown): string =>
  Array.isArray(value) ? value.map(textOf).join('\n') : value == null ? '' : String(value)

export function readSummary(answer: unknown): Summary {
  const raw: UnknownRecord = recordOf(answer)
  const { currentRounds, thresholdRounds, percent } = recordOf(raw.roundProgress)
  const history = recordsOf(raw.history)
  const records = history.length ? history : raw.summary ? [raw] : []
  return {
    enabled: Boolean(raw.enabled),
    message: textOf(raw.displayMessage),
    threshold: textOf(thresholdRounds) || '10',
    rounds: raw.roundProgress
      ? {
          text: `${textOf(currentRounds)} / ${textOf(thresholdRounds)}`,
          percent: Math.min(100, Math.max(0, Number(percent) || 0)),
        }
      : undefined,
    records: records.map((record, index) => ({
      key: textOf(record.historyId) || String(index),
      time: formatListTime(record.finishedAt || record.createdAt || raw.updatedAt, true),
      sections: sections
        .map(([name, label]) => ({ label, text: textOf(recordOf(record.summary)[name]) }))
        .filter(({ text }) => text),
      fallback: textOf(record.displayMessage || record.lastError) || 'mobile.cvSummaryEmpty',
    })),
  }
}
