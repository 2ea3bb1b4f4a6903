import { type KnowledgeDocument, stateOf } from './knowledge.ts'

export interface WikiPage {
  slug: string
  title: string
  summary: string
  content: string
  updated_at: string
}

/** The wiki pages that the platform writes from the processed documents. */
export function wikiOf(documents: readonly KnowledgeDocument[]): WikiPage[] {
  const read = documents.filter((document) => stateOf(document) === 'completed')
  return read.map(({ id, title, text, updated_at }, index) => {
    const name = title.replace(/\.\w+$/, '')
    const next = read[(index + 1) % read.length]
    return {
      slug: `${index % 3 ? 'entity' : 'concept'}/${id}`,
      title: name,
      summary: text.replace(/<[^>]*>|[#*]/g, '').slice(0, 120),
      content: `# ${name}\n\n${text.replace(/<[^>]*>/g, ' ').slice(0, 1500)}\n\n## See also\n\n- ${next?.title ?? ''}`,
      updated_at,
    }
  })
}

export const graphOf = (pages: readonly WikiPage[]) => ({
  nodes: pages.map(({ slug, title }) => ({ slug, title })),
  edges: pages.flatMap(({ slug }, index) => {
    const target = pages[index + 1]?.slug ?? 'entity/removed'
    return [{ source: slug, target }]
  }),
})

interface Span {
  span_id: string
  name: string
  status: string
  duration_ms?: number
  error_message?: string
  children: Span[]
}

const steps = ['Read file', 'Split into chunks', 'Write summary', 'Build index', 'Update wiki']

/** The steps in which a document was processed. To test deeply nested steps, the "Fabric handbook" has 17 levels. */
export function traceOf(document: KnowledgeDocument) {
  const state = stateOf(document)
  if (state === 'draft') return { trace: null }
  const finished = { completed: steps.length, processing: 2, failed: 1, cancelled: 1, pending: 0 }[state]
  const children = steps.slice(0, finished + 1).map((name, index): Span => {
    const isDone = index < finished
    const status = isDone
      ? 'success'
      : ({ processing: 'running', failed: 'failed' }[state as string] ?? state)
    return {
      span_id: `${document.id}-${index}`,
      name,
      status,
      children: document.id === 'doc-handbook' && index === 1 ? [nested(17)] : [],
      ...(isDone && { duration_ms: index * 340 }),
      ...(status === 'failed' && { error_message: 'The file could not be read' }),
    }
  })
  return {
    trace: { span_id: document.id, name: 'Process document', status: state, children },
    ...(state === 'failed' && { last_error: { message: 'Processing stopped at “Split into chunks”' } }),
  }
}

const nested = (levels: number): Span => ({
  span_id: `level-${levels}`,
  name: `Section ${18 - levels}`,
  status: 'success',
  duration_ms: 12,
  children: levels > 1 ? [nested(levels - 1)] : [],
})
