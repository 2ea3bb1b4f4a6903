import { beforeEach, describe, expect, test, vi } from 'vitest'
import { botApi } from '@/api/bots'
import { sessionStore } from '@/core/session'
import { type Answer, holdSession, serve } from '@/core/testing'
import { translateErrorKey } from '@/i18n/errors'
import { translate } from '@/i18n/translate'
import { agentApi } from './agents'
import { agentChatApi } from './chats'
import { documentApi } from './documents'
import { industryApi } from './industry'
import { wikiApi } from './wiki'

vi.mock('@/platform/pages', () => ({ relaunch: vi.fn(async () => {}), onTopPageChange: () => {} }))

beforeEach(() => holdSession('token-1'))

const failureOf = (request: Promise<unknown>) =>
  request.then(
    () => expect.unreachable('the request should have failed'),
    (error: unknown) => error as Error & Record<string, unknown>,
  )

test('paths and queries arrive as the platform reads them, and never name another record', async () => {
  const calls = await serve({ body: { success: true, data: {} } })
  await wikiApi.getWikiPage('a/b', 'entity/亚麻 1')
  await documentApi.listKnowledgeFiles('kb', { page: 1, page_size: 20, keyword: 'a b', tag_ids: '' })
  const root = '/api/bot/durivev/proxy/api/v1'
  expect(calls.map(({ url }) => url)).toEqual([
    `${root}/knowledgebase/a%2Fb/wiki/pages/entity/${encodeURIComponent('亚麻 1')}`,
    `${root}/knowledge-bases/kb/knowledge?page=1&page_size=20&keyword=a+b`,
  ])
  for (const id of ['', '.', '..']) await failureOf(agentApi.getAgent(id))
  await failureOf(wikiApi.getWikiPage('kb', 'entity/../../tags'))
  expect(calls).toHaveLength(2)
})

test.each<[string, Answer | 'cut', string, boolean]>([
  [
    'a refusal with status 200',
    { body: { success: false, error: 'not found' } },
    translateErrorKey('errors.request.not_found'),
    false,
  ],
  [
    'a refusal with its reason',
    { status: 409, body: { error: { message: 'Quota used up' } } },
    'Quota used up',
    false,
  ],
  [
    'a success without the bot',
    { body: { success: true, data: null } },
    translate('mobile.emptyResponse'),
    true,
  ],
  ['a broken server', { status: 502, body: '<html></html>' }, translate('mobile.requestFailed'), true],
  ['a cut line', 'cut', translateErrorKey('errors.request.network'), true],
])('%s tells why, and whether the bot may have been made', async (_, answer, message, isUnconfirmed) => {
  await serve((_call, response) => {
    if (answer !== 'cut') return answer
    response.destroy()
    return undefined
  })
  const body = { name: 'Linnea', description: '', config: {} }
  expect(await failureOf(agentApi.createAgent(body))).toMatchObject({ message, isUnconfirmed })
})

test.each<[string, object, number, number]>([
  ['a total beside the rows', { success: true, data: [{}, {}], total: 250 }, 2, 250],
  ['a total one level deeper', { success: true, data: { data: [{}], total: 9 } }, 1, 9],
  ['no total', { data: [{}, {}, {}] }, 3, 3],
  ['nothing', { success: true, data: null, total: 0 }, 0, 0],
])('a list is read with %s', async (_, body, rows, total) => {
  await serve({ body })
  const page = await documentApi.listKnowledgeChunks('doc', { page: 1, page_size: 100 })
  expect([page.list.length, page.total]).toEqual([rows, total])
})

test('a refused upload tells why', async () => {
  await serve({ body: { success: false, error: { message: 'Quota used up' } } })
  const upload = documentApi.uploadKnowledgeFile('base', new File(['a'], 'a.txt'), '')
  expect(await failureOf(upload)).toMatchObject({ message: 'Quota used up', isUnconfirmed: false })
})

