import { expect, test } from 'vitest'
import { flattenPipeline, isHtml, mergeChunkText } from './content'

const shared = 'abcdefghijklmnopqrstuvwxyz1234'

test.each<[string, string[], string]>([
  ['what two chunks share stands once', [`One ${shared}`, `${shared} two`], `One ${shared} two`],
  ['a short likeness is none', ['One abcdefg', 'abcdefg two'], 'One abcdefg\n\nabcdefg two'],
  ['the longest overlap counts', ['x'.repeat(300), 'x'.repeat(220) + 'y'], 'x'.repeat(300) + 'y'],
  ['an empty chunk adds nothing', ['One', '  ', '\n', 'two'], 'One\n\ntwo'],
  ['nothing', [], ''],
])('%s', (_, chunks, text) => {
  expect(mergeChunkText(chunks.map((content) => ({ content })))).toBe(text)
})

test('a table or a paragraph makes a web page, a word in brackets does not', () => {
  expect(['<P class="a">Hi', 'a </table>', '<span>Hi</span>', '<picture>', 'a < b'].map(isHtml)).toEqual([
    true,
    true,
    false,
    false,
    false,
  ])
})

test('a trace is followed as far as anybody reads', () => {
  const nest = (levels: number): object => ({ name: `${levels}`, children: levels ? [nest(levels - 1)] : [] })
  expect(flattenPipeline(nest(30)).map(({ depth }) => depth)).toEqual(
    Array.from({ length: 16 }, (_, at) => at),
  )
  const children = Array.from({ length: 300 }, () => ({ duration_ms: 0, status: 'success' }))
  const stages = flattenPipeline({
    name: 'All',
    children: [null, { name: 'First', children: [{ name: 'Part' }] }, ...children],
  })
  expect(stages).toHaveLength(101)
  expect(stages.slice(0, 4).map(({ name, depth, duration }) => [name, depth, duration])).toEqual([
    ['All', 0, undefined],
    ['First', 1, undefined],
    ['Part', 2, undefined],
    ['', 1, 0],
  ])
  expect(flattenPipeline(undefined)).toEqual([])
})
