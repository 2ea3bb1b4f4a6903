import { describe, expect, it } from 'vitest'
import { decodeHtmlEntities } from './entities'
import { htmlToPlainText } from './htmlSyntax'
import { htmlToRichNodes } from './htmlToRichNodes'
import { outline } from './outline.testing'

describe('htmlToRichNodes', () => {
  it.each([
    ['keeps allowed tags in any case', '<P>a<BR>b</p><hr/>c', '<p>a<br></br>b</p><hr></hr>c'],
    ['keeps the text of other tags', '<font>a <b>b</b></font><thead>c</thead>', 'a <b>b</b>c'],
    ['ignores stray closing tags', 'a</p></b>b', 'ab'],
    ['closes what is still open inside', '<div><b>a<i>b</div>c', '<div><b>a<i>b</i></b></div>c'],
    ['finishes open elements at the end', '<ul><li>a<li>b', '<ul><li>a<li>b</li></li></ul>'],
    ['drops a lone opening bracket', 'a < b', 'a  b'],
    ['takes the text between two brackets for a tag', '1 < 2 and 3 > 2', '1  2'],
    ['drops comments, also across tags', 'a<!-- <b>x</b> -->b<!-->c', 'abc'],
    ['drops embedded content', 'a<svg><b>x</b></svg ><SCRIPT a="1">y</script>b<math>z</math>', 'ab'],
    ['shows the content of a script that never ends', 'a<script>b<b>c</b>', 'ab<b>c</b>'],
    [
      'keeps ids, and starts of ordered lists',
      '<ol id=x1 start="-2"><li id="1x" start=2>',
      '<ol id=x1 start=-2><li></li></ol>',
    ],
    ['ignores a start of five digits', '<ol start=12345>', '<ol></ol>'],
    ['tells attributes from others that end alike', '<h2 data-id="a" id="b">', '<h2 id=b></h2>'],
    ['reads no attribute out of a value', `<h2 title='id="a"' class=x>`, '<h2></h2>'],
    [
      'keeps links that lead somewhere',
      '<a href="https://a.example/?b=1&amp;c">a</a><button data-open-page="help-doc-x">b</button>',
      '<a external=https://a.example/?b=1&c>a</a><button article=x>b</button>',
    ],
    ['drops other links', '<a href="http://a.example">a</a><a>b</a><button>c</button>', 'abc'],
    [
      'keeps pictures from allowed addresses',
      '<img src=wxfile://tmp/a.png><img src="BLOB:x"><img src="data:image/PNG;base64,aA+/=">',
      '<img src=wxfile://tmp/a.png></img><img src=BLOB:x></img><img src=data:image/PNG;base64,aA+/=></img>',
    ],
    [
      'drops other pictures',
      '<img><img src="http://a.example/a.png"><img src="data:image/gif;base64,aA=="><img src="data:image/svg+xml;base64,aA==">',
      '',
    ],
  ])('%s', (_behaviour, html, expected) => {
    expect(outline(htmlToRichNodes(html))).toBe(expected)
  })

  it('writes its own styles, in the lengths of the screen', () => {
    const html = '<td style="color:red" class="x">a</td><b style="color:red">b</b>'
    expect(htmlToRichNodes(html, (pixels) => `${pixels / 2}rem`)).toEqual([
      {
        name: 'td',
        attrs: { style: 'padding:3rem;border:0.5rem solid #8d9db34d' },
        children: [{ type: 'text', text: 'a' }],
      },
      { name: 'b', attrs: {}, children: [{ type: 'text', text: 'b' }] },
    ])
  })
})

it('decodes numeric entities and six names, once', () => {
  expect(decodeHtmlEntities('&LT;&#65;&#x1F600;&#X42;&nbsp;&quot;&apos;&amp;lt;')).toBe('<A😀B "\'&lt;')
  expect(decodeHtmlEntities('&#0;&#1114112;&copy;&amp &#65')).toBe('&copy;&amp &#65')
})

it('makes one line of plain text', () => {
  const html = '<h1>A</h1>\n<style>x</style>&nbsp;b<br>c &lt;i&gt; 1 < 2<!-- <b>x</b> -->d'
  expect(htmlToPlainText(html)).toBe('A b c <i> 1 < 2 d')
  expect(htmlToPlainText(undefined)).toBe('')
})
