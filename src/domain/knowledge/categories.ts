import { knowledgeBaseApi } from '@/api/knowledge/bases'
import { eachPage } from '@/core/allPages'
import { firstText } from '@/core/records'

export interface Category {
  value: string
  label: string
}

/**
 * The categories for the documents of a knowledge base. If the server counts more than it sends, this returns what it
 * sends: without any category, no document could be saved.
 */
export async function readCategories(baseId: string, signal?: AbortSignal): Promise<Category[]> {
  const names = new Map<string, string>()
  for await (const { rows } of eachPage((page) =>
    knowledgeBaseApi.listTags(baseId, { page, page_size: 100 }, signal),
  ))
    for (const { id, name } of rows) names.set(firstText(id), firstText(name))
  return [...names].map(([value, label]) => ({ value, label }))
}
