import { expect, it, vi } from 'vitest'
import { h } from 'vue'
import { renderToString } from 'vue/server-renderer'
import type { RichTextNode } from '@/domain/richText/nodes'
import { drawNodes } from './drawNodes'

vi.mock('./TableBox.vue', () => ({ default: 'section' }))

const draw = async (nodes: unknown, follow?: () => void) => {
  const html = await renderToString(h('main', drawNodes(nodes as RichTextNode[], follow)))
  return html.replace(/<!--.*?-->| style=""/g, '')
}

const text = { type: 'text', text: '<b>{{ a }}</b>' }

it('draws nothing that the allow-list does not name, whoever made the nodes', async () => {
  const nodes = [
    { name: 'script', attrs: {}, children: [text] },
    {
      name: 'p',
      attrs: { onclick: 'alert(1)', innerHTML: '<i>', id: 'app', class: 'mask' },
      children: [text],
    },
    { name: 'img', attrs: { src: 'javascript:alert(1)' }, children: [] },
    { name: 'ol', attrs: { start: '3', src: 'https://a.example' }, children: [] },
  ]
  const shown = '&lt;b&gt;{{ a }}&lt;/b&gt;'
  expect(await draw(nodes)).toBe(`<main>${shown}<p>${shown}</p><ol start="3"></ol></main>`)
})

it('draws a link as one only where somebody follows it', async () => {
  const link = { name: 'a', attrs: {}, children: [text], action: { kind: 'anchor', value: 'x' } }
  expect(await draw([link])).toMatch(/^<main><span>/)
  expect(await draw([link], () => {})).toMatch(/^<main><a role="link" tabindex="0">/)
  expect(await draw([{ ...link, action: undefined }], () => {})).toMatch(/^<main><span>/)
})
