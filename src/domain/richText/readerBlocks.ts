/** This file splits a long text into blocks, so that users can tap the pictures and links in it. */
import { attributeReader, embedded, htmlToPlainText, removeElements } from './htmlSyntax'
import { htmlToRichNodes, plainPixels, type ScaleLength } from './htmlToRichNodes'
import type { RichTextElement, RichTextNode } from './nodes'
import { type TextRun, toTextRuns } from './textRuns'

/** A block is a picture, a node without links, or a text in pieces (`runs`), each of which can be a link. */
export type ReaderBlock =
  | { nodes: []; image: string; runs?: undefined; style?: undefined }
  | { nodes: [RichTextNode]; image?: undefined; runs?: undefined; style?: undefined }
  | { nodes: []; image?: undefined; runs: TextRun[]; style: string }

export interface ReaderSection {
  id: string
  title: string
  nodes: RichTextNode[]
  blocks: ReaderBlock[]
}

/** One section for each h2 and h3 heading, and one for the text before the first heading. */
export function splitReaderSections(html: string, scale = plainPixels): ReaderSection[] {
  return removeElements(html, embedded)
    .split(/(?=<h[23][\s/>])/i)
    .filter(Boolean)
    .map((section, position) => ({
      id: `reader-section-${position}`,
      title: htmlToPlainText(/<(h[23])(?=[\s/>])[^>]*>(.*?)<\/\1\s*>/is.exec(section)?.[2]),
      nodes: htmlToRichNodes(section, scale),
      blocks: htmlToReaderBlocks(section, scale),
    }))
}

export function htmlToReaderBlocks(html: string, scale = plainPixels): ReaderBlock[] {
  return cutOutPictures(removeElements(html, embedded)).flatMap((piece, at) => {
    const nodes = htmlToRichNodes(piece, scale)
    const images = at % 2 ? findPictures(nodes) : []
    return images.length
      ? images.map((image) => ({ nodes: [], image }))
      : nodes.flatMap((node) => toReaderBlocks(node, scale))
  })
}

/**
 * Splits the HTML at its pictures. The pieces alternate: text, picture, text and so on. A picture inside a figure is
 * cut out with the whole figure. A list that contains a picture continues after the picture with the next number.
 * Pictures inside tables aren't cut out, because that would break the table.
 */
function cutOutPictures(html: string): string[] {
  const pieces: string[] = []
  const lists: { name: string; next: number }[] = []
  let tables = 0
  let done = 0
  let reopened = ''
  const takeText = (to: number) => {
    const text = html.slice(done, to)
    pieces.push(reopened && htmlToPlainText(text) ? reopened + text : text)
  }
  const cutOut = (from: number, to: number) => {
    takeText(from)
    pieces.push(html.slice(from, to))
    reopened = lists
      .slice(0, deepestList)
      .map(({ name, next }) => `<${name} start="${next}">`)
      .join('')
    done = to
  }

  let figure: { start: number; pictures: [from: number, to: number][] } | undefined
  for (const tag of html.matchAll(/<(img|\/?(?:figure|table|ol|ul|li))(?=[\s/>])[^>]*>?/gi)) {
    const name = tag[1]?.toLowerCase() ?? ''
    const end = tag.index + tag[0].length
    const list = lists.at(-1)
    if (name === 'table') tables++
    else if (name === '/table') tables = Math.max(0, tables - 1)
    else if (name === 'ol' || name === 'ul')
      lists.push({ name, next: Number.parseInt(attributeReader(tag[0])('start'), 10) || 1 })
    else if (name === '/ol' || name === '/ul') lists.pop()
    else if (name === 'li' && list) list.next++
    else if (tables || name.endsWith('li')) continue
    else if (name === 'img') {
      if (figure) figure.pictures.push([tag.index, end])
      else cutOut(tag.index, end)
    } else if (name === '/figure') {
      if (figure?.pictures.length) cutOut(figure.start, end)
      figure = undefined
    } else if (!figure?.pictures.length) {
      figure = { start: tag.index, pictures: [] }
    }
  }
  for (const [from, to] of figure?.pictures ?? []) cutOut(from, to)
  takeText(html.length)
  return pieces
}

/**
 * The maximum number of nested lists that continue after a picture. Ordinary texts have fewer. An attacker's text may
 * have thousands, and opening all of them again after each picture would take very long.
 */
const deepestList = 5

/** The addresses of the pictures in this list of nodes, and of those directly inside its links. */
const findPictures = (nodes: readonly RichTextNode[]): string[] =>
  nodes.flatMap((node) => {
    if (node.type === 'text') return []
    return node.action ? findPictures(node.children) : (node.attrs.src ?? [])
  })

const blockLevelTags = /^(?:p|div|li|h[1-6]|blockquote|pre|ul|ol)$/

const isBlockLevel = (node: RichTextNode): node is RichTextElement =>
  node.type !== 'text' && blockLevelTags.test(node.name)

const isListItem = (node: RichTextNode): node is RichTextElement => node.type !== 'text' && node.name === 'li'

const holdsAction = (node: RichTextNode): boolean =>
  node.type !== 'text' && (node.action !== undefined || node.children.some(holdsAction))

function toReaderBlocks(node: RichTextNode, scale: ScaleLength): ReaderBlock[] {
  if (node.type === 'text' || !holdsAction(node)) return [{ nodes: [node] }]
  if (node.name === 'ol' || node.name === 'ul') return listBlocks(node, scale)
  if (node.name === 'div' && node.children.some(isBlockLevel)) return divisionBlocks(node, scale)

  const runs = toTextRuns(node.children, '', node.action, node.name === 'pre')
  const style = node.attrs.style ?? `margin:${scale(10)} 0;line-height:1.8;word-break:break-word`
  return [{ nodes: [], runs, style }]
}

function listBlocks(list: RichTextElement, scale: ScaleLength): ReaderBlock[] {
  let number = Number(list.attrs.start ?? 1)
  const style = `margin:${scale(10)} 0;line-height:1.8;padding-left:${scale(14)}`
  return list.children.flatMap((child): ReaderBlock[] => {
    const runs = toTextRuns(isListItem(child) ? child.children : [child])
    // This child isn't an item, but perhaps a line break between items or the rest of an item split at a picture.
    if (!isListItem(child)) return runs.some(({ text }) => text.trim()) ? toReaderBlocks(child, scale) : []
    const marker = list.name === 'ol' ? `${number++}. ` : '• '
    return [{ nodes: [], runs: [{ text: marker, style: '' }, ...runs], style }]
  })
}

function divisionBlocks(division: RichTextElement, scale: ScaleLength): ReaderBlock[] {
  const blocks: ReaderBlock[] = []
  let gathered: RichTextNode[] = []
  const flush = () => {
    const runs = toTextRuns(gathered)
    // Skip texts that are only the line breaks between tags.
    if (runs.some((run) => run.text.trim())) blocks.push({ nodes: [], runs, style: 'line-height:1.8' })
    gathered = []
  }
  for (const child of division.children) {
    if (!isBlockLevel(child)) {
      gathered.push(child)
      continue
    }
    flush()
    for (const block of toReaderBlocks(child, scale)) blocks.push(block)
  }
  flush()
  return blocks
}
