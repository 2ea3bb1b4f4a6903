import { resourceListUrl } from '@/domain/resources/routes'
import { goBack, pageStack, redirectPage } from '@/platform/pages'

/** Goes back to the page from which the user opened the record. If there is none, opens the list. */
export const leaveRecord = (resource: string, parent = ''): Promise<void> =>
  pageStack().length > 1 ? goBack() : redirectPage(resourceListUrl(resource, parent))
