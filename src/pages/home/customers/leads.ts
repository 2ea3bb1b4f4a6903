import { firstText, recordOf, recordsOf, type UnknownRecord } from '@/core/records'
import '../report/texts'

/** A customer who left contact details. */
export interface Lead {
  id: string
  name: string
  /** The account to which the customer first wrote. If this is empty, `channelType` is shown. */
  channelName: string
  channelType: string
  firstTouchAt: string | number | undefined
  /** The customer's contact details, with the server's names of the fields. */
  fields: [name: string, value: string][]
}

interface LeadsPage {
  leads: Lead[]
  total: number
  /** The day and the period of the statistics to which these leads belong. */
  snapshot: { statDate: unknown; periodDays: unknown }
}

export const pageSize = 5

export function readLeadsPage(answer: unknown): LeadsPage {
  const { rows, total, metadata } = recordOf(answer)
  const { statDate, periodDays } = recordOf(metadata)
  return {
    leads: recordsOf(rows).map(readLead),
    total: Number(total) || 0,
    snapshot: { statDate, periodDays },
  }
}

function readLead(row: UnknownRecord): Lead {
  const name = firstText(row.customerName)
  const { firstTouchAt, leadFields } = row
  return {
    id: firstText(row.customerId),
    name,
    channelName: firstText(row.firstTouchChannelName),
    channelType: firstText(row.firstTouchChannelType),
    firstTouchAt:
      typeof firstTouchAt === 'string' || typeof firstTouchAt === 'number' ? firstTouchAt : undefined,
    fields: Object.entries(recordOf(leadFields))
      .filter(([field, value]) => value != null && value !== '' && !(field === 'name' && value === name))
      .map(([field, value]) => [field, typeof value === 'object' ? JSON.stringify(value) : String(value)]),
  }
}

const fieldTexts = new Map([
  ['name', 'mobile.name'],
  ['phone', 'mobile.phone'],
  ['email', 'mobile.email'],
  ['company', 'mobile.opsCompany'],
])

/** The text key of a field, or the server's name of the field if the app has no text for it. */
export const fieldText = (field: string): string => fieldTexts.get(field) ?? field

/**
 * The characters to show in place of a photo: the last two of the name. Chinese names begin with the family name, which
 * many people share.
 */
export const badgeOf = (name: string): string => [...(name || '—')].slice(-2).join('')

export const pageCount = (total: number): number => Math.max(1, Math.ceil(total / pageSize))
