import { resourceListUrl } from '@/domain/resources/routes'
import { goBackTo, pageStack, redirectPage } from '@/platform/pages'

/** Goes from a record to its list. Usually, the page with the list is still open and keeps its scroll position. */
export function showList(resource: string): Promise<void> {
  const list = resourceListUrl(resource)
  const below = pageStack().findLast(({ address }) => address === list)
  return below ? goBackTo(below) : redirectPage(list)
}
