import { describe, expect, test } from 'vitest'
import { emailHtmlToText, getEmailBody } from './emailBody'

describe('an e-mail', () => {
  test.each([
    ['a<br/>b<P class=">">c</p>', 'a\nb\nc\n'],
    ['<style>p { }</style>x<!-- <b> -->y<script>"</b>"</script >z', 'xyz'],
    ['1 <2 and 3 < b', '1 <2 and 3 < b'],
    ['a <b title="1 > 0">c</b>', 'a c'],
    ['text <a href="x', 'text <a href="x'],
    ['seen<script>hidden', 'seen'],
    ['<!doctype html>x<?xml ?>', 'x'],
  ])('%s', (html, text) => {
    expect(emailHtmlToText(html)).toBe(text)
  })

  test.each(['<', '<a ', '</', '<!--', '<script>', '<a "', '< ', '"<a>', ' ', '</script'])(
    'of nonsense is read in one pass: %s',
    (piece) => {
      const start = process.cpuUsage()
      emailHtmlToText(`<${piece.repeat(200_000)}`)
      emailHtmlToText(`<script>${piece.repeat(200_000)}`)
      // Measure processor time, because other running programs don't lengthen it.
      expect(process.cpuUsage(start).user / 1000).toBeLessThan(1000)
    },
  )

  test('has the best of its bodies', () => {
    const row = {
      contentText: ' &nbsp;\n',
      contentHtml: '<p>Hello&#xA0;&amp;  you, I&#39;m &lt;br&gt; &quot;in&quot;: &amp;lt;</p><p></p>',
      footerText: 'Kestwyn',
    }
    expect(getEmailBody(row)).toEqual({ body: 'Hello & you, I\'m <br> "in": &lt;', footer: 'Kestwyn' })
  })
})
