import { describe, expect, it } from 'vitest'
import { htmlToRichNodes } from './htmlToRichNodes'
import { outline } from './outline.testing'
import { htmlToReaderBlocks, type ReaderBlock, splitReaderSections } from './readerBlocks'
import { toTextRuns } from './textRuns'

/** Writes a block as a picture's address, as markup, or as text with links in brackets. */
const show = ({ image, nodes, runs }: ReaderBlock) =>
  image ??
  (runs
    ? runs.map(({ text, action }) => (action ? `[${text}>${action.value}]` : text)).join('')
    : outline(nodes))

describe('htmlToReaderBlocks', () => {
  it.each([
    ['keeps a node without links as it is', '<div>a<p>b</p></div>', ['<div>a<p>b</p></div>']],
    ['turns links into runs', '<p>a <a href="#x">b <b>c</b></a></p>', ['a [b >x][c>x]']],
    [
      'cuts a paragraph at its picture',
      '<p>a<img src="https://a.example/1">b</p>',
      ['<p>a</p>', 'https://a.example/1', 'b'],
    ],
    [
      'takes a figure for its pictures, also for linked ones',
      'a<figure class="x"><a href="#x"><img src="https://a.example/1"></a><figcaption>b</figcaption><img src="https://a.example/2"></figure>c',
      ['a', 'https://a.example/1', 'https://a.example/2', 'c'],
    ],
    [
      'keeps what stands between a figure without picture and the next picture',
      '<figure><p>a</p></figure><p>b</p><figure><img src="https://a.example/1"></figure>',
      ['<p>a</p>', '<p>b</p>', 'https://a.example/1'],
    ],
    [
      'finds the pictures of a figure that never ends',
      '<figure>a<img src="https://a.example/1">b<img src="https://a.example/2">',
      ['a', 'https://a.example/1', 'b', 'https://a.example/2'],
    ],
    [
      'goes on with a list behind its pictures',
      '<ol><li>a<img src="https://a.example/1">b</li><li>c<ul><li>d<img src="https://a.example/2"></li><li>e</li></ul></li><li>f</li></ol>g',
      [
        '<ol><li>a</li></ol>',
        'https://a.example/1',
        '<ol start=2>b<li>c<ul><li>d</li></ul></li></ol>',
        'https://a.example/2',
        '<ol start=3><ul><li>e</li></ul><li>f</li></ol>',
        'g',
      ],
    ],
    [
      'also where it holds links',
      '<ol><li><a href="#x">a</a><img src="https://a.example/1">b</li><li><a href="#x">c</a></li></ol>',
      ['1. [a>x]', 'https://a.example/1', 'b', '2. [c>x]'],
    ],
    [
      'loses no text behind a table that never ends',
      '<div><table><tr><td>a</div>b<img src="https://a.example/1">',
      ['<div><table><tr><td>a</td></tr></table></div>', 'b', '<img src=https://a.example/1></img>'],
    ],
    [
      'leaves a picture in its table',
      '<table><tr><td><img src="https://a.example/1"></td><td>a</td></tr></table>',
      ['<table><tr><td><img src=https://a.example/1></img></td><td>a</td></tr></table>'],
    ],
    ['shows nothing of comments', 'a<!-- <img src="https://a.example/1"> -->b', ['ab']],
    ['drops a picture from elsewhere', 'a<img src="http://a.example/1">b', ['a', 'b']],
    [
      'makes a block of each list item',
      '<ol start=-1><li><a href="#x">a</a></li> <li>b</li></ol><ul><li><a href="#x">c</a></li></ul>',
      ['-1. [a>x]', '0. b', '• [c>x]'],
    ],
    [
      'splits a division at its blocks',
      '<div>a <b>b</b><p>c</p>\n<ul><li><a href="#x">d</a></li></ul>e</div>',
      ['a b', '<p>c</p>', '• [d>x]', 'e'],
    ],
    [
      'starts a line for each paragraph, item and row inside a block',
      '<blockquote><p>a</p><p><a href="#x">b</a></p></blockquote><table><tr><td>c</td><td>d</td></tr><tr><td><a href="#x">e</a></table>',
      ['a\n[b>x]', 'c d\n[e>x]'],
    ],
  ])('%s', (_behaviour, html, expected) => {
    expect(htmlToReaderBlocks(html).map(show)).toEqual(expected)
  })

  it('styles run blocks in the lengths of the screen', () => {
    const html = '<ul><li><a href="#x">a</a></li></ul><p><a href="#x">b</a></p><a href="#x">c</a>'
    expect(htmlToReaderBlocks(html, (pixels) => `${pixels}u`).map(({ style }) => style)).toEqual([
      'margin:10u 0;line-height:1.8;padding-left:14u',
      'margin:10u 0;line-height:1.8;word-break:break-word',
      'margin:10u 0;line-height:1.8;word-break:break-word',
    ])
  })
})

it('hands emphasis, links and whitespace down to the runs', () => {
  const nodes = htmlToRichNodes('a\n <b>b<i>c</i></b><br><a href="#x"><u>d</u></a><code>e  f</code>')
  expect(toTextRuns(nodes, 'color:red;')).toEqual([
    { text: 'a ', style: 'color:red;' },
    { text: 'b', style: 'color:red;font-weight:600;' },
    { text: 'c', style: 'color:red;font-weight:600;font-style:italic;' },
    { text: '\n', style: 'color:red;' },
    { text: 'd', style: 'color:red;text-decoration:underline;', action: { kind: 'anchor', value: 'x' } },
    { text: 'e  f', style: 'color:red;font-family:monospace;white-space:pre-wrap;' },
  ])
})

it('cuts sections before each h2 and h3', () => {
  const sections = splitReaderSections('<p>a</p><H2 id="x">b &amp; <i>c</i></H2>d<!--<h2>--><h3>e<h4>f</h4>')
  expect(sections.map(({ id, title, nodes }) => [id, title, outline(nodes)])).toEqual([
    ['reader-section-0', '', '<p>a</p>'],
    ['reader-section-1', 'b & c', '<h2 id=x>b & <i>c</i></h2>d'],
    ['reader-section-2', '', '<h3>e<h4>f</h4></h3>'],
  ])
})
