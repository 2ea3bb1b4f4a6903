import { expect, test } from 'vitest'
import { readServers, type Servers, WrongServer } from './servers'

const current: Servers = {
  apiBase: 'https://api.old.example',
  wsBase: 'wss://api.old.example/ws/message/connect',
  knowledgeBase: 'https://api.old.example/know',
}
const moved = { apiBase: 'https://new.example' }

test.each<[string, Partial<Servers>, Partial<Servers>]>([
  ['nothing changed', {}, current],
  [
    'the others follow the API server',
    { apiBase: ' https://new.example// ' },
    { apiBase: 'https://new.example', wsBase: '', knowledgeBase: 'https://new.example/know' },
  ],
  ['to the origin that serves the app', { apiBase: '' }, { apiBase: '', wsBase: '', knowledgeBase: '/know' }],
  [
    'unless they changed as well',
    { ...moved, wsBase: ' WSS://live.example:65535/ws ', knowledgeBase: 'https://know.example/v1/' },
    { wsBase: 'WSS://live.example:65535/ws', knowledgeBase: 'https://know.example/v1' },
  ],
  [
    'a path belongs to the API server',
    { knowledgeBase: '/k' },
    { knowledgeBase: 'https://api.old.example/k' },
  ],
  ['nobody checks whether a port exists', { apiBase: 'https://new.example:99999' }, {}],
])('%s', (_, entries, expected) => {
  expect(readServers({ ...current, ...entries }, current)).toMatchObject(expected)
})

test('an installation on this machine keeps its address, which nobody could enter', () => {
  const local = { apiBase: 'http://localhost:4780', wsBase: '', knowledgeBase: 'http://localhost:4780/know' }
  expect(readServers(local, local)).toEqual(local)
  expect(() => readServers({ ...local, apiBase: 'http://localhost:4781' }, local)).toThrow(WrongServer)
})

test.each<[keyof Servers, string[]]>([
  [
    'apiBase',
    [
      'new.example',
      'http://new.example',
      'https://new.example/api',
      'https://[::1]',
      'https://me@new.example',
    ],
  ],
  ['wsBase', ['ws://new.example', 'https://new.example', 'wss://new.example/?a', 'wss://new.example/a b']],
  ['knowledgeBase', ['know', 'http://new.example/know', '//new.example', 'https://new.example/know#a']],
])('refuses a wrong %s', (field, wrong) => {
  for (const address of wrong) {
    const read = () => readServers({ ...current, [field]: address }, current)
    expect(read, address).toThrow(expect.objectContaining({ field }) as Error)
  }
})
