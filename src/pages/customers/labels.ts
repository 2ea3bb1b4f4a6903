import { isRecord } from '@/core/records'
import type { Named } from './query'

/** The tags of the list, which come as a tree: whatever has something below it is a group. */
export function readLabels(answer: unknown): Named[] {
  return isRecord(answer) ? leavesOf(answer.list) : []
}

const leavesOf = (entries: unknown): Named[] =>
  (Array.isArray(entries) ? entries : []).filter(isRecord).flatMap((entry) => {
    const below = leavesOf(entry.children)
    const id = Number(entry.ID || entry.id) || 0
    return below.length || !id ? below : [{ id, name: String(entry.name ?? '') }]
  })
