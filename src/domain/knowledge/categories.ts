import { knowledgeBaseApi } from '@/api/knowledge/bases'
import { firstText } from '@/core/records'

export interface Category {
  value: string
  label: string
}

const pageSize = 100
/** Nobody looks through more of them on a phone. */
const mostPages = 49

/** What the documents of a knowledge base are sorted into. */
export async function readCategories(baseId: string, signal?: AbortSignal): Promise<Category[]> {
  const found = new Map<string, Category>()
  for (let page = 1; page <= mostPages; page++) {
    const { list, total } = await knowledgeBaseApi.listTags(baseId, { page, page_size: pageSize }, signal)
    for (const { id, name } of list)
      found.set(firstText(id), { value: firstText(id), label: firstText(name) })
    if (!list.length || found.size >= total) break
  }
  return [...found.values()]
}
