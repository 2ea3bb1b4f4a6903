import { resourceListUrl } from '@/domain/resources/routes'
import { goBack, pageStack, redirectPage } from '@/platform/pages'

/** From a record that is gone to the list that it stood in, which is mostly the page below. */
export function showList(resource: string): Promise<void> {
  const list = resourceListUrl(resource)
  return pageStack().at(-2)?.address === list ? goBack() : redirectPage(list)
}
