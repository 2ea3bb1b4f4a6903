import type { LinkAction } from './links'
import type { RichTextNode, RichTextTag } from './nodes'

/** A part of a text that has the same style throughout. With an `action`, the user can tap it. */
export interface TextRun {
  text: string
  /** CSS declarations, each ending in ";". */
  style: string
  action?: LinkAction
}

const emphasis: Partial<Record<RichTextTag, string>> = {
  b: 'font-weight:600;',
  strong: 'font-weight:600;',
  em: 'font-style:italic;',
  i: 'font-style:italic;',
  u: 'text-decoration:underline;',
  s: 'text-decoration:line-through;',
  code: 'font-family:monospace;white-space:pre-wrap;',
  pre: 'font-family:monospace;white-space:pre-wrap;',
}

const ownLine = /^(?:p|div|li|h[1-6]|blockquote|pre|ul|ol|table|tbody|tr)$/
const ownCell = /^t[dh]$/

/** Turns nested nodes into a flat list of runs, with gaps between paragraphs, list items and cells. */
export function toTextRuns(
  nodes: readonly RichTextNode[],
  style = '',
  action?: LinkAction,
  keepWhitespace = false,
): TextRun[] {
  const runs: TextRun[] = []
  let lineHasText = false
  let gap: '' | ' ' | '\n' = ''
  const widenGap = (name: RichTextTag) => {
    if (ownLine.test(name)) gap = '\n'
    else if (ownCell.test(name)) gap ||= ' '
  }

  const walk = (nodes: readonly RichTextNode[], style: string, action?: LinkAction, asTyped = false) => {
    for (const node of nodes) {
      if (node.type === 'text') {
        if (node.text.trim()) {
          if (gap && lineHasText) runs.push({ text: gap, style })
          gap = ''
          lineHasText = true
        }
        const text = asTyped ? node.text : node.text.replace(/\s+/g, ' ')
        runs.push({ text, style, ...(action && { action }) })
      } else if (node.name === 'br') {
        runs.push({ text: '\n', style })
        lineHasText = false
      } else {
        widenGap(node.name)
        const isCode = node.name === 'pre' || node.name === 'code'
        const ownStyle = style + (emphasis[node.name] ?? '')
        walk(node.children, ownStyle, node.action ?? action, asTyped || isCode)
        widenGap(node.name)
      }
    }
  }
  walk(nodes, style, action, keepWhitespace)
  return runs
}
