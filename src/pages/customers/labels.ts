import { recordOf, recordsOf } from '@/core/records'
import type { Named } from './query'

/** Reads the tags, which the server sends as a tree. An entry that has children is a group of tags, not a tag. */
export const readLabels = (answer: unknown): Named[] => leavesOf(recordOf(answer).list)

const leavesOf = (entries: unknown): Named[] =>
  recordsOf(entries).flatMap((entry) => {
    const below = leavesOf(entry.children)
    const id = Number(entry.ID || entry.id) || 0
    return below.length || !id ? below : [{ id, name: String(entry.name ?? '') }]
  })
