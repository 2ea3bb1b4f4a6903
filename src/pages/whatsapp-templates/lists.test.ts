import { expect, it, vi } from 'vitest'
import { channelApi } from '@/api/channels'
import { readTemplatePage, readTemplates } from './lists'

const all = Array.from({ length: 25 }, (_, index) => ({
  custSpaceId: 'cams-a',
  templateCode: `code ${index}`,
  language: 'en',
}))

/** The server sends `all` in pages. `total` is the number of rows that it claims to have. */
const serve = (total?: number) =>
  vi.spyOn(channelApi, 'listAliChatappTemplates').mockImplementation(async ({ page, pageSize }) => ({
    list: all.slice((page - 1) * pageSize, page * pageSize),
    total,
  }))

it('finds all templates, whether the server counts none or too many', async () => {
  const { signal } = new AbortController()
  serve()
  expect(await readTemplatePage({}, 1, signal)).toMatchObject({ total: 20, next: '2' })
  expect(await readTemplatePage({}, 2, signal)).toMatchObject({ total: 25, next: '' })
  expect(await readTemplates('cams-a')).toHaveLength(25)
  serve(26)
  expect(await readTemplates('cams-a')).toHaveLength(25)
})
