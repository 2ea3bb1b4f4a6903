import { afterAll, describe, expect, it, test, vi } from 'vitest'
import type { UnknownRecord } from '@/core/records'
import { sessionStore } from '@/core/session'
import { deviceTimeZone } from '@/domain/calendar/zones'
import { readCampaign } from '@/domain/campaigns/record'
import { allCountries, buildAudienceRule, isSupportedAudienceRule, readAudienceRule } from './audienceRule'
import { CampaignFieldError } from './checks'
import { type CampaignForm, campaignToForm, isPhoneEditable } from './form'
import { checkManualMomentPost, type ManualMedia, readMoments } from './moments'
import { buildCampaignPayload, contentOf } from './payload'

const home = process.env.TZ
afterAll(() => {
  process.env.TZ = home
  vi.useRealTimers()
})
// A campaign can only be scheduled for the future.
vi.useFakeTimers({ now: new Date('2026-05-04T12:00Z') })

const wechat = { id: '902', type: 'juhe_wechat', name: '凯思文窗饰' }
const whatsapp = { id: '901', type: 'whatsapp', name: '' }

const message = { type: 'text', content: 'Hello' }
const written = (change: Partial<CampaignForm> = {}): CampaignForm => ({
  ...campaignToForm(),
  name: 'Linen',
  accountId: '902',
  messages: [message],
  ...change,
})

function problemOf(change: Partial<CampaignForm>, sender = wechat): string {
  try {
    buildCampaignPayload(written(change), sender)
    return ''
  } catch (error) {
    if (error instanceof CampaignFieldError) return `${error.field}: ${error.key}`
    throw error
  }
}

const tomorrow = '2026-05-05'
const scheduled = { triggerType: 'scheduled', scheduledDate: tomorrow } as const

describe('tells what is wrong, in the order of the editor', () => {
  it.each<[string, Partial<CampaignForm>, string]>([
    ['nothing', {}, ''],
    ['a blank name before all else', { name: ' ', messages: [] }, 'name: mobile.required'],
    ['another account', { accountId: '901' }, 'accountId: mobile.camp.accountRequired'],
    ['nobody chosen', { audienceMode: 'selected' }, 'audience: mobile.camp.audienceRequired'],
    ['no message', { messages: [{ ...message, content: ' \n' }] }, 'messages: mobile.camp.messageRequired'],
    ['4,000 emoji', { messages: [{ ...message, content: '🪟'.repeat(4000) }] }, ''],
    [
      '4,001 letters',
      { messages: [{ ...message, content: 'x'.repeat(4001) }] },
      'messages: mobile.camp.messageTooLong',
    ],
    [
      'a picture that only another account takes',
      { messages: [{ type: 'image', content: '/linen.heic', name: 'linen.heic', size: 9 }] },
      'messages: mobile.camp.mediaInvalid',
    ],
    [
      'a picture whose name has no extension',
      { messages: [{ type: 'image', content: '/1000', name: '1000', size: 9, mimeType: 'image/png' }] },
      '',
    ],
    [
      'a minute that has passed',
      { triggerType: 'scheduled', scheduledDate: '2026-01-05' },
      'scheduledTime: mobile.camp.invalidTime',
    ],
    [
      'no weekday',
      { ...scheduled, isRecurring: true, periodType: 'week' },
      'periodWeekDays: mobile.required',
    ],
    [
      'an end before the start',
      { ...scheduled, isRecurring: true, endConditionType: 'by_date', endConditionDate: '2026-01-05' },
      'endConditionDate: mobile.camp.invalidDates',
    ],
    [
      'an end on the day of the start',
      { ...scheduled, isRecurring: true, endConditionType: 'by_date', endConditionDate: tomorrow },
      '',
    ],
    // With "Send now", the schedule is hidden. An error in the schedule must not prevent saving, as the user couldn't
    // correct it.
    ['a hidden schedule', { isRecurring: true, scheduledDate: '2026-01-05', periodType: 'week' }, ''],
    [
      'a pause of 30 to 20 seconds',
      { sendIntervalType: 'custom', sendIntervalMin: '30', sendIntervalMax: '20' },
      'sendInterval: mobile.camp.invalidInterval',
    ],
    [
      'a pause that gets accounts banned',
      { sendIntervalType: 'custom', sendIntervalMin: '5', sendIntervalMax: '30' },
      'sendInterval: mobile.camp.invalidInterval',
    ],
    ['a pause of 10 to 120 seconds', { sendIntervalType: 'custom', sendIntervalMax: '120' }, ''],
    [
      'a holiday greeting for group chats',
      { kind: 'holiday_greeting', audienceMode: 'selected', targetGroupIds: ['a'] },
      'audience: mobile.camp.audienceRequired',
    ],
    [
      'a template for WeChat',
      { messageMode: 'template', templateConfig: { templateCode: 'a', language: 'en', variables: {} } },
      'templateConfig: mobile.required',
    ],
    [
      'a tier without words',
      {
        kind: 'dormant_reactivation',
        dormantSchemeId: 41,
        dormantTierMessages: [{ tierId: 1, messages: [] }],
      },
      'automation: mobile.camp.pc.marketing.config.dormant.message.description',
    ],
    [
      'likes by an account that can’t',
      { kind: 'wechat_moments_engagement' },
      'automation: mobile.camp.pc.marketing.config.wechat_moments.channel_warning',
    ],
  ])('%s', (_, change, problem) => {
    expect(problemOf(change)).toBe(problem)
  })

  it('group chats need an account that is in some', () => {
    const toGroup: Partial<CampaignForm> = {
      accountId: '901',
      audienceMode: 'selected',
      targetGroupIds: ['a'],
    }
    expect(problemOf(toGroup, whatsapp)).toBe('audience: mobile.camp.audienceRequired')
    expect(problemOf({ ...toGroup, accountId: '902' })).toBe('')
  })
})

