import { expect, test } from 'vitest'
import type { AssistantMessage, AssistantStreamEvent, PendingApproval } from './records'
import { applyAssistantEvent } from './replyEvents'

type Event = [type: string, data?: AssistantStreamEvent['data'], id?: string]

function receive(...events: Event[]) {
  const reply: AssistantMessage = {
    messageId: 'reply-1',
    role: 'assistant',
    content: '',
    status: 'streaming',
  }
  const run = { reply, abort: new AbortController(), requestId: '', messageId: '', events: new Set<string>() }
  const conversation: { pendingApproval: PendingApproval | undefined } = { pendingApproval: undefined }
  for (const [type, data = {}, id = ''] of events) applyAssistantEvent(run, { id, type, data }, conversation)
  return { reply, run, ...conversation }
}

const delta = (text: string, id?: string): Event => ['message.delta', { text }, id]

test.each<[string, Event[], Partial<AssistantMessage>]>([
  [
    'grows by its deltas',
    [delta('a'), ['delta', { text: '', content: 'b' }], ['delta']],
    { content: 'ab', status: 'streaming' },
  ],
  ['takes an event once', [delta('a', '1'), delta('a', '1'), delta('b'), delta('b')], { content: 'abb' }],
  [
    'begins anew after a tool',
    [delta('One moment'), ['tool.call'], delta('Done')],
    { content: 'Done', progress: 'assistantUsingTools' },
  ],
  [
    'is replaced by its final text, also by an empty one',
    [delta('a'), ['completed', { text: '' }]],
    { content: '', status: 'completed' },
  ],
  [
    'stays as it is without a final text',
    [delta('a'), ['message.completed']],
    { content: 'a', status: 'completed' },
  ],
  [
    'ends once',
    [delta('a'), ['done'], delta('b'), ['error', { code: 'conflict' }]],
    { content: 'a', status: 'completed' },
  ],
  [
    'tells why it failed',
    [delta('a'), ['error', { data: { code: 'rate_limited' } }]],
    { content: 'a', status: 'error', failure: 'assistantRateLimited' },
  ],
  [
    'may be interrupted by the server',
    [['interrupted']],
    { status: 'interrupted', failure: 'assistantInterrupted' },
  ],
])('a reply %s', (_, events, expected) => {
  expect(receive(...events).reply).toMatchObject(expected)
})

test('every event may tell the ids that stop the reply', () => {
  const { run } = receive(['stream.started', { request_id: 'r', messageId: 5 }], ['other', { requestId: '' }])
  expect(run).toMatchObject({ requestId: 'r', messageId: '5' })
})

test('an approval waits until it is resolved, whoever resolves it', () => {
  const first: Event = ['tool.approval_required', { pendingId: 'a', summary: 'Tag Hana', arguments: ['VIP'] }]
  const second: Event = [
    'tool_approval_required',
    { pending_id: 'b', description: 'Tag Priya', arguments: 'VIP' },
  ]
  expect(receive(first, ['tool.approval_required', {}]).pendingApproval).toEqual({
    pendingId: 'a',
    summary: 'Tag Hana',
    target: '',
    arguments: ['VIP'],
  })
  const resolved: Event = ['tool.approval_resolved', { pending_id: 'a' }]
  expect(receive(first, second, resolved).pendingApproval).toMatchObject({
    pendingId: 'b',
    summary: 'Tag Priya',
    arguments: undefined,
  })
  expect(receive(first, resolved).pendingApproval).toBeUndefined()
})
