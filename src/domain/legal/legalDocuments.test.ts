import { expect, it } from 'vitest'
import { htmlToRichNodes } from '@/domain/richText/htmlToRichNodes'
import type { RichTextNode } from '@/domain/richText/nodes'
import { splitReaderSections } from '@/domain/richText/readerBlocks'
import { loadLegalDocuments } from './legalDocuments'

const namesOf = (nodes: readonly RichTextNode[]): string[] =>
  nodes.flatMap((node) => (node.type === 'text' ? [] : [node.name, ...namesOf(node.children)]))

it.each([
  ['terms', { h2: 11, h4: 1, p: 51 }],
  ['privacy', { h2: 13, h3: 7, p: 65, ul: 1, li: 11, hr: 2 }],
] as const)('builds the %s alike in every language', async (document, expected) => {
  const languages = await Promise.all(['zh_cn', 'zh_tw', 'en'].map(loadLegalDocuments))
  const [simplified = [], ...others] = languages.map((documents) =>
    namesOf(htmlToRichNodes(documents[document])),
  )
  const blocks = simplified.filter((name) => name !== 'strong')
  expect(
    Object.fromEntries(blocks.map((name) => [name, blocks.filter((other) => other === name).length])),
  ).toEqual(expected)
  for (const other of others) expect(other).toEqual(simplified)
})

it('lists in the privacy policy the sections that follow', async () => {
  for (const locale of ['zh_cn', 'zh_tw', 'en']) {
    const { privacy } = await loadLegalDocuments(locale)
    const entries = [...privacy.matchAll(/<li>(.*)<\/li>/g)].map((entry) => entry[1])
    const titles = splitReaderSections(privacy).map((section) => section.title)
    expect(titles.filter((title) => entries.includes(title))).toEqual(entries)
  }
})

it('falls back to simplified Chinese', async () => {
  expect(await loadLegalDocuments('fr')).toBe(await loadLegalDocuments('zh_cn'))
})
