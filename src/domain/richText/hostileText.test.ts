import { describe, expect, it } from 'vitest'
import { parseFormattedText } from './formattedText'
import { htmlToPlainText } from './htmlSyntax'
import { htmlToRichNodes } from './htmlToRichNodes'
import { resolveLinkAction } from './links'
import { markdownToRichNodes, parseMarkdownBlocks } from './markdown'
import { type RichTextNode, richTextTags } from './nodes'
import { splitReaderSections } from './readerBlocks'

/** Well-known ways to get scripts, frames or styles through a filter. */
const markup = {
  'event handlers': [
    '<img src=x onerror=alert(1)>',
    '<img src="https://a.example/a.png" onerror="alert(1)" onload=alert(1)>',
    '<p onclick=alert(1) ONMOUSEOVER="alert(1)" onfocus=alert(1) autofocus tabindex=1>a</p>',
    '<img/src="https://a.example/a.png"/onerror=alert(1)>',
    '<b/onpointerenter=alert(1)//>a',
    '<details open ontoggle=alert(1)><summary>a</summary></details>',
    '<a href="https://a.example" on\u0000click=alert(1) on\nclick=alert(1)>a</a>',
    '<img src="https://a.example/" id="x" srcset="https://a.example/b" usemap=#m onerror\u000b=alert(1)>',
  ],
  'elements that run or load something': [
    '<script>alert(1)</script><SCRIPT SRC=//a.example/x.js></SCRIPT>',
    '<iframe src="javascript:alert(1)"></iframe><frame src=x><embed src=x><object data=x><applet code=x>',
    '<iframe srcdoc="<script>alert(1)</script>">',
    '<link rel=stylesheet href=//a.example><meta http-equiv=refresh content="0;url=javascript:alert(1)">',
    '<base href="//a.example/"><template><script>alert(1)</script></template><slot name=a></slot>',
    '<video><source onerror=alert(1)></video><audio src onerror=alert(1)><marquee onstart=alert(1)>',
    '<form action="javascript:alert(1)"><input type=submit><button formaction=javascript:alert(1)>a</button></form>',
    '<textarea autofocus onfocus=alert(1)><select><keygen>',
  ],
  'broken and nested tags': [
    '<scr<script>ipt>alert(1)</scr</script>ipt>',
    '<scr<!-- -->ipt>alert(1)</scr<!-- -->ipt>',
    '<<script>alert(1)//<</script>',
    '<script/x>alert(1)</script\t\n foo>',
    '<img """><script>alert(1)</script>">',
    '<img src="https://a.example/>" onerror=alert(1)>',
    `<a href="https://a.example/'"><img src='" onerror=alert(1)'>`,
    '<p/onclick=alert(1)<b>a',
    '</p onclick=alert(1)></br onclick=alert(1)>',
    '<!--><img src=x onerror=alert(1)>--><!--[if gte IE 4]><script>alert(1)</script><![endif]-->',
    '<![CDATA[<script>alert(1)</script>]]><?xml version="1.0"?><!DOCTYPE html [<!ENTITY x "<script>">]>&x;',
    '<script',
    '<img src=x onerror=alert(1)',
  ],
  'null characters and odd blanks': [
    '<scr\u0000ipt>alert(1)</scr\u0000ipt>',
    '<\u0000img src=x onerror=alert(1)>',
    '<img\u000csrc=x\u000conerror=alert(1)>',
    '< script >alert(1)</ script >',
    '<\u00a0script>alert(1)</script>',
    '<ſcript>alert(1)</ſcript><İframe src=x>',
  ],
  'entities in names and values': [
    '&lt;script&gt;alert(1)&lt;/script&gt;',
    '<&#115;cript>alert(1)</script>',
    '<p &#111;nclick=alert(1)>a</p>',
    '<img src="https://a.example/&#34; onerror=alert(1) &quot;">',
    '<p id="a&#34; onclick=alert(1)">a</p>',
  ],
  'svg and math': [
    '<svg onload=alert(1)>',
    '<svg><script>alert&#40;1)</script></svg>',
    '<svg><a xlink:href="javascript:alert(1)"><text>a</text></a><animate attributeName=href to=javascript:alert(1)>',
    '<svg><foreignObject><iframe src=javascript:alert(1)></iframe></foreignObject>',
    '<math><mtext><table><mglyph><style><img src=x onerror=alert(1)></style></mglyph></table></mtext></math>',
    '<math href="javascript:alert(1)">a</math><maction actiontype="statusline#http://a.example" xlink:href=x>',
  ],
  'texts that change when parsed twice': [
    '<noscript><p title="</noscript><img src=x onerror=alert(1)>"></noscript>',
    '<svg></p><style><a id="</style><img src=1 onerror=alert(1)>">',
    '<form><math><mtext></form><form><mglyph><style></math><img src onerror=alert(1)>',
    '<xmp><p title="</xmp><img src=x onerror=alert(1)>"></xmp><plaintext>',
    '<a title="`<img src=x onerror=alert(1)>`">a</a>',
  ],
  styles: [
    '<p style="background:url(javascript:alert(1));position:fixed;inset:0" class="mask">a</p>',
    '<div style="width:expression(alert(1));-moz-binding:url(//a.example)">a</div>',
    '<style>@import "//a.example/x.css";*{display:none}</style><style>body{background:url(//a.example)}',
    '<td background="javascript:alert(1)" bgcolor=red>a</td><table background=//a.example>',
  ],
  'template syntax': [
    '{{constructor.constructor("alert(1)")()}}',
    '<p v-html="x" :onclick="alert(1)" @click="alert(1)" v-on:click=alert(1)>{{ $root }}</p>',
    '<component :is="script">alert(1)</component><div is="script">alert(1)</div>',
    '<p id="__proto__"></p><a id=constructor href="#__proto__">a</a><__proto__>',
  ],
}

