import { knowledgeBaseApi } from '@/api/knowledge/bases'
import { readAllPages } from '@/core/allPages'
import { firstText } from '@/core/records'

export interface Category {
  value: string
  label: string
}

/** The categories for the documents of a knowledge base. */
export const readCategories = (baseId: string, signal?: AbortSignal): Promise<Category[]> =>
  readAllPages(
    (page) => knowledgeBaseApi.listTags(baseId, { page, page_size: 100 }, signal),
    ({ id, name }) => ({ value: firstText(id), label: firstText(name) }),
    { idOf: ({ value }) => value },
  )