test('what servers add by themselves makes no other campaign of it', () => {
  const added: [UnknownRecord, UnknownRecord][] = [
    [{ triggerType: 'immediate' }, { scheduledTime: '2026-12-24T07:30:12Z', timezone: 'Asia/Shanghai' }],
    [{ sendIntervalType: 'system_default' }, { sendIntervalMin: 15, sendIntervalMax: 45 }],
    [{}, { filterRule: { conditions: [] }, messages: [{ ...message, id: 5, name: '' }] }],
    [
      { dormantReactivationEnabled: true, dormantTierMessages: [{ tierId: 1, messages: [message] }] },
      { dormantTierMessages: [{ tierId: 1, name: 'Quiet', messages: [{ ...message, id: 5 }] }] },
    ],
  ]
  for (const [fields, more] of added) {
    const sent = { name: 'Linen', messages: [message], ...fields }
    expect(contentOf({ ...sent, ...more })).toEqual(contentOf(sent))
    expect(contentOf({ ...sent, ...more, exaChatChannelId: 7 })).not.toEqual(contentOf(sent))
  }
})

describe('what is stored reads back as it was written', () => {
  it.each<[string, Partial<CampaignForm>]>([
    ['chosen customers', { audienceMode: 'selected', customerIds: ['7'] }],
    ['chosen group chats', { audienceMode: 'selected', targetGroupIds: ['a'] }],
    ['a day and hour', { ...scheduled, scheduledClock: '10:30', isRecurring: false }],
    [
      'a rhythm',
      {
        ...scheduled,
        isRecurring: true,
        periodType: 'week',
        periodWeekDays: [1, 3],
        endConditionType: 'by_date',
        endConditionDate: tomorrow,
      },
    ],
    ['a pause', { sendIntervalType: 'custom', sendIntervalMin: '20', sendIntervalMax: '60' }],
  ])('%s', (_, change) => {
    const { name, accountId } = written()
    const stored = buildCampaignPayload(written(change), wechat)
    expect(campaignToForm(stored)).toMatchObject({ name, accountId, ...change })
  })
})

test('a plan keeps its own time zone, wherever its hour is changed', () => {
  process.env.TZ = 'America/New_York'
  const record = {
    id: 7,
    triggerType: 'periodic',
    periodType: 'week',
    periodWeekDays: [1, 3],
    // Monday at nine in Shanghai.
    scheduledTime: '2030-03-04T01:00:00.000Z',
    timezone: 'Asia/Shanghai',
    endConditionDate: '2030-05-01T00:00:00+08:00',
  }
  const form = campaignToForm(record)
  expect(form).toMatchObject({
    scheduledDate: '2030-03-04',
    scheduledClock: '09:00',
    endConditionDate: '2030-05-01',
  })
  expect(
    buildCampaignPayload(
      written({ ...form, name: 'a', accountId: '902', messages: [message], scheduledClock: '10:30' }),
      wechat,
      record,
    ),
  ).toMatchObject({
    scheduledTime: '2030-03-04T02:30:00.000Z',
    timezone: 'Asia/Shanghai',
    periodWeekDays: '1,3',
    endConditionDate: '2030-04-30T16:00:00.000Z',
  })
  // Only the server knows in which time zone it has written this time.
  const unclear = { ...record, scheduledTime: '2030-03-04 09:00:00', messages: [message] }
  const renamed = { ...campaignToForm(unclear), name: 'a', accountId: '902' }
  expect(buildCampaignPayload(renamed, wechat, unclear).scheduledTime).toBe(unclear.scheduledTime)
})

