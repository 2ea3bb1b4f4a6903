import { beforeEach, describe, expect, it, vi } from 'vitest'
import { sessionStore } from '@/core/session'
import { type Answer, holdSession, serve } from '@/core/testing'
import { holdStorage, storage, stored } from '@/platform/testing'
import { createExpertBot, hasPendingExpertCreation } from './creation'
import { readIndustryTemplate } from './template'

vi.mock('@/platform/pages', () => ({ onTopPageChange: () => {} }))

beforeEach(() => {
  holdStorage()
  holdSession('token-1')
  sessionStore.locale = 'en'
})

const record = { key: 'home', version: '2', name: ' Home ', description: '', can_copy: true }
const template = readIndustryTemplate(record)
const create = (from = template) => createExpertBot(from, () => {})
const fail = (run: () => Promise<unknown>) =>
  run().then(
    () => 'done',
    (error: Error) => error.message,
  )

/** Starts a server that stores bots. It carries out all requests, but sends `answer` to request number `at`. */
async function openPlatform(fault?: { at: number; answer: Answer | 'cut' }) {
  const bots = new Map<string, { id: string; name: string; config: { system_prompt: string } }>()
  let count = 0
  const calls = await serve(({ method, url, body }, response) => {
    const sent = body.length ? (JSON.parse(body.toString()) as Record<string, unknown>) : {}
    const id = /agents\/([^/?]+)/.exec(url)?.[1] ?? String(sent.idempotency_key)
    const isNew = url.endsWith('/agents')
    if (isNew && !bots.has(id)) bots.set(id, { id, name: 'Home', config: { system_prompt: 'Be kind' } })
    const bot = bots.get(id)
    if (method === 'PUT' && bot) Object.assign(bot, sent)
    if (fault?.at === ++count) {
      if (fault.answer !== 'cut') return fault.answer
      response.destroy()
      return undefined
    }
    return { body: { success: true, data: isNew ? { agent_id: id } : bot } }
  })
  return { bots, calls }
}

const named = expect.stringMatching(/^Your nickname is 「Muyun」\.[^「]*Be kind$/) as string

describe('a bot from an expert', () => {
  it.each([1, 2, 3, 4])('is made once and named once, although answer %i is lost', async (at) => {
    const { bots, calls } = await openPlatform({ at, answer: 'cut' })
    expect(await create()).toBeUndefined()
    expect(hasPendingExpertCreation()).toBe(true)
    // This call passes another expert. Nevertheless, it completes the unconfirmed bot and creates no other.
    const id = await create(readIndustryTemplate({ ...record, key: 'retail' }))
    expect([...bots.values()]).toEqual([expect.objectContaining({ id, config: { system_prompt: named } })])
    expect(hasPendingExpertCreation()).toBe(false)
    expect(calls[0]?.url).toContain('/industry/templates/home/agents')
    expect(calls.filter(({ method }) => method === 'PUT')).toHaveLength(1)
  })

  it.each<[string, Answer, boolean]>([
    ['a refusal with status 200', { body: { success: false, error: 'Quota used up' } }, false],
    ['a plain no', { status: 403, body: { error: 'a' } }, false],
    ['a template that is gone', { status: 404, body: {} }, false],
    ['too many requests', { status: 429, body: {} }, true],
    ['a conflict, with the template as it was', { status: 409, body: {} }, true],
    ['a server in trouble', { status: 500, body: {} }, true],
    ['no id', { body: { success: true, data: {} } }, true],
  ])('is asked for again only when that may help: after %s', async (_, answer, isKept) => {
    await openPlatform({ at: 1, answer })
    const outcome = await fail(create)
    expect([outcome === 'done', hasPendingExpertCreation()]).toEqual([isKept, isKept])
  })

  it('can’t be completed once it was deleted', async () => {
    await openPlatform({ at: 2, answer: { status: 404, body: {} } })
    await expect(create()).rejects.toThrow()
    expect(hasPendingExpertCreation()).toBe(false)
  })

  it('waits for the user who has gone elsewhere', async () => {
    const { bots, calls } = await openPlatform()
    const leave = () => {
      throw new Error('gone')
    }
    expect(await createExpertBot(template, leave)).toBeUndefined()
    expect(calls).toHaveLength(1)
    await create()
    expect(bots.size).toBe(1)
  })
})

it('sends nothing that isn’t kept on the phone, nor what can’t be used', async () => {
  const { calls } = await openPlatform()
  storage.isFull = true
  expect(await fail(create)).toBe('mobile.expertRestoreFailed')
  storage.isFull = false
  const bad = [{ disabled: true }, { can_copy: false }, { version: '' }, { name: '🧵'.repeat(61) }]
  for (const change of bad) {
    const useBad = () => create(readIndustryTemplate({ ...record, ...change }))
    expect(await fail(useBad)).toBe('mobile.expertUnavailable')
  }
  expect(calls).toEqual([])
})

it('creates nothing while the last try can’t be read', async () => {
  const { calls } = await openPlatform({ at: 1, answer: 'cut' })
  await create()
  const [key, text] = [...stored].find(([name]) => name.startsWith('qorvik.')) ?? ['', '']
  expect(key).toBe(`qorvik.mobile.industry-create:${JSON.stringify([sessionStore.apiBase, '3', '7'])}`)
  for (const broken of ['{', text.replace('"home"', '""'), text.replace('"2"', '2')]) {
    stored.set(key, broken)
    expect(hasPendingExpertCreation).toThrow('mobile.expertRestoreFailed')
    expect(await fail(create)).toBe('mobile.expertRestoreFailed')
  }
  expect(calls).toHaveLength(1)
  // Older versions of the app converted the record to JSON twice.
  stored.set(key, JSON.stringify(text))
  expect(hasPendingExpertCreation()).toBe(true)
})
