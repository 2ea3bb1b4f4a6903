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
  const has = (texts: readonly string[], typed: string) => {
    const part = typed.trim().toLocaleLowerCase()
    return !part || texts.some((text) => text.toLocaleLowerCase().includes(part))
  }
  return has([name], words.name) && has(labels, words.role) && has([email, phone], words.contact)
}
