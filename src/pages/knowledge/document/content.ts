import { firstText, isRecord, recordOf, type UnknownRecord } from '@/core/records'

/** One of the pieces that the bots search. */
export const readChunk = (raw: UnknownRecord) => ({ id: firstText(raw.id), content: firstText(raw.content) })

const longestOverlap = 220
const shortestOverlap = 24

/**
 * The text that was cut into chunks. Each chunk begins with the end of the one before; what they share by accident is
 * shorter.
 */
export function mergeChunkText(chunks: readonly { content: string }[]): string {
  let text = ''
  for (const chunk of chunks) {
    const next = chunk.content.trim()
    if (!next) continue
    let overlap = Math.min(longestOverlap, text.length, next.length)
    while (overlap >= shortestOverlap && !text.endsWith(next.slice(0, overlap))) overlap--
    const isJoined = overlap >= shortestOverlap
    text += isJoined ? next.slice(overlap) : text ? `\n\n${next}` : next
  }
  return text.trim()
}

/** A text that is laid out as a web page. */
export const isHtml = (text: string): boolean => /<\/?(?:p|div|h[1-6]|table|ul|ol|pre|img)\b/i.test(text)

export interface Stage {
  id: string
  /** 0 for the whole. */
  depth: number
  name: string
  status: string
  error: string
  /** Milliseconds, as far as it is known. */
  duration: number | undefined
}

const mostStages = 101
const deepest = 15

/** The steps in which a document was processed, each followed by those that it consists of. */
export function flattenPipeline(trace: unknown): Stage[] {
  const stages: Stage[] = []
  function add(span: UnknownRecord, depth: number) {
    if (depth > deepest || stages.length >= mostStages) return
    const { span_id: id, name, status, error_message: error, duration_ms: duration, children } = span
    stages.push({
      id: firstText(id, stages.length),
      depth,
      name: firstText(name),
      status: firstText(status),
      error: firstText(error),
      duration: typeof duration === 'number' ? duration : undefined,
    })
    if (Array.isArray(children)) for (const child of children.filter(isRecord)) add(child, depth + 1)
  }
  if (isRecord(trace)) add(trace, 0)
  return stages
}

/** How a document was processed, and why that failed. */
export const readPipeline = ({ trace, last_error: error }: UnknownRecord) => ({
  stages: flattenPipeline(trace),
  error: firstText(recordOf(error).message),
})
