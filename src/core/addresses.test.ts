import { expect, test } from 'vitest'
import { normalizeHttpBase, resolveSocketUrl } from './addresses'

test.each([
  ['', ''],
  ['/', ''],
  [' /platform/ ', '/platform'],
  ['HTTPS://api.example.com:8443/v1//', 'HTTPS://api.example.com:8443/v1'],
  ['https://[2001:db8::1]:8443/api/', 'https://[2001:db8::1]:8443/api'],
  ['http://localhost:9000', 'http://localhost:9000'],
])('the server address %j is kept as %j', (address, kept) => {
  expect(normalizeHttpBase(address, true)).toBe(kept)
})

test.each([
  'api.example.com',
  'http://api.example.com',
  'http://localhost.example.com',
  'https://user@example.com',
  'https://example.com/?key=1',
  '//example.com',
  // Browsers read these two as addresses of another host.
  String.raw`/\example.com`,
  '/\t/example.com',
])('the server address %j is refused', (address) => {
  expect(() => normalizeHttpBase(address, true)).toThrow('mobile.serverRequired')
})

test('a relative address needs leave', () => {
  expect(() => normalizeHttpBase('/platform', false)).toThrow('mobile.serverRequired')
})

const page = 'https://app.example.com'

test.each([
  ['', 'https://api.example.com/', page, 'wss://api.example.com/ws/message/connect'],
  ['', '/platform', page, 'wss://app.example.com/platform/ws/message/connect'],
  ['', '', 'http://localhost:5173', 'ws://localhost:5173/ws/message/connect'],
  ['', '', '', ''],
  ['wss://live.example.com/socket', '', '', 'wss://live.example.com/socket'],
  ['ws://127.0.0.1:9000/', '', page, 'ws://127.0.0.1:9000/'],
  ['ws://127.0.0.1:9000/', '', '', ''],
  ['ws://live.example.com', '', page, ''],
  ['', String.raw`/\example.com`, page, ''],
])('the socket %j beside the server %j on the page %j opens %j', (wsBase, apiBase, origin, address) => {
  expect(resolveSocketUrl(wsBase, apiBase, origin)).toBe(address)
})
