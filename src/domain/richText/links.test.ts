import { expect, it } from 'vitest'
import { resolveLinkAction } from './links'

it.each([
  ['?page=help-doc-a_1&x=2', '', 'article', 'a_1'],
  ['help/a%2Db?x', '', 'article', 'a-b'],
  ['#help/a#b', '', 'article', 'a'],
  ['', 'help-doc-a', 'article', 'a'],
  ['https://a.example', 'help-doc-a', 'article', 'a'],
  ['#a-b_1', '', 'anchor', 'a-b_1'],
  [' HTTPS://a-b.example:8080?q=1&amp;r=2 ', '', 'external', 'HTTPS://a-b.example:8080?q=1&r=2'],
])('reads %j with the page %j', (href, openPage, kind, value) => {
  expect(resolveLinkAction(href, openPage)).toEqual({ kind, value })
})

it.each([
  ['', 'help-doc-'],
  ['help/a%20b', ''],
  ['help/%E0%A4', ''],
  ['HELP/a', ''],
  // If `href` contains an invalid article id, `openPage` isn't used instead.
  ['help/a b', 'help-doc-a'],
  [`help/${'a'.repeat(201)}`, ''],
  ['#1a', ''],
  ['http://a.example', ''],
  ['https://a.example:123456/', ''],
  ['https://-a.example/', ''],
  ['https://a..example/', ''],
  ['https://user@a.example/', ''],
  ['https://a.example\\@b.example/', ''],
  ['https://a.example/a b', ''],
  ['https://a.example/&quot;', ''],
  ['mailto:a@a.example', ''],
])('follows neither %j nor the page %j', (href, openPage) => {
  expect(resolveLinkAction(href, openPage)).toBeUndefined()
})
