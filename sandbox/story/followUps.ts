import { Chance } from './chance.ts'
import { allCustomers } from './customers.ts'

const coming = ['pending', 'pending', 'pending', 'running', 'retry_wait']
const past = ['completed', 'completed', 'skipped', 'cancelled']
const hour = 3_600_000

const words = {
  en: [
    'Hello {name}, have you had time to look at our quote?',
    'Hello {name}, shall we hold the linen for you until Friday?',
    'Hello {name}, does the new curtain hang as it should?',
  ],
  zh: [
    '{name}您好，报价单您看过了吗？',
    '{name}您好，亚麻面料需要为您保留到周五吗？',
    '{name}您好，新窗帘用着还顺手吗？',
  ],
}

/** The messages that bots send to customers on their own: first the planned messages, then the past ones. */
export const followUpTasks = () =>
  allCustomers()
    .customers.slice(0, 45)
    .map(({ id, name, isChinese }, index) => {
      const chance = new Chance(id)
      const dueAt = Date.now() + (12 - index) * 5 * hour
      const status = index === 13 ? 'failed' : chance.pick(index < 12 ? coming : past)
      const text = chance.pick(words[isChinese ? 'zh' : 'en']).replace('{name}', name)
      return {
        id: 7045 - index,
        customerId: id,
        // Some tasks have no text, and some have no time.
        preview: index % 9 === 4 ? '' : text,
        generatedContent: '',
        status,
        dueAt: index % 11 === 6 ? '' : timeText(dueAt),
        createdAt: timeText(dueAt - 48 * hour),
        lastErrorCode: status === 'failed' ? 'CHANNEL_OFFLINE' : '',
      }
    })

const timeText = (time: number) => new Date(time + 8 * hour).toISOString().slice(0, 16).replace('T', ' ')
