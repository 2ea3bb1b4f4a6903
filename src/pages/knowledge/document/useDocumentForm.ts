import { computed, reactive } from 'vue'
import { useLoad } from '@/core/useLoad'
import { readCategories } from '@/domain/knowledge/categories'
import type { OnlineDocument } from '@/domain/knowledge/document'
import { documentWord } from '@/domain/knowledge/documentTexts'
import { translate } from '@/i18n/translate'

export const longestTitle = 120
const longestText = 50_000

/** Loads the categories for the form of a document, and checks its values. */
export function useDocumentForm(
  baseId: string,
  values: Pick<OnlineDocument, 'title' | 'content' | 'category'>,
) {
  const categories = useLoad(
    (signal) => {
      if (!baseId) throw new Error('mobile.emptyResponse')
      return readCategories(baseId, signal)
    },
    { menu: 'knowledge' },
  )
  void categories.load()
  const options = computed(() => [
    { value: '', label: documentWord('document.uncategorized') },
    ...(categories.answer ?? []),
  ])

  /** Whether title and category can be saved. */
  const isNamed = computed(() => {
    const { title, category } = values
    const length = Array.from(title.trim()).length
    return length > 0 && length <= longestTitle && options.value.some(({ value }) => value === category)
  })

  /** Why the document can't be saved. Empty if it can. */
  function findProblem(): string {
    const { content } = values
    if (!isNamed.value || !content.trim()) return 'mobile.required'
    return content.length > longestText ? translate('mobile.textTooLong', { limit: longestText }) : ''
  }

  return reactive({ categories, options, isNamed, findProblem })
}
