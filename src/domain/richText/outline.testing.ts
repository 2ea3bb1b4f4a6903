import type { RichTextNode } from './nodes'

/** Writes nodes as short markup without their styles, so that the expected results in tests are easy to read. */
export const outline = (nodes: readonly RichTextNode[]): string =>
  nodes
    .map((node) => {
      if (node.type === 'text') return node.text
      const { id, start, src } = node.attrs
      const { kind, value } = node.action ?? {}
      const details = Object.entries({ id, start, src, [kind ?? '']: value })
      const shown = details.filter(([, detail]) => detail !== undefined).map((pair) => ` ${pair.join('=')}`)
      return `<${node.name}${shown.join('')}>${outline(node.children)}</${node.name}>`
    })
    .join('')
