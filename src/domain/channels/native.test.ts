import { expect, it, vi } from 'vitest'
import { parseNativeAccounts, parseNativeCallbackConfig, toNativeChannelRow } from './native'

vi.mock('@/platform/pages', () => ({ onTopPageChange: () => {} }))

const raw = {
  channelId: 7,
  revision: 0,
  name: 'Service',
  state: 'WECHAT_KF_NATIVE_CONNECTION_STATE_ACTIVE',
  description: null,
  maskedCorpId: null,
  secretConfigured: null,
  botName: null,
}

it('turns a connection into a channel of the list', () => {
  expect(toNativeChannelRow(raw)).toMatchObject({
    id: '7',
    type: 'wechat-kf-native',
    state: { key: 'active' },
    description: '',
    botName: '',
    account: '',
  })
})

it.each([
  ['no id', { ...raw, channelId: 0 }],
  ['an id that was rounded', { ...raw, channelId: 2 ** 60 }],
  ['no revision', { ...raw, revision: undefined }],
  ['half an account', { ...raw, account: { openKfid: ' ', name: '' } }],
  ['a list', [raw]],
])('refuses a connection with %s', (_, connection) => {
  expect(() => toNativeChannelRow(connection)).toThrow('mobile.emptyResponse')
})

it('refuses what WeChat would refuse, and accounts that can’t be told apart', () => {
  const config = { url: 'https://callback.example/7', token: 't', encodingAESKey: 'a'.repeat(43) }
  expect(parseNativeCallbackConfig(config)).toEqual(config)
  for (const wrong of [
    { url: 'http://callback.example' },
    { url: 'callback' },
    { token: ' ' },
    { encodingAESKey: 'a'.repeat(44) },
    { encodingAESKey: `${'a'.repeat(42)}-` },
  ])
    expect(() => parseNativeCallbackConfig({ ...config, ...wrong })).toThrow('mobile.emptyResponse')
  const account = { openKfid: 'wk1', name: 'One' }
  expect(parseNativeAccounts([account])).toMatchObject([{ available: false }])
  expect(() => parseNativeAccounts([account, account])).toThrow('mobile.emptyResponse')
})
