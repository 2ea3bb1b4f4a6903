import { resourceListUrl } from '@/domain/resources/routes'
import { goBack, pageStack, redirectPage } from '@/platform/pages'

/** Back to where the record was opened, or to its list when it was opened by its address. */
export const leaveRecord = (resource: string, parent = ''): Promise<void> =>
  pageStack().length > 1 ? goBack() : redirectPage(resourceListUrl(resource, parent))
