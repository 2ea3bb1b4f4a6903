import type { World } from '../worlds.ts'
import type { Campaign } from './campaigns.ts'
import { Chance } from './chance.ts'
import type { Person } from './people.ts'

/** A template for the texts or pictures that a campaign sends as daily greetings. */
export interface GreetingTemplate extends Record<string, unknown> {
  id: number
  name: string
  contentType: string
  source: 'system' | 'custom'
  themeId: string
  currentVersionId: number
  payload: Record<string, unknown>
}

export const slots = ['morning', 'noon', 'evening'] as const

const ofText = 'daily_greeting_text'
const ofImage = 'daily_greeting_image'

const always = (content: unknown) => Object.fromEntries(slots.map((slot) => [slot, content]))

const systemThemes =
  '早安邮局|早安小票|幸福列车|地球观测站|竖排祝福|今日生活上线|早安电台|今日出行护照|心情花园|今日生活放映厅'.split(
    '|',
  )
const systemTexts = (name: string) =>
  always({
    text: `${name}\n{{问候}}！\n{{日期}} {{星期}}\n{{城市}} {{天气}} {{温度}} {{湿度}}\n{{时段提醒}}\n{{署名}}`,
  })

const box = (x: number, y: number, width: number, height: number, fontSize: number, more: object = {}) => ({
  x,
  y,
  width,
  height,
  fontSize,
  maxLines: 1,
  color: '#5A3320',
  align: 'left',
  ...more,
})
const remark = (y: number, text: string) => box(380, y, 420, 64, 26, { maxLines: 2, text })
const poster = {
  backgroundUrl: 'SAMPLES/window.svg',
  canvasWidth: 1093,
  canvasHeight: 1440,
  imageMode: 'background',
  fields: {
    date: box(340, 330, 412, 59, 32, { align: 'center', text: '{{日期}} {{星期}}' }),
    weather: box(590, 424, 240, 60, 34, { text: '{{天气}}' }),
    temperature: box(590, 488, 230, 92, 72, { text: '{{温度}}', color: '#8A4B2D' }),
    reminder1: remark(682, '{{时段提醒}}'),
    reminder2: remark(762, '{{湿度}}'),
    reminder3: remark(842, '{{天气}}'),
    reminder4: remark(922, '{{祝福语}}'),
    logo: box(380, 1264, 64, 64, 20),
    signature: box(460, 1268, 300, 56, 34, { text: '{{署名}}' }),
  },
}
const finished = { ...poster, imageMode: 'complete', fields: {} }

const own = (id: number, name: string, contentType: string, payload: object): GreetingTemplate => ({
  id,
  name,
  contentType,
  source: 'custom',
  themeId: '',
  currentVersionId: 7000 + id,
  payload: { ...payload },
})

const evening = '晚安，{{城市}}。\n{{署名}}'

export const createGreetingTemplates = (): GreetingTemplate[] => [
  ...systemThemes.map((name, at): GreetingTemplate => ({
    ...own(1 + at, name, ofText, systemTexts(name)),
    source: 'system',
    themeId: `text-${String(at + 1).padStart(2, '0')}`,
  })),
  own(101, '展厅早安', ofText, {
    morning: { text: '☀️ {{问候}}！今天是{{日期}}，{{城市}}{{天气}}。\n{{时段提醒}}\n—— {{署名}}' },
    noon: { text: '{{问候}}！午休时来展厅喝杯茶吧。\n—— {{署名}}' },
    evening: { text: evening },
  }),
  own(103, 'Fabric of the day', ofText, always({ text: '{{问候}}! Today we cut linen.\n{{署名}}' })),
  own(105, 'Linen window', ofImage, always(poster)),
  own(106, 'Opening hours', ofImage, {
    ...always(finished),
    evening: { ...finished, backgroundUrl: 'SAMPLES/room.svg' },
  }),
]

/** A campaign's copy of a template. The template itself was deleted, but the campaign still uses the copy. */
export const keptGreeting = {
  templateId: 104,
  versionId: 7104,
  name: '晚安窗帘',
  themeId: '',
  contentType: ofText,
  payload: always({ text: evening }),
}

// ---- Past and next greetings ----

/** The times of day at which a campaign sends greetings. */
function timesOf({ dailyGreetingConfig }: Campaign): [slot: string, time: string][] {
  const config = dailyGreetingConfig as Record<string, string>
  return slots.flatMap((slot) => {
    const time = config[`${slot}Time`]
    return time ? [[slot, time]] : []
  })
}

export interface Execution {
  id: number
  slot: string
  scheduledAt: string
  status: string
  errorCode?: string
  records: number
}

const day = 86_400_000
const dayOf = (time: number) => new Date(time + 8 * 3_600_000).toISOString().slice(0, 10)

/** The results of the past greetings, repeated in this order, so that developers can see all of them in the app. */
const outcomes: [status: string, errorCode?: string][] = [
  ['sending'],
  ['partial'],
  ['completed'],
  ['completed'],
  ['failed', 'weather_unavailable'],
  ['skipped', 'daily_greeting_window_closed'],
  ['ready'],
  ['pending'],
  ['failed', 'content_unavailable'],
  ['excluded', 'no_audience'],
  ['failed', 'audience_unavailable'],
  ['failed', 'weather_provider_timeout'],
]

