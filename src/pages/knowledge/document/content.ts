import { firstText, isRecord, recordOf, type UnknownRecord } from '@/core/records'

/** Reads a chunk. The server divides each document into chunks, which bots search. */
export const readChunk = (raw: UnknownRecord) => ({ id: firstText(raw.id), content: firstText(raw.content) })

const longestOverlap = 220
const shortestOverlap = 24

/**
 * Restores the text of a document from its chunks. A chunk usually begins with the end of the previous chunk. This
 * repetition is left out, unless it is shorter than `shortestOverlap` and so probably accidental.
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

export const isHtml = (text: string): boolean => /<\/?(?:p|div|h[1-6]|table|ul|ol|pre|img)\b/i.test(text)

export interface Stage {
  id: string
  /** 0 for the whole process, 1 for its steps, and so on. */
  depth: number
  name: string
  status: string
  error: string
  /** In milliseconds. Undefined if unknown. */
  duration: number | undefined
}

const mostStages = 101
const deepest = 15

/** Turns the nested steps of a document's processing into a flat list. Each step is followed by the steps inside it. */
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

/** The steps in which the server processed a document, and the error if it failed. */
export const readPipeline = ({ trace, last_error: error }: UnknownRecord) => ({
  stages: flattenPipeline(trace),
  error: firstText(recordOf(error).message),
})
