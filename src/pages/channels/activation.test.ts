import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { channelActivationApi } from '@/api/channelActivation'
import { RequestError } from '@/core/requestError'
import { fetchActivationQrCode, parseActivationQr } from './activation'

vi.mock('@/platform/pages', () => ({ onTopPageChange: () => {} }))

const ask = vi.spyOn(channelActivationApi, 'getActivateInfo')
beforeEach(() => {
  vi.useFakeTimers()
  ask.mockReset()
})
afterEach(() => void vi.useRealTimers())

it.each([
  [{ info: { url: ' https://codes.example/1.png ' } }, 'https://codes.example/1.png'],
  [{ qrCode: 'QUJD', type: 'image/JPEG' }, 'data:image/jpeg;base64,QUJD'],
  [{ qrCode: 'QUI=' }, 'data:image/png;base64,QUI='],
  [{ info: { qrCode: 'data:image/png;base64,QUJD' } }, 'data:image/png;base64,QUJD'],
  [{ info: {} }, ''],
])('%j shows %s', (answer, picture) => {
  expect(parseActivationQr(answer)).toBe(picture)
})

it.each([
  { url: 'http://codes.example/1.png' },
  { url: 'https://user:pass@codes.example/1.png' },
  { url: 'javascript:alert(1)' },
  { qrCode: 'QUJ' },
  { qrCode: 'QUJD', type: 'image/gif' },
  { qrCode: 'data:text/html;base64,QUJD' },
  'code',
])('%j is no picture', (answer) => {
  expect(() => parseActivationQr(answer)).toThrow('mobile.channelActivation.invalid')
})

const failure = (statusCode: number, message = '') =>
  new RequestError(message, { requestDispatched: true, statusCode })

it('waits for the session of a phone to start, but not for ever', async () => {
  const { signal } = new AbortController()
  ask.mockRejectedValueOnce(failure(503)).mockResolvedValueOnce({}).mockResolvedValueOnce({ qrCode: 'QUJD' })
  const code = fetchActivationQrCode('7', signal)
  await vi.advanceTimersByTimeAsync(4000)
  expect(await code).toBe('data:image/png;base64,QUJD')

  ask.mockRejectedValue(failure(500, '会话正在启动'))
  const late = expect(fetchActivationQrCode('7', signal)).rejects.toThrow('mobile.channelActivation.notReady')
  await vi.advanceTimersByTimeAsync(4000)
  await late
  expect(ask).toHaveBeenCalledTimes(6)
})

it('asks no more once it was refused or nobody waits', async () => {
  const controller = new AbortController()
  ask.mockRejectedValueOnce(failure(403, 'session is starting'))
  await expect(fetchActivationQrCode('7', controller.signal)).rejects.toMatchObject({ statusCode: 403 })

  ask.mockResolvedValue({})
  const given = expect(fetchActivationQrCode('7', controller.signal)).rejects.toMatchObject({
    name: 'AbortError',
  })
  controller.abort()
  await vi.advanceTimersByTimeAsync(4000)
  await given
  expect(ask).toHaveBeenCalledTimes(2)
})