/** The campaign's past greetings, the newest first. Empty if the campaign has never run. */
function pastExecutions(campaign: Campaign): Execution[] {
  const times = timesOf(campaign).reverse()
  if (!campaign.count || !times.length) return []
  const plan = Array.from({ length: 26 }, (_, back) =>
    times.map(([slot, time]) => ({
      slot,
      at: Date.parse(`${dayOf(Date.now() - back * day)}T${time}:00+08:00`),
    })),
  )
  return plan
    .flat()
    .filter(({ at }) => at <= Date.now())
    .slice(0, 25)
    .map(({ slot, at }, index) => {
      const [status, errorCode] = outcomes[index % outcomes.length]!
      return {
        id: campaign.id * 1000 + 99 - index,
        slot,
        scheduledAt: new Date(at).toISOString(),
        status,
        ...(errorCode && { errorCode }),
        records: index === 1 ? 45 : errorCode ? 0 : 12 + (index % 5),
      }
    })
}

export function nextDueAt(campaign: Campaign): string | undefined {
  const due = [0, 1]
    .flatMap((ahead) =>
      timesOf(campaign).map(([, time]) => Date.parse(`${dayOf(Date.now() + ahead * day)}T${time}:00+08:00`)),
    )
    .find((at) => at > Date.now())
  return due && campaign.status === 'running' ? new Date(due).toISOString() : undefined
}

const endings: [status: string, reason?: object][] = [
  ['delivered'],
  ['success'],
  ['excluded', { excludedReason: 'unsubscribed' }],
  ['delivered'],
  ['failed', { errorMessage: 'channel_blocked' }],
  ['skipped', { excludedReason: 'manual_service_active' }],
  ['success'],
  ['excluded', { excludedReason: 'global_frequency_limited' }],
  ['failed', { errorMessage: 'socket hang up' }],
  ['failed'],
]
const onTheWay: typeof endings = [['waiting'], ['sending'], ['success']]

export function sendRecords({ id, scheduledAt, status, records }: Execution, people: readonly Person[]) {
  const chance = new Chance(id)
  const begun = Date.parse(scheduledAt)
  const fates = status === 'sending' ? onTheWay : status === 'completed' ? endings.slice(0, 2) : endings
  return Array.from({ length: records }, (_, index) => {
    const [fate, reason] = fates[index % fates.length]!
    const person = people[index % people.length]
    const updatedAt = new Date(begun + chance.whole(3, 90) * 1000).toISOString()
    return {
      id: id * 100 + index + 1,
      // Like the real server, leave out the customer's id or name in some records.
      ...(index % 11 !== 10 && { customerId: person?.customer.id }),
      ...(index % 11 < 9 && { customerName: person?.name }),
      status: fate,
      ...reason,
      createdAt: new Date(begun + 2000).toISOString(),
      updatedAt,
      ...(fate === 'delivered' && { deliveredAt: updatedAt }),
    }
  })
}

/** The greetings that developers have sent from `/sandbox/`, by campaign. */
const sentEarly = (_: World) => new Map<number, Execution[]>()

export const executionsOf = (world: World, campaign: Campaign): Execution[] => [
  ...(world.data(sentEarly).get(campaign.id) ?? []),
  ...pastExecutions(campaign),
]

/**
 * Adds buttons to the page `/sandbox/` that send a greeting at once, so that developers needn't wait until it is due.
 */
export function offerGreetings(world: World, campaign: Campaign): void {
  const early = world.data(sentEarly)
  const send = (slot: string) => () => {
    const sent = early.get(campaign.id) ?? []
    const id = campaign.id * 1000 + 100 + sent.length
    early.set(campaign.id, [
      { id, slot, scheduledAt: new Date().toISOString(), status: 'sending', records: 9 },
      ...sent,
    ])
  }
  world.errands.set(`greeting ${campaign.id}`, {
    title: `${campaign.name}: a greeting is due`,
    steps: Object.fromEntries(timesOf(campaign).map(([slot]) => [`Run now: ${slot}`, send(slot)])),
  })
}

// ---- Copies of templates in campaigns ----

type Kept = typeof keptGreeting

/** Copies the chosen templates into the campaign, which keeps them unchanged. Returns false if one doesn't exist. */
export function keepGreetings(world: World, campaign: Campaign): boolean {
  const { templates } = campaign.dailyGreetingConfig as { templates: { templateVersionId: string }[] }
  const before = (campaign.selectedTemplateSnapshots ?? []) as Kept[]
  const known = [
    ...before,
    ...world
      .data(createGreetingTemplates)
      .map(({ id: templateId, currentVersionId: versionId, ...template }) => ({
        templateId,
        versionId,
        name: template.name,
        themeId: template.themeId,
        contentType: template.contentType,
        payload: template.payload,
      })),
  ]
  const kept = templates.map(({ templateVersionId }) =>
    known.find(({ versionId }) => String(versionId) === templateVersionId),
  )
  campaign.selectedTemplateSnapshots = kept.filter(Boolean)
  return kept.every(Boolean)
}
