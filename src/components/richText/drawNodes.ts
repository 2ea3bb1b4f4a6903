import { h, type VNodeArrayChildren } from 'vue'
import type { LinkAction } from '@/domain/richText/links'
import { allowedAttributes, isRichTextTag, type RichTextNode } from '@/domain/richText/nodes'
import TableBox from './TableBox.vue'

/**
 * Turns rich-text nodes into elements. This is the last check before the screen: it draws only the tags and attributes
 * on the allow-list, wherever the nodes come from. Ids aren't drawn, because an id in a text could equal that of an
 * element of the app. Pages therefore look for the target of a link in the nodes, not by element id.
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
