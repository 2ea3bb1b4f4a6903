import type { Member } from '@/domain/members/record'

export interface Candidate {
  member: Member
  /** What kind of account it is, and its roles. */
  labels: readonly string[]
}

/** Whether somebody is meant by all that was typed. */
export function fits(
  { member: { name, email, phone }, labels }: Candidate,
  words: { name: string; role: string; contact: string },
): boolean {
  const has = (texts: readonly string[], typed: string) => {
    const part = typed.trim().toLocaleLowerCase()
    return !part || texts.some((text) => text.toLocaleLowerCase().includes(part))
  }
  return has([name], words.name) && has(labels, words.role) && has([email, phone], words.contact)
}
