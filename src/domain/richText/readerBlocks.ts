/** Cuts a long text into blocks that a page draws one by one, so that pictures open and links can be tapped. */
import { embedded, htmlToPlainText, removeElements } from './htmlSyntax'
import { htmlToRichNodes, plainPixels, type ScaleLength } from './htmlToRichNodes'
import type { RichTextElement, RichTextNode } from './nodes'
import { type TextRun, toTextRuns } from './textRuns'

/** A picture; or one node to be shown as it is; or runs of text, of which some can be tapped. */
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

/** One section for each h2 and h3 heading, and one for what stands before the first. */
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
  return cutOutPictures(removeElements(html, embedded)).flatMap((piece) => {
    const nodes = htmlToRichNodes(piece, scale)
    const images = findPictures(nodes)
    return images.length
      ? images.map((image) => ({ nodes: [], image }))
      : nodes.flatMap((node) => toReaderBlocks(node, scale))
  })
}

/** Makes each picture a piece of its own, together with the figure that it stands in. */
function cutOutPictures(html: string): string[] {
  const pieces: string[] = []
  let done = 0
  const cutOut = (from: number, to: number) => {
    pieces.push(html.slice(done, from), html.slice(from, to))
    done = to
  }

  let figure: { start: number; pictures: [from: number, to: number][] } | undefined
  for (const tag of html.matchAll(/<(img|\/?figure)(?=[\s/>])[^>]*>?/gi)) {
    const name = tag[1]?.toLowerCase()
    const end = tag.index + tag[0].length
    if (name === 'img') {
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
  return [...pieces, html.slice(done)].filter(Boolean)
}

/** The addresses of the pictures at the top, and of those in a link there: a linked picture is still a picture. */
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
  const start = Number(list.attrs.start ?? 1)
  const style = `margin:${scale(10)} 0;line-height:1.8;padding-left:${scale(14)}`
  return list.children.filter(isListItem).map((item, position) => {
    const marker = list.name === 'ol' ? `${start + position}. ` : '• '
    return { nodes: [], runs: [{ text: marker, style: '' }, ...toTextRuns(item.children)], style }
  })
}

function divisionBlocks(division: RichTextElement, scale: ScaleLength): ReaderBlock[] {
  const blocks: ReaderBlock[] = []
  let gathered: RichTextNode[] = []
  const flush = () => {
    const runs = toTextRuns(gathered)
    // The line breaks between the tags of the source are no text to show.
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
