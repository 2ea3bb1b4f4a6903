import { afterAll, expect, test, vi } from 'vitest'
import { sessionStore } from '../../src/core/session'
import { readCampaign } from '../../src/domain/campaigns/record'
import { readGreetingTemplate } from '../../src/pages/campaign/greetings/greetingTemplate'
import { campaignToForm, isPhoneEditable } from '../../src/pages/campaign/model/form'
import { buildCampaignPayload } from '../../src/pages/campaign/model/payload'
import { shapeOf } from '../routes/marketing.ts'
import { findProblem } from '../shapes.ts'
import { createCampaigns } from './campaigns.ts'
import { withSamples } from './files.ts'
import { createGreetingTemplates, keptGreeting } from './greetings.ts'

const home = process.env.TZ
afterAll(() => {
  process.env.TZ = home
  vi.useRealTimers()
})
// The campaigns haven't begun yet: to change one that repeats, the user must choose a new start once it has begun.
vi.useFakeTimers({ now: new Date('2026-01-01') })

const kept = { ...keptGreeting, currentVersionId: keptGreeting.versionId }
const greetings = [...createGreetingTemplates(), kept].map(readGreetingTemplate)

const places = (['zh_cn', 'zh_tw', 'en'] as const).flatMap((locale) =>
  ['Asia/Shanghai', 'America/New_York', 'Pacific/Auckland'].map((zone) => [locale, zone] as const),
)

test.each(places)('in %s and %s, a campaign that is opened and saved stays the same', (locale, zone) => {
  process.env.TZ = zone
  sessionStore.locale = locale
  const campaigns = withSamples(createCampaigns(), 'https://app.example').map(readCampaign)
  const editable = campaigns.filter(isPhoneEditable)
  expect(campaigns.length - editable.length).toBe(3)
  for (const { raw, sender } of editable) {
    const body = buildCampaignPayload(campaignToForm(raw), sender, raw, greetings)
    expect(raw).toMatchObject(body)
    expect(findProblem(shapeOf(body), body)).toBeUndefined()
  }
})
