import type { ManagedTag, TagGroup } from '@/domain/tags/record'
import { translate } from '@/i18n/translate'
import { tagWorkspaceText } from './texts'

/** Only the staff's own tags may be changed by them. */
export const isEditable = ({ source, manualEditable }: ManagedTag): boolean =>
  source === 'MANUAL' && manualEditable

const maxName = 50
const maxDescription = 200

interface CatalogTexts {
  name: string
  alias?: string
  description?: string
}

/** What is wrong with typed texts; empty when nothing is. */
export function findTextProblem({ name, alias = '', description = '' }: CatalogTexts): string {
  if (!name.trim()) return translate('mobile.required')
  const isFine =
    name.trim().length <= maxName && alias.length <= maxName && description.length <= maxDescription
  return isFine ? '' : tagWorkspaceText('required')
}

/** Two groups with one name couldn't be told apart. A group may keep its own. */
export const isNameTaken = (groups: readonly TagGroup[], name: string, own?: string): boolean =>
  groups.some(({ groupName, groupCode }) => groupName === name.trim() && groupCode !== own)

export const selectionText = ({ selectionMode }: TagGroup): string =>
  tagWorkspaceText(selectionMode === 'SINGLE' ? 'management.single' : 'management.multiple')
