import { type ChatMessage, formatMessageTime } from '../messages/message'

const dated = /^(\d{4}-\d\d-\d\d)[t ]([01]\d|2[0-3]):([0-5]\d)(?::([0-5]\d)(?:\.\d+)?)?(z|[+-]\d\d:?\d\d)?$/i
const bare = /^([01]\d|2[0-3]):[0-5]\d(:[0-5]\d)?$/

function readDated(text: string): Date | undefined {
  const [, day = '', hours, minutes, seconds = '00', zone = ''] = dated.exec(text) ?? []
  const date = new Date(`${day}T00:00:00Z`)
  // `Date` reads 30 February as 2 March. Refuse such dates.
  if (!day || Number.isNaN(date.getTime()) || date.toISOString().slice(0, 10) !== day) return undefined
  const zoned = zone.toUpperCase().replace(/^([+-]\d\d):?(\d\d)$/, '$1:$2')
  const moment = new Date(`${day}T${hours}:${minutes}:${seconds}${zoned}`)
  return Number.isNaN(moment.getTime()) ? undefined : moment
}

/** When a message was written, in the phone's time zone; "—" if unknown. */
export function formatMessageTimestamp({ createdAt, time }: Pick<ChatMessage, 'createdAt' | 'time'>): string {
  const date = [createdAt, time].map((text) => readDated(text.trim())).find(Boolean)
  if (date) return formatMessageTime(date.toISOString())
  return [time, createdAt].map((text) => text.trim()).find((text) => bare.test(text)) ?? '—'
}
