import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { translate } from '@/i18n/translate'
import { readLocalFile } from '@/platform/files'
import { downloadFile } from './download'
import { sessionStore } from './session'
import { type Call, holdSession, serve } from './testing'
import { uploadMultipart } from './upload'

vi.mock('@/platform/pages', () => ({ relaunch: vi.fn(async () => {}), onTopPageChange: () => {} }))

const uploaded = { body: { code: 0, data: { url: 'https://files.example.com/1' } } }

/** Reads the form that the server has received. */
const readForm = (
  { headers, body }: Call | undefined = { method: '', url: '', headers: {}, body: Buffer.of() },
) =>
  new Response(new Uint8Array(body), {
    headers: { 'content-type': headers['content-type'] ?? '' },
  }).formData()

function runInShell(platform: string) {
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true, getPlatform: () => platform })
  onTestFinished(() => void vi.unstubAllGlobals())
}

/** A file whose content comes from the given function, which can fail. */
const holdBack = (arrayBuffer: () => Promise<ArrayBuffer>) =>
  Object.assign(new File(['abc'], 'a.png'), { slice: () => ({ arrayBuffer }) as Blob })

beforeEach(() => holdSession('token-1'))

describe('an upload', () => {
  test('is written out byte by byte', async () => {
    const calls = await serve(uploaded)
    const file = new File([new Uint8Array([255, 0])], 'a"b\\c\r\nd.bin', { type: 'image/ png' })
    const payload = await uploadMultipart('/api/avatar', file, { method: 'PUT', fields: { label: '张三' } })
    expect(payload).toEqual({ url: 'https://files.example.com/1' })

    const { method, headers, body } = calls[0]!
    const boundary = /^multipart\/form-data; boundary=(vizozedar-[a-z\d]+-[a-z\d]+)$/.exec(
      headers['content-type'] ?? '',
    )?.[1]
    expect(method).toBe('PUT')
    expect(headers['x-token']).toBe('token-1')
    expect(body).toEqual(
      Buffer.concat([
        Buffer.from(`--${boundary}\r\nContent-Disposition: form-data; name="label"\r\n\r\n张三\r\n`),
        Buffer.from(
          `--${boundary}\r\nContent-Disposition: form-data; name="file"; filename="a_b_c__d.bin"\r\n`,
        ),
        Buffer.from('Content-Type: application/octet-stream\r\n\r\n'),
        Buffer.from([255, 0]),
        Buffer.from(`\r\n--${boundary}--\r\n`),
      ]),
    )
  })

  test('may be fields alone', async () => {
    const calls = await serve(uploaded)
    await uploadMultipart('/api/import', undefined, { fields: { 'a.b-c_d': '1' } })
    expect([...(await readForm(calls[0])).entries()]).toEqual([['a.b-c_d', '1']])
  })

  test("gives Android's shell the name byte by byte", async () => {
    runInShell('android')
    const calls = await serve(uploaded)
    await uploadMultipart('/api/avatar', new File(['abc'], '头.png'))
    const { name } = (await readForm(calls[0])).get('file') as File
    expect(Buffer.from(name, 'latin1').toString()).toBe('头.png')
  })

  test('of a file that no longer exists sends nothing', async () => {
    const calls = await serve(uploaded)
    const gone = holdBack(() => Promise.reject(new Error('gone')))
    await expect(uploadMultipart('/api/avatar', gone)).rejects.toThrow(translate('mobile.cannotUpload'))
    expect(calls).toEqual([])
  })

  test('with a part name that breaks the form, or cancelled while the file is read, sends nothing', async () => {
    const calls = await serve(uploaded)
    for (const options of [{ partName: 'a b' }, { fields: { 'a:b': '' } }]) {
      await expect(uploadMultipart('/x', undefined, options)).rejects.toThrow(
        translate('mobile.requestFailed'),
      )
    }
    const controller = new AbortController()
    const slow = holdBack(async () => {
      controller.abort()
      return new ArrayBuffer(1)
    })
    const upload = uploadMultipart('/x', slow, { signal: controller.signal })
    await expect(upload).rejects.toMatchObject({ name: 'AbortError' })
    expect(calls).toEqual([])
  })

  test('answered by something that is no JSON has failed', async () => {
    await serve({ headers: { 'content-type': 'text/plain' }, body: 'stored' })
    await expect(uploadMultipart('/x', new File(['abc'], 'a.png'))).rejects.toThrow(
      translate('mobile.emptyResponse'),
    )
  })
})

describe('a download', () => {
  test('gives a path to the file under its own name', async () => {
    const disposition = `attachment; filename="x"; filename*=UTF-8''${encodeURIComponent('报告.json')}`
    const calls = await serve({ headers: { 'content-disposition': disposition }, body: { code: 1 } })
    const file = await readLocalFile(await downloadFile('/api/file'))
    expect([file.name, await file.text()]).toEqual(['报告.json', '{"code":1}'])
    expect(calls[0]?.headers['x-token']).toBe('token-1')
  })

  test.each([
    [200, { code: 7, msg: 'The file has expired' }, 'The file has expired'],
    [206, 'part', 'mobile.requestFailed'],
    [500, 'broken', 'mobile.requestFailed'],
    [401, {}, 'mobile.sessionExpired'],
  ])('answered with %i and %j fails', async (status, body, message) => {
    await serve({ status, body })
    await expect(downloadFile('/api/file')).rejects.toThrow(translate(message))
    expect(sessionStore.token).toBe(status === 401 ? '' : 'token-1')
  })
})