/** The app must neither link to these addresses nor load pictures from them. */
const addresses = [
  'javascript:alert(1)',
  'JaVaScRiPt:alert(1)',
  ' \u0001javascript:alert(1)',
  'java\tscript:alert(1)',
  'java&#10;script:alert(1)',
  'javascript&colon;alert(1)',
  '&#106;&#x61;vascript&#58;alert(1)',
  '&#0000106avascript:alert(1)',
  'javascript://a.example/%0aalert(1)',
  'vbscript:msgbox(1)',
  'livescript:x',
  'view-source:https://a.example',
  'feed:javascript:alert(1)',
  'data:text/html,<script>alert(1)</script>',
  'data:text/html;base64,PHNjcmlwdD4=',
  'data:image/svg+xml;base64,PHN2Zz4=',
  'data:image/png,<script>',
  'data:image/png;text/html;base64,PHN2Zz4=',
  'file:///etc/passwd',
  'http://a.example',
  '//a.example',
  '/\\a.example',
  'https:a.example',
  'https:\\\\a.example',
  '#javascript:alert(1)',
  '?page=help-doc-%2e%2e%2fadmin',
  'help/../../api',
  '#help/a%00b',
]

const isSafeAddress = (address: string, ...protocols: string[]) =>
  protocols.includes(new URL(address).protocol)

/** Checks the nodes as a browser would read them. Uses none of the app's own checks, because these are being tested. */
function expectHarmless(nodes: readonly RichTextNode[]) {
  for (const node of nodes) {
    if (node.type === 'text') continue
    expect(richTextTags).toContain(node.name)
    const { id, start, src, style, ...others } = node.attrs
    expect(others).toEqual({})
    expect(id ?? 'a').toMatch(/^[\w-]+$/)
    expect(start ?? '1').toMatch(/^-?\d+$/)
    expect(style ?? '').not.toMatch(/url|expression|position|import|binding|\(/)
    if (src)
      expect(
        isSafeAddress(src, 'https:', 'blob:', 'wxfile:') || /^data:image\/(png|jpeg|webp);/.test(src),
      ).toBe(true)
    if (node.action?.kind === 'external') expect(isSafeAddress(node.action.value, 'https:')).toBe(true)
    else if (node.action) expect(node.action.value).toMatch(/^[\w-]+$/)
    expectHarmless(node.children)
  }
}

describe('hostile text', () => {
  it.each(Object.entries(markup))('is harmless with %s', (_kind, texts) => {
    for (const text of [...texts, texts.join(''), texts.join('').repeat(2).slice(7)]) {
      expectHarmless(htmlToRichNodes(text))
      expectHarmless(
        splitReaderSections(text).flatMap(({ nodes, blocks }) => [
          ...nodes,
          ...blocks.flatMap((block) => block.nodes),
        ]),
      )
      const fromMarkdown = markdownToRichNodes(text)
      expectHarmless(fromMarkdown)
      expect(JSON.stringify(fromMarkdown)).not.toMatch(/"name":"(?!code|strong|br)/)
    }
  })

  it.each(addresses)('gets no link and no picture from %j', (address) => {
    for (const value of [address, `"${address}"`, `'${address}'`]) {
      const nodes = htmlToRichNodes(
        `<a href=${value}>a</a><button data-open-page=${value}>b</button><img src=${value}>`,
      )
      expectHarmless(nodes)
      expect(JSON.stringify(nodes)).not.toMatch(/"(action|src)":/)
    }
    expect(resolveLinkAction(address, address)).toBeUndefined()
  })

  it.each(['<', '<script ', '<!--<svg ', '<a b="', '</i><b>', '<figure><h2 ', '$(', ' | '])(
    'is read in a time that grows with its length only: %s',
    (attack) => {
      const text = attack.repeat(200_000 / attack.length)
      const started = process.cpuUsage()
      htmlToRichNodes(text)
      htmlToPlainText(`<a ${text}>`)
      splitReaderSections(`${text}>`)
      parseMarkdownBlocks(`|\n${text}`).map((block) => 'text' in block && markdownToRichNodes(block.text))
      parseFormattedText(text)
      resolveLinkAction(`https://${text}`)
      // This takes a tenth of a second. If the time grew faster than the length, it would take a minute.
      // Measure processor time, because other running programs don't lengthen it.
      expect(process.cpuUsage(started).user / 1000).toBeLessThan(15_000)
    },
    120_000,
  )

  it('cannot nest deeper than recursion goes', () => {
    const html = '<div>'.repeat(30_000) + '<a href="#a">a</a>'
    expect(() => splitReaderSections(html)).not.toThrow()
  })
})