test('what hangs together with something that was changed isn’t kept alone', () => {
  const everyOtherMonday = {
    id: 7,
    triggerType: 'periodic',
    periodType: 'week',
    periodInterval: 2,
    periodWeekDays: '1',
    scheduledTime: '2030-03-04T01:00:00.000Z',
    timezone: null,
    messages: [message],
  }
  const save = (change: Partial<CampaignForm> = {}) => {
    const form = { ...campaignToForm(everyOtherMonday), name: 'a', accountId: '902', ...change }
    return buildCampaignPayload(form, wechat, everyOtherMonday)
  }
  expect(save()).toMatchObject({ periodType: 'week', periodInterval: 2, timezone: null })
  expect(save({ periodType: 'day' })).toMatchObject({ periodType: 'day', periodInterval: 1, timezone: null })
  // The record has no time zone, so the editor showed its time in the phone's time zone. The new time has to be stored
  // together with the phone's time zone.
  expect(save({ scheduledClock: '10:30' })).toMatchObject({ periodInterval: 2, timezone: deviceTimeZone() })
})

test('the filter names the type of the account, also if the record has no filter or the account is gone', () => {
  const channelInfo = { channelTypeList: ['juhe_wechat'], channelIdList: ['902'] }
  const region = { filterKey: 'customer_region', operator: 'eq', value: 'SG' }
  const save = (filterRule: object | null, type = wechat.type) => {
    const record = { id: 7, messages: [message], targetCustomerIds: [5], filterRule }
    const form = { ...campaignToForm(record), name: 'a', accountId: '902' }
    return buildCampaignPayload(form, { ...wechat, type }, record).filterRule
  }
  expect(save({ channelInfo, conditions: [region] }, '')).toEqual({ channelInfo, conditions: [region] })
  for (const none of [null, { conditions: null }]) expect(save(none)).toEqual({ channelInfo, conditions: [] })
})

test('messages go back with the server’s ids, but not with those of the web console', () => {
  const messages = [
    { ...message, id: 5, name: 'own' },
    { ...message, id: 'cms_6', name: 'console' },
  ]
  const record = { id: 7, exaChatChannelId: 901, messages }
  const form = { ...campaignToForm(record), name: 'Linen' }
  expect(buildCampaignPayload(form, whatsapp, record).messages).toEqual([messages[0], message])
})

test('a template that is stored beside the messages is sent as one', () => {
  const business = { id: '901', type: 'ali_whatsapp', name: '' }
  const templateConfig = { templateCode: 'pickup', language: 'en', variables: {} }
  const record = {
    id: 7,
    name: 'a',
    exaChatChannelId: 901,
    messageMode: 'template',
    messages: [],
    templateConfig,
  }
  const { messages } = buildCampaignPayload(campaignToForm(record), business, record)
  expect(messages).toEqual([{ type: 'template', content: JSON.stringify(templateConfig) }])
})

test('the line that names the reader comes and goes with its switch, in the language of the campaign', () => {
  sessionStore.locale = 'en'
  const chinese = '尊敬的 {{customer_name}} ，您好 ：\n'
  const record: UnknownRecord = {
    id: 7,
    quoteCustomerName: true,
    messages: [{ id: 1, type: 'text', content: `${chinese}新品到店` }],
  }
  const contents = (change: Partial<CampaignForm>, stored = record) => {
    const form = written({ ...campaignToForm(stored), name: 'a', accountId: '902', ...change })
    const { messages } = buildCampaignPayload(form, wechat, stored) as { messages: { content: string }[] }
    return messages.map(({ content }) => content)
  }
  const { messages } = campaignToForm(record)
  expect(messages[0]?.content).toBe('新品到店')
  expect(contents({ quoteCustomerName: false })).toEqual(['新品到店'])
  expect(contents({ messages: [...messages, message] })).toEqual([`${chinese}新品到店`, `${chinese}Hello`])
  expect(contents({ messages: [message, { ...message, content: 'Dear {{customer_name}}!' }] }, {})).toEqual([
    'Hello',
    'Dear {{customer_name}}!',
  ])
  expect(contents({ quoteCustomerName: true, messages: [message] }, {})).toEqual([
    'Dear {{customer_name}}, Hello:\nHello',
  ])
})