test('bots are found also in a field of the answer', async () => {
  await serve({ body: { success: true, data: { agents: [{ id: 'a' }], total: 1 } } })
  expect(await agentApi.listAgents()).toEqual([{ id: 'a' }])
})

describe('a trial answer', () => {
  const answer = (content: string) => `event: answer\ndata: ${JSON.stringify({ content })}\n\n`
  const done = 'event: done\ndata: {"request_id":" r1 "}\n\n'
  const ask = async (body: string, type = 'text/event-stream; charset=utf-8') => {
    const calls = await serve({ headers: { 'content-type': type }, body })
    const said: string[] = []
    const question = { name: 'Linnea', question: 'Hello?', template_version: '1' }
    const ended = industryApi.previewIndustryTemplate('home', question, {
      evaluation: true,
      signal: new AbortController().signal,
      onAnswer: (text) => said.push(text),
    })
    return { calls, said, ended }
  }

  test('arrives piece by piece', async () => {
    const { calls, said, ended } = await ask(answer('Hel') + answer('lo') + done)
    expect(await ended).toBe(' r1 ')
    expect(said.join('|')).toBe('Hel|lo')
    expect(calls[0]?.url).toContain('/api/v1/industry/evaluation/templates/home/preview')
    expect(calls[0]?.headers['x-request-id']).toMatch(/^[\da-f-]{36}$/)
  })

  test.each([
    ['that only stops', answer('Hello'), 'errors.operations.preview_incomplete'],
    [
      'with an error in it',
      answer('Hello') + 'event: error\ndata: {}\n\n',
      'errors.operations.preview_incomplete',
    ],
    ['that goes on after its end', done + answer('Hello'), 'errors.request.invalid_response'],
    ['that is no JSON', 'data: hello\n\n', 'errors.request.invalid_response'],
  ])('%s counts as failed', async (_, body, key) => {
    expect((await failureOf((await ask(body)).ended)).message).toBe(translateErrorKey(key))
  })

  test('must be a stream', async () => {
    const { ended } = await ask(done, 'application/json')
    expect((await failureOf(ended)).message).toBe(translateErrorKey('errors.request.invalid_response'))
  })

  test('is refused with the reason', async () => {
    await serve({ status: 402, body: { error: { message: 'No points left' } } })
    const question = {
      query: 'Hi',
      agent_enabled: true,
      agent_id: 'a',
      summary_model_id: '',
      enable_memory: false,
    } as const
    const options = { signal: new AbortController().signal, onEvent: () => {} }
    const refused = agentChatApi.streamDebugAgentChat('s', question, options)
    expect((await failureOf(refused)).message).toBe('No points left')
    expect(sessionStore.token).toBe('token-1')
  })
})

describe('the list of all bots', () => {
  const rows = (count: number) => Array.from({ length: count }, (_, id) => ({ id }))
  const pagesOf = (pages: object[]) =>
    serve(({ url }) => ({
      body: { code: 200, data: pages[Number(new URL(url, 'http://a').searchParams.get('page')) - 1] },
    }))

  test.each<[string, object[], number, number]>([
    [
      'several pages',
      [
        { list: rows(100), total: 150 },
        { list: rows(50), total: 150 },
      ],
      150,
      2,
    ],
    ['a full page without a total', [{ list: rows(100) }, { list: [] }], 100, 2],
    ['no bots', [{ list: null, total: 0 }], 0, 1],
  ])('%s', async (_, pages, count, requests) => {
    const calls = await pagesOf(pages)
    expect(await botApi.getAllDurivevAgentList()).toHaveLength(count)
    expect(calls).toHaveLength(requests)
  })

  test('is read without the envelope’s code, too', async () => {
    await serve({ body: { data: { list: rows(2), total: 2 } } })
    expect(await botApi.getAllDurivevAgentList()).toHaveLength(2)
  })

  test('is none when rows are missing', async () => {
    await pagesOf([
      { list: rows(100), total: 120 },
      { list: [], total: 120 },
    ])
    expect((await failureOf(botApi.getAllDurivevAgentList())).message).toBe('mobile.emptyResponse')
  })
})
