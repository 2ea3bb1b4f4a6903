import type { ManagedTag, TagGroup } from '@/domain/tags/record'
import { commonText } from '@/i18n/firstTexts'
import { tagWorkspaceText } from './texts'

export const isEditable = ({ source, manualEditable }: ManagedTag): boolean =>
  source === 'MANUAL' && manualEditable

const maxName = 50
const maxDescription = 200

interface CatalogTexts {
  name: string
  alias?: string
  description?: string
}

/** The error message for texts that the user typed; empty if they are valid. */
export function findTextProblem({ name, alias = '', description = '' }: CatalogTexts): string {
  if (!name.trim()) return commonText('required')
  const isFine = fits(name.trim(), maxName) && fits(alias, maxName) && fits(description, maxDescription)
  return isFine ? '' : tagWorkspaceText('required')
}

/** Counts an emoji as one character, like the fields of the form. */
const fits = (text: string, limit: number) => [...text].length <= limit

/** Whether another group has this name already. `own` is the code of the group that is being renamed. */
export const isNameTaken = (groups: readonly TagGroup[], name: string, own?: string): boolean =>
  groups.some(({ groupName, groupCode }) => groupName === name.trim() && groupCode !== own)

export const selectionText = ({ selectionMode }: TagGroup): string =>
  tagWorkspaceText(selectionMode === 'SINGLE' ? 'management.single' : 'management.multiple')