test('what a former plan or a template left behind doesn’t come back', () => {
  const endless = {
    triggerType: 'periodic',
    endConditionType: 'never',
    endConditionDate: '2030-04-30T16:00:00Z',
  }
  expect(campaignToForm(endless).endConditionType).toBe('never')
  const template = { messages: [{ type: 'template', content: '{"templateCode":"a"}' }] }
  expect(campaignToForm(template)).toMatchObject({
    messageMode: 'template',
    messages: [{ type: 'text', content: '' }],
  })
})

test('a campaign that becomes an ordinary one stops being a holiday greeting', () => {
  const record = { id: 7, holidayGreeting: { enabled: true } }
  const body = buildCampaignPayload(written(), wechat, record)
  expect(body).toMatchObject({ operationType: 'direct_message', holidayGreeting: { enabled: false } })
  expect(buildCampaignPayload(written(), wechat)).not.toHaveProperty('holidayGreeting')
})

test('messages that take the place of a daily greeting aren’t sent every day, and not from a past hour on', () => {
  const timezone = 'Asia/Shanghai'
  const record = { id: 7, operationType: 'daily_greeting', triggerType: 'periodic', timezone }
  expect(campaignToForm(record)).toMatchObject({ triggerType: 'immediate', isRecurring: false })
  const plan = { triggerType: 'scheduled', isRecurring: true, timezone, scheduledDate: '2026-05-04' } as const
  expect(() => buildCampaignPayload(written(plan), wechat, record)).toThrow('mobile.camp.invalidTime')
})

test('a weekly campaign that is corrected weeks later isn’t sent back as overdue', () => {
  const record = {
    id: 7,
    triggerType: 'periodic',
    periodType: 'week',
    periodWeekDays: '1',
    scheduledTime: '2026-03-02T01:00:00Z',
    timezone: 'Asia/Shanghai',
  }
  const corrected = written({ ...campaignToForm(record), name: 'a', accountId: '902', messages: [message] })
  expect(() => buildCampaignPayload(corrected, wechat, record)).toThrow('mobile.camp.invalidTime')
  const next = { ...corrected, scheduledDate: '2040-03-05' }
  expect(buildCampaignPayload(next, wechat, record).scheduledTime).toBe('2040-03-05T01:00:00.000Z')
})

test('a greeting that writes itself doesn’t send messages that were left in its record', () => {
  const record = { id: 7, holidayGreeting: { enabled: true }, messages: [message] }
  const form = { ...campaignToForm(record), name: 'a', accountId: '902' }
  expect(buildCampaignPayload(form, wechat, record).messages).toEqual([])
})

test('only what the form can hold is edited here', () => {
  const rule = (...conditions: UnknownRecord[]) => ({ filterRule: { conditions } })
  const label = { filterKey: 'customer_labels', operator: 'in', arrayValue: [1] }
  const template = (content: string) => ({ messages: [{ type: 'template', content }] })
  const records: [boolean, UnknownRecord][] = [
    [true, {}],
    [true, rule(label)],
    // The app can show only one condition of each kind. The second condition would get lost, and the campaign would
    // reach too many customers.
    [false, rule(label, label)],
    [false, rule({ filterKey: 'customer_birthday', operator: 'eq', value: '05-20' })],
    [false, { kind: 'proactive_follow_up' }],
    [false, { operationType: 'sms' }],
    [false, { triggerType: 'birthday' }],
    [false, template('no JSON')],
    [true, template('{"templateCode":"a","language":"en","variables":{}}')],
  ]
  expect(records.map(([, record]) => isPhoneEditable(readCampaign(record)))).toEqual(
    records.map(([editable]) => editable),
  )
})

test('settings that were never set, or only in part, are no obstacle', () => {
  const unset = {
    holidayGreeting: { enabled: false, holidayCodes: null, holidayCode: '', voiceSpeed: 0 },
    wechatMoments: { manualMedia: null, mediaUrls: null, scanIntervalMinutes: 0, autoLike: false },
    removedCustomerIds: ['5', 5, -1, 'x'],
    endConditionDate: '0001-01-01T00:00:00Z',
  }
  expect(isPhoneEditable(readCampaign(unset))).toBe(true)
  expect(campaignToForm(unset)).toMatchObject({
    holidayGreeting: { holidayCodes: ['spring_festival'], voiceSpeed: 1 },
    wechatMoments: { manualMedia: [], mediaUrls: [], scanIntervalMinutes: 30, autoLike: false },
    removedCustomerIds: [5],
    endConditionType: 'never',
  })
  const morningOf = (config?: object) => campaignToForm({ dailyGreetingConfig: config }).morningTime
  expect([morningOf(), morningOf({ eveningTime: '20:00' })]).toEqual(['08:00', ''])
  const codesOf = (greeting: UnknownRecord) => campaignToForm({ holidayGreeting: greeting }).holidayGreeting
  expect(codesOf({ holidayCode: 'christmas', holidayCodes: [] }).holidayCodes).toEqual(['christmas'])
  expect(codesOf({ holidayCodes: [' Qingming', 'qingming'] }).holidayCodes).toEqual(['qingming'])
  expect(codesOf({ holidayCodes: 'qingming' }).holidayCodes).toEqual(['spring_festival'])
})

