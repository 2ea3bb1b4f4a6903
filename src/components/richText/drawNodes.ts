import { h, type VNodeArrayChildren } from 'vue'
import type { LinkAction } from '@/domain/richText/links'
import { allowedAttributes, isRichTextTag, type RichTextNode } from '@/domain/richText/nodes'
import TableBox from './TableBox.vue'

/**
 * Turns rich-text nodes into elements. This is the last door before the screen: it lets through what the allow-list
 * names, also when the nodes were not made by our own builders. Ids stay in the data, where pages look for anchors:
 * on the screen, an id out of a text could stand for one of the app's own elements.
 */
export function drawNodes(
  nodes: readonly RichTextNode[],
  follow?: (action: LinkAction) => void,
): VNodeArrayChildren {
  return nodes.map((node) => {
    if (node.type === 'text') return node.text
    const { name, action } = node
    const children = drawNodes(node.children, follow)
    if (!isRichTextTag(name)) return children

    const { start, src, style } = allowedAttributes(name, node.attrs)
    if (name === 'img') return src && h('img', { src, style, alt: '', loading: 'lazy', decoding: 'async' })
    if (name === 'table') return h(TableBox, { tableStyle: style }, () => children)
    if (name === 'td' || name === 'th') return h(name, { style }, h('div', children))
    if (name !== 'a' && name !== 'button') return h(name, { start, style }, children)

    if (!action || !follow) return h('span', children)
    const open = (event: Event) => {
      event.stopPropagation()
      follow(action)
    }
    const onKeydown = (event: KeyboardEvent) => event.key === 'Enter' && open(event)
    return h('a', { role: 'link', tabindex: 0, onClick: open, onKeydown }, children)
  })
}
