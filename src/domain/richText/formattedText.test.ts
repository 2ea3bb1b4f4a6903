import { expect, it } from 'vitest'
import { parseFormattedText } from './formattedText'

/**
 * Writes each segment in short: "bi:text" is a bold and italic text, "s:text" is struck through. Variables stay as they
 * are in the input.
 */
const show = (text: string) =>
  parseFormattedText(text).map(({ text, source, bold, italic, strike }) =>
    [bold && 'b', italic && 'i', strike && 's', ':', source ?? text].filter(Boolean).join(''),
  )

it.each([
  ['', [':']],
  ['plain text', [':plain text']],
  ['a *b* _c_ ~d~', [':a ', 'b:b', ': ', 'i:c', ': ', 's:d']],
  ['*Hi $(name)*!', ['b:Hi ', 'b:$(name)', ':!']],
  ['*a _b ~c~_ d*', ['b:a ', 'bi:b ', 'bis:c', 'b: d']],
  ['*a _b* c_', ['b:a _b', ': c_']],
  ['$(first_name) and $(last_name)', [':$(first_name)', ': and ', ':$(last_name)']],
  ['_$(a_b)_ $()', ['i:$(a_b)', ': ', ':$()']],
  ['__ *a\nb*', [':__ *a\nb*']],
  ['$(a *b*', [':$(a ', 'b:b']],
])('reads %j', (text, expected) => {
  expect(show(text)).toEqual(expected)
})

it('tells a variable by its name', () => {
  expect(parseFormattedText('*$(name)*')).toEqual([
    { text: 'name', isVariable: true, source: '$(name)', bold: true },
  ])
})
