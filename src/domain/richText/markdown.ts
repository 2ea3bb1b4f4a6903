/** This file reads simple Markdown, as in the replies of bots and in knowledge bases. */
import { htmlToRichNodes } from './htmlToRichNodes'
import type { RichTextNode } from './nodes'

export type MarkdownBlock =
  | { kind: 'paragraph' | 'code' | 'list'; text: string }
  | { kind: 'heading'; text: string; level: number }
  /** The first row is the header. */
  | { kind: 'table'; rows: string[][] }
  /** A question, numbered from 1, with its answer. */
  | { kind: 'faq'; text: string; number: number; blocks: MarkdownBlock[] }

const codeFence = /^\s*```/
const heading = /^(#{1,6})\s+(\S.*)$/s
const tableSeparator = /^\s*(?:\|\s*)?:?-{3}/
const listItem = /^\s*(?:[-*+]|\d+[.)])\s/

/** With `withQuestions`, a heading that asks a question and the blocks of its answer become one "faq" block. */
export function parseMarkdownBlocks(text = '', withQuestions = false): MarkdownBlock[] {
  const lines = text.replaceAll('\r\n', '\n').split('\n')
  const blocks: MarkdownBlock[] = []
  let paragraph: string[] = []
  const endParagraph = () => {
    if (paragraph.length) blocks.push({ kind: 'paragraph', text: paragraph.join('\n') })
    paragraph = []
  }
  for (let at = 0; at < lines.length;) {
    const line = lines[at] ?? ''
    const found = readBlock(lines, at)
    if (found || !line.trim()) endParagraph()
    else paragraph.push(line)
    if (found) blocks.push(found.block)
    at = found?.next ?? at + 1
  }
  endParagraph()
  return withQuestions ? groupQuestions(blocks) : blocks
}

/** The block that begins at line `start`, and the next line after it. Undefined for blank lines and paragraphs. */
function readBlock(
  lines: readonly string[],
  start: number,
): { block: MarkdownBlock; next: number } | undefined {
  const line = lines[start] ?? ''
  const endOfRun = (from: number, belongs: (line: string) => boolean) => {
    let end = from
    while (end < lines.length && belongs(lines[end] ?? '')) end += 1
    return end
  }

  if (codeFence.test(line)) {
    const end = endOfRun(start + 1, (other) => !codeFence.test(other))
    return { block: { kind: 'code', text: lines.slice(start + 1, end).join('\n') }, next: end + 1 }
  }
  const [, marks, title] = heading.exec(line) ?? []
  if (marks && title) {
    return { block: { kind: 'heading', text: title, level: marks.length }, next: start + 1 }
  }
  if (line.includes('|') && tableSeparator.test(lines[start + 1] ?? '')) {
    const end = endOfRun(start + 2, (other) => other.includes('|'))
    const rows = [line, ...lines.slice(start + 2, end)].map(splitTableRow)
    return { block: { kind: 'table', rows }, next: end }
  }
  if (listItem.test(line)) {
    const end = endOfRun(start + 1, (other) => listItem.test(other))
    return { block: { kind: 'list', text: lines.slice(start, end).join('\n') }, next: end }
  }
  return undefined
}

/** The cells of one row of a table. A pipe after a backslash is part of the text. */
export function splitTableRow(line: string): string[] {
  // Don't use a lookbehind: on older phones it is a syntax error, and the pages with this code wouldn't load at all.
  return line
    .trim()
    .replaceAll('\\|', '\0')
    .replace(/^\||\|$/g, '')
    .split('|')
    .map((cell) => cell.replaceAll('\0', '|').trim())
}

interface ListItem {
  /** The indentation in steps of two spaces. */
  depth: number
  marker: string
  text: string
}

/** The items of a list block. */
export function splitListItems(list: string): ListItem[] {
  return list.split('\n').map((line) => {
    const [, indent = '', marker = '', text = ''] = /^(\s*)(\S+)\s+(.*)$/s.exec(line) ?? []
    return { depth: Math.min(4, indent.replaceAll('\t', '  ').length >> 1), marker, text }
  })
}

function groupQuestions(blocks: readonly MarkdownBlock[]): MarkdownBlock[] {
  const grouped: MarkdownBlock[] = []
  let answer: MarkdownBlock[] | undefined
  let count = 0
  for (const block of blocks) {
    if (block.kind === 'heading' && isQuestion(block.text, block.level)) {
      answer = []
      count += 1
      grouped.push({ kind: 'faq', text: block.text, number: count, blocks: answer })
    } else if (answer && !(block.kind === 'heading' && block.level <= 2)) {
      answer.push(block)
    } else {
      answer = undefined
      grouped.push(block)
    }
  }
  return grouped
}

const isQuestion = (title: string, level: number) =>
  /[?？]$/.test(title.trimEnd()) || (level >= 2 && /^q\s*\d*[.、:：\s]/i.test(title))

/** Formats code, strong text and line breaks. Everything else is shown as typed, including other Markdown and HTML. */
export function markdownToRichNodes(text: string): RichTextNode[] {
  return htmlToRichNodes(
    text
      .replaceAll('&', '&amp;')
      .replaceAll('<', '&lt;')
      .replaceAll('>', '&gt;')
      .replace(/`([^`]+)`/g, '<code>$1</code>')
      .replace(/\*\*([^*]+)\*\*/g, '<strong>$1</strong>')
      .replaceAll('\n', '<br>'),
  )
}
