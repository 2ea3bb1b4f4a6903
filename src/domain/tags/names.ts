import { inCurrentLocale } from '@/i18n/translate'
import { systemTagGroups, systemTags, type SystemTagEntry } from './systemTags'

interface TagWords {
  name: string
  description: string
}

/** What the platform's own tags are called in the user's language; undefined for all others. */
export const systemTagText = (groupCode: unknown, tagCode: unknown) =>
  inWords(ownEntry(ownEntry(systemTags, groupCode), tagCode))

export const systemGroupText = (groupCode: unknown) => inWords(ownEntry(systemTagGroups, groupCode))

/** Codes come from the server: "constructor" is none of ours. */
const ownEntry = <Entry>(
  entries: Readonly<Record<string, Entry>> | undefined,
  code: unknown,
): Entry | undefined =>
  entries && typeof code === 'string' && Object.hasOwn(entries, code) ? entries[code] : undefined

function inWords(entry: SystemTagEntry | undefined): TagWords | undefined {
  if (!entry) return undefined
  const [name, description] = entry.map(inCurrentLocale)
  return { name: name ?? '', description: description ?? '' }
}

/** A tag as pickers and records of customers hold it. */
interface NamedTag {
  groupCode?: unknown
  tagCode?: unknown
  alias?: unknown
  tagName?: unknown
  name?: unknown
}

/** The name to show for a tag: the user's language for system tags, else what the staff called it. */
export function tagDisplayName({ groupCode, tagCode, alias, tagName, name }: NamedTag): string {
  return String(systemTagText(groupCode, tagCode)?.name || alias || tagName || name || '')
}

/** Whether one of the texts contains what was typed. Blank matches everything. */
export function matchesTagKeyword(keyword: string, ...texts: unknown[]): boolean {
  const wanted = keyword.trim().toLocaleLowerCase()
  return (
    !wanted || texts.some((text) => typeof text === 'string' && text.toLocaleLowerCase().includes(wanted))
  )
}
