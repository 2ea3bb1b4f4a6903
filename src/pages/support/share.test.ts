import { afterEach, describe, expect, test, vi } from 'vitest'
import { buildHelpShareUrl, checkShareUrl, shareHelpLink } from './share'

const failed = 'mobile.helpShareFailed'
const url = 'https://app.example.com/work/#/pages/support/index?mode=help&id=first-day'

test.each([
  'http://a.com',
  'https://me@a.com',
  'https://a.com/?q=1',
  'https://a.com/#x',
  'https://a.com/ b',
  'https://a.com\\@b.com',
  'https://intranet',
  'https://localhost.',
  'https://printer.local',
  'https://10.1.1.1',
  'https://0x7f.1',
  'https://172.16.0.1',
  'https://172.31.0.1',
  'https://192.168.1.2',
  'https://100.64.0.1',
  'https://169.254.1.1',
  'https://224.0.0.1',
  'https://[::1]',
  'https://[::ffff:8.8.8.8]',
  'https://[fd00::1]',
  'https://[fe80::1]',
  '',
  'a.com',
])('%s is no address to pass on', (address) => {
  expect(() => checkShareUrl(address)).toThrow(failed)
})

test.each([
  'https://a.com/path/',
  'https://172.15.0.1/',
  'https://172.32.0.1/',
  'https://100.63.0.1/',
  'https://100.128.0.1/',
  'https://[2001:db8::1]/',
])('%s is one', (address) => {
  expect(checkShareUrl(address).href).toBe(address)
})

test('a link keeps the path of the app, and names an article in the form that everybody may read', () => {
  const base = 'https://app.example.com/work/'
  expect(buildHelpShareUrl('first-day', base)).toBe(url)
  expect(buildHelpShareUrl('', base)).toBe(`${base}#/pages/support/index?mode=help`)
  expect(buildHelpShareUrl('a'.repeat(64), base)).toContain('&id=aaa')
  for (const id of ['a'.repeat(65), '-a', 'a_b', 'a.b']) {
    expect(() => buildHelpShareUrl(id, base)).toThrow(failed)
  }
})

describe('sharing', () => {
  afterEach(() => vi.unstubAllGlobals())
  const link = { title: 'Your first day', url, dialogTitle: 'Share' }

  test('hands over nothing but links to the help centre', async () => {
    const share = vi.fn(() => Promise.resolve())
    vi.stubGlobal('navigator', { share })
    await shareHelpLink(link)
    expect(share).toHaveBeenCalledExactlyOnceWith({ title: link.title, url })
    await expect(shareHelpLink({ ...link, url: 'https://a.com/#/pages/chat/index?id=1' })).rejects.toThrow(
      failed,
    )
    expect(share).toHaveBeenCalledOnce()
  })

  test('fails differently if the phone can’t share, and doesn’t fail if the user cancels', async () => {
    vi.stubGlobal('navigator', {})
    await expect(shareHelpLink(link)).rejects.toThrow('mobile.helpShareUnsupported')
    vi.stubGlobal('navigator', { share: () => Promise.reject(new DOMException('', 'AbortError')) })
    await shareHelpLink(link)
    vi.stubGlobal('navigator', { share: () => Promise.reject(new DOMException('', 'NotAllowedError')) })
    await expect(shareHelpLink(link)).rejects.toThrow(failed)
  })
})
