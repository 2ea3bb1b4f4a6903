import { resourceListUrl } from '@/domain/resources/routes'
import { goBackTo, pageStack, redirectPage } from '@/platform/pages'

/** Goes from a record to its list. Usually that is still open below and keeps its position. */
export function showList(resource: string): Promise<void> {
  const list = resourceListUrl(resource)
  const below = pageStack().findLast(({ address }) => address === list)
  return below ? goBackTo(below) : redirectPage(list)
}
