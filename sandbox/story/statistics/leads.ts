import { Chance } from '../chance.ts'
import { allCustomers } from '../customers.ts'
import { firstPerson, noInfo } from '../people.ts'
import { timeOf } from './history.ts'
import type { Customer } from './model.ts'
import type { Span } from './span.ts'

const wishes = [
  'Roman blinds',
  'Blackout curtains',
  'Motorised tracks',
  'Sheer curtains',
  '遮光窗帘',
  '电动轨道',
]

/** The names of the business's accounts, by channel type. Accounts of other types have no name in the statistics. */
const accountNames: Readonly<Record<string, string>> = {
  whatsapp: 'Kestwyn Singapore',
  meta_instagram: '@kestwyn.living',
}

/** The contact details that a customer has left: random data, but always the same for the same customer. */
function describeLead({ id, channel, firstAt }: Customer) {
  const customer = allCustomers().byId.get(id)!
  const { name, info } = firstPerson(customer)
  const { phoneCountry, phoneNumber, email, companyName } = info ?? noInfo
  const chance = new Chance(id * 5 + 2)
  return {
    customerId: id,
    // Some customers never told their name.
    customerName: chance.is(0.04) ? '' : name,
    firstTouchChannelName: accountNames[channel] ?? '',
    firstTouchChannelType: channel,
    firstTouchAt: timeOf(firstAt),
    leadFields: {
      name,
      phone: `+${phoneCountry} ${phoneNumber}`,
      ...(email && { email }),
      ...(companyName && { company: companyName }),
      ...(chance.is(0.35) && { product: chance.pick(wishes), windows: chance.whole(1, 9) }),
      ...(chance.is(0.12) && { tags: ['showroom visit'] }),
    },
  }
}

interface LeadSearch {
  words: string
  page: number
  pageSize: number
}

/**
 * One page of the leads (customers who have left contact details), the newest first. Contains only leads whose name,
 * account or details contain `words`.
 */
export function findLeads({ leads }: Span, { words, page, pageSize }: LeadSearch) {
  const wanted = words.trim().toLowerCase()
  const found = leads
    .toSorted((one, other) => other.firstAt - one.firstAt)
    .map(describeLead)
    .filter(({ customerName, firstTouchChannelName, leadFields }) =>
      [customerName, firstTouchChannelName, ...Object.values(leadFields)]
        .join('\n')
        .toLowerCase()
        .includes(wanted),
    )
  return { rows: found.slice((page - 1) * pageSize, page * pageSize), total: found.length }
}