test('what was filled in to publish doesn’t keep an account from liking and commenting', () => {
  const ipad = { id: '902', type: 'ipad_wechat', name: '' }
  const moments = { ...readMoments({}), skillId: 1, skillVersionId: 2, mediaUrls: ['http://a.example/b.jpg'] }
  const problem = (kind: string, change: object) =>
    problemOf({ kind, wechatMoments: { ...moments, contentBrief: 'Linen', ...change } }, ipad)
      .split('.')
      .at(-1)
  expect(problem('wechat_moments_engagement', {})).toBe('')
  expect(problem('wechat_moments_publish', {})).toBe('media_url_placeholder')
  expect(problem('wechat_moments_engagement', { scanIntervalMinutes: 45 })).toBe('config_required')
  expect(problem('wechat_moments_engagement', { autoLike: false, autoComment: false })).toBe(
    'config_required',
  )
})

describe('the audience rule', () => {
  const everybody = readAudienceRule(undefined)
  const build = (change: object) => buildAudienceRule({ ...everybody, ...change }, '902', 'juhe_wechat')

  it('says what the criteria say, and reads as them', () => {
    expect(everybody).toMatchObject({ region: allCountries, minScore: '0', maxScore: '100' })
    expect(build({})).toEqual({
      channelInfo: { channelTypeList: ['juhe_wechat'], channelIdList: ['902'] },
      conditions: [],
    })
    const criteria = {
      region: 'SG',
      minScore: '40',
      maxScore: '99',
      lastActive: '2026-05-01',
      selectedTags: ['7'],
    }
    const rule = build(criteria)
    expect(rule.conditions).toContainEqual({
      filterKey: 'last_active_time',
      operator: 'gte',
      value: '2026-04-30T16:00:00.000Z',
    })
    expect(readAudienceRule(rule)).toEqual(criteria)
    expect(isSupportedAudienceRule(rule)).toBe(true)
  })

  it('takes an empty score for no limit, and refuses what can’t be', () => {
    expect(build({ minScore: '', maxScore: '' }).conditions).toEqual([])
    for (const change of [{ minScore: '60', maxScore: '40' }, { maxScore: '101' }, { minScore: 'x' }])
      expect(() => build(change)).toThrow('mobile.required')
  })
})

test('a post to Moments has what its account can show', () => {
  const image: ManualMedia = { mediaType: 'image', url: 'https://files.example/a.jpg' }
  const video: ManualMedia = {
    ...image,
    mediaType: 'video',
    thumbUrl: image.url,
    width: 1,
    height: 1,
    duration: 1,
  }
  const finderMaterial = { sourceChannelId: 902, sourceMomentId: 'm', previewTitle: '' }
  const posts: [string, string, object][] = [
    ['', 'ipad_wechat', { manualMedia: [image] }],
    ['channel', 'whatsapp', { manualMedia: [image] }],
    ['content_required', 'wechatapi', { manualContent: ' ' }],
    ['image_limit', 'wechatapi', { manualMedia: Array(10).fill(image) }],
    ['text_limit', 'wechatapi', { manualContent: 'x'.repeat(4001), manualMedia: Array(10).fill(image) }],
    ['video_channel', 'ipad_wechat', { manualMedia: [video] }],
    ['mixed_media', 'juhe_wechat', { manualMedia: [image, video] }],
    ['invalid_media', 'juhe_wechat', { manualMedia: [{ ...video, duration: 0 }] }],
    ['invalid_media', 'juhe_wechat', { manualMedia: [{ ...image, url: 'http://files.example/a.jpg' }] }],
    ['international_only', 'wechatapi', { finderMaterial, manualContent: 'a' }],
    ['finder_required', 'juhe_wechat', { finderMaterial }],
    ['mixed_media', 'juhe_wechat', { finderMaterial, manualContent: 'a', manualMedia: [image] }],
  ]
  const found = posts.map(([, channel, post]) =>
    checkManualMomentPost({ ...readMoments({}), ...post }, channel),
  )
  expect(found).toEqual(posts.map(([problem]) => problem))
})
