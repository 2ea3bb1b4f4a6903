import { matchesSearch } from '@/core/matchesSearch'
import type { Member } from '@/domain/members/record'

export interface Candidate {
  member: Member
  /** The kind of account and the roles. */
  labels: readonly string[]
}

/** Whether a candidate matches everything that the user typed. */
export function fits(
  { member: { name, email, phone }, labels }: Candidate,
  words: { name: string; role: string; contact: string },
): boolean {
  return (
    matchesSearch(words.name, name) &&
    matchesSearch(words.role, ...labels) &&
    matchesSearch(words.contact, email, phone)
  )
}
