import { inCurrentLocale } from '@/i18n/translate'
import { systemTagGroups, systemTags, type SystemTagEntry } from './systemTags'

/** Tags are searched like all other lists. */
export { matchesSearch as matchesTagKeyword } from '@/core/matchesSearch'

interface TagWords {
  name: string
  description: string
}

/** The name and description of a system tag in the user's language. Undefined for all other tags. */
export const systemTagText = (groupCode: unknown, tagCode: unknown) =>
  inWords(ownEntry(ownEntry(systemTags, groupCode), tagCode))

export const systemGroupText = (groupCode: unknown) => inWords(ownEntry(systemTagGroups, groupCode))

/** Looks up a code from the server. Ignores names that every object inherits, such as "constructor". */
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

/** The fields that can contain a tag's name. The server's answers differ in which of these fields they have. */
interface NamedTag {
  groupCode?: unknown
  tagCode?: unknown
  alias?: unknown
  tagName?: unknown
  name?: unknown
}

/** The name to show for a tag. System tags are translated into the user's language. */
export function tagDisplayName({ groupCode, tagCode, alias, tagName, name }: NamedTag): string {
  return String(systemTagText(groupCode, tagCode)?.name || alias || tagName || name || '')
}
