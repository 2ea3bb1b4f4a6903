import { readFileSync } from 'node:fs'
import type { SandboxLocale } from '../router.ts'

/**
 * A help article or a release note. Its file can use only these features of Markdown: headings (with `{#name}` for
 * links to them), lists, paragraphs of one line, bold words, links, and pictures by their ids.
 */
export interface Document {
  /** The first word of the heading: the id of an article, or the version of a release. */
  name: string
  title: string
  summary: string
  /** HTML, as the real server sends it. */
  body: string
}

export function readDocuments(file: string, locale: SandboxLocale): Document[] {
  const text = readFileSync(new URL(`./${file}.${locale}.md`, import.meta.url), 'utf8')
  return text
    .split(/^# /m)
    .slice(1)
    .map((document) => {
      const [heading = '', ...lines] = document.trim().split('\n')
      const [, name = '', title = ''] = /^(\S+) (.*)/.exec(heading) ?? []
      const summary = lines[0]?.startsWith('> ') ? lines.shift()?.slice(2) : ''
      return { name, title, summary: summary ?? '', body: toHtml(lines) }
    })
}

function toHtml(lines: readonly string[]): string {
  const blocks = lines.filter(Boolean).map((line) => {
    const [, marks, text, id] = /^(##+) (.*?)(?: \{#(.*)\})?$/.exec(line) ?? []
    if (marks) return `<h${marks.length}${id ? ` id="${id}"` : ''}>${inline(text)}</h${marks.length}>`
    if (line.startsWith('- ')) return `<ul><li>${inline(line.slice(2))}</li></ul>`
    if (/^\d+\. /.test(line)) return `<ol><li>${inline(line.replace(/^\d+\. /, ''))}</li></ol>`
    return line.startsWith('![') ? inline(line) : `<p>${inline(line)}</p>`
  })
  return blocks.join('\n').replaceAll('</ul>\n<ul>', '\n').replaceAll('</ol>\n<ol>', '\n')
}

const inline = (text = ''): string =>
  text
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replace(/!\[(.*?)\]\((.*?)\)/g, '<img data-asset-id="$2" src="/missing.png" alt="$1">')
    .replace(/\[(.*?)\]\((.*?)\)/g, '<a href="$2">$1</a>')
    .replace(/\*\*(.*?)\*\*/g, '<strong>$1</strong>')
