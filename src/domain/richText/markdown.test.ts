import { describe, expect, it } from 'vitest'
import { markdownToRichNodes, parseMarkdownBlocks, splitListItems, splitTableRow } from './markdown'
import { outline } from './outline.testing'

const paragraph = (text: string) => ({ kind: 'paragraph', text })
const heading = (level: number, text: string) => ({ kind: 'heading', level, text })

describe('parseMarkdownBlocks', () => {
  it.each([
    ['nothing in blank lines', ' \n\t\r\n', []],
    ['paragraphs as typed', ' a\r\n b\n\nc', [paragraph(' a\n b'), paragraph('c')]],
    ['headings', 'a\n#  b c\n###### d', [paragraph('a'), heading(1, 'b c'), heading(6, 'd')]],
    [
      'no headings without a blank or a title, or of level 7',
      '#a\n# \n####### b',
      [paragraph('#a\n# \n####### b')],
    ],
    [
      'code up to its fence',
      '```ts\n# a\n\n b\n  ```\nc',
      [{ kind: 'code', text: '# a\n\n b' }, paragraph('c')],
    ],
    ['code without an end', 'a\n```\n- b', [paragraph('a'), { kind: 'code', text: '- b' }]],
    [
      'tables',
      'a | b\n:--- | ---:\n| c |\nd',
      [{ kind: 'table', rows: [['a', 'b'], ['c']] }, paragraph('d')],
    ],
    ['no table without its separator', 'a | b\nc | d\n|--', [paragraph('a | b\nc | d\n|--')]],
    [
      'lists with their markers',
      '- a\n  2) b\nc\n-d',
      [{ kind: 'list', text: '- a\n  2) b' }, paragraph('c\n-d')],
    ],
  ])('finds %s', (_what, text, expected) => {
    expect(parseMarkdownBlocks(text)).toEqual(expected)
  })

  it('gathers answers under their questions', () => {
    const text = '# Intro\n## Q1. a\nb\n### c\n## Quick\nd\n# e？\n- f\n# Q2. g\nh'
    expect(parseMarkdownBlocks(text, true)).toEqual([
      heading(1, 'Intro'),
      { kind: 'faq', text: 'Q1. a', number: 1, blocks: [paragraph('b'), heading(3, 'c')] },
      heading(2, 'Quick'),
      paragraph('d'),
      { kind: 'faq', text: 'e？', number: 2, blocks: [{ kind: 'list', text: '- f' }] },
      heading(1, 'Q2. g'),
      paragraph('h'),
    ])
  })
})

it.each([
  ['| a | b |', ['a', 'b']],
  ['a||', ['a', '']],
  ['a \\| b | c\\d \\|', ['a | b', 'c\\d |']],
])('splits the row %j', (line, cells) => {
  expect(splitTableRow(line)).toEqual(cells)
})

it('splits a list into its items', () => {
  expect(splitListItems('- a - b\n\t 12)  c \n* ')).toEqual([
    { depth: 0, marker: '-', text: 'a - b' },
    { depth: 1, marker: '12)', text: 'c ' },
    { depth: 0, marker: '*', text: '' },
  ])
})

it('draws code, strong text and line breaks only', () => {
  const text = 'a `b` **c**\n*d* <b>&lt;</b> `**e**` [f](https://a.example) ``'
  expect(outline(markdownToRichNodes(text))).toBe(
    'a <code>b</code> <strong>c</strong><br></br>*d* <b>&lt;</b> <code><strong>e</strong></code> [f](https://a.example) ``',
  )
})
