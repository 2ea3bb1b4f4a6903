import { resourceListUrl } from '@/domain/resources/routes'
import { goBackOr } from '@/platform/pages'

/** Goes back to the page from which the user opened the record. If there is none, opens the list. */
export const leaveRecord = (resource: string, parent = ''): Promise<void> =>
  goBackOr(resourceListUrl(resource, parent))
