import { formText } from '@/components/forms/texts'
import type { OnlineDocument } from '@/domain/knowledge/document'

export const longestTitle = 120
const longestText = 50_000

export function isTitle(title: string): boolean {
  const { length } = Array.from(title.trim())
  return length > 0 && length <= longestTitle
}

/** Why the document can't be saved. Empty if it can. */
export function findProblem({ title, content }: Pick<OnlineDocument, 'title' | 'content'>): string {
  if (!isTitle(title) || !content.trim()) return 'mobile.required'
  return content.length > longestText ? formText('textTooLong', { limit: longestText }) : ''
}
