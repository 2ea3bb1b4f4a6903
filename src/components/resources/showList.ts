import { resourceListUrl } from '@/domain/resources/routes'
import { goBackTo, pageStack, redirectPage } from '@/platform/pages'

/** From a record to the list that it stands in, which is mostly open below. */
export function showList(resource: string): Promise<void> {
  const list = resourceListUrl(resource)
  const below = pageStack().findLast(({ address }) => address === list)
  return below ? goBackTo(below) : redirectPage(list)
}
