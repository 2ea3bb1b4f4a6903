import { firstPictures } from '@/domain/icons/firstPictures'

/** The pictures of one icon by tone. Only icons of dangerous actions have a picture for `danger`. */
interface IconPictures {
  muted: string
  primary: string
  danger?: string
}

/**
 * All icons by name, as data URLs. At first, the set contains only the icons of the pages before the sign-in.
 * `loadIcons` adds the others before any other page is drawn.
 */
export const iconSet = new Map<string, IconPictures>(Object.entries(firstPictures))

export async function loadIcons(): Promise<void> {
  const { pictures } = await import('@/domain/icons/pictures')
  for (const [name, tones] of Object.entries(pictures)) iconSet.set(name, tones)
}

const iconAliases: ReadonlyMap<string, string> = new Map([
  ['folder', 'book'],
  ['chevron-right', 'arrow'],
  ['chevron-left', 'back'],
  ['chevron-down', 'down'],
  // `UiIcon` turns these two upside down.
  ['up', 'down'],
  ['chevron-up', 'down'],
  ['bill', 'order'],
  ['message', 'chat'],
  ['heart', 'star'],
  ['checkCircle', 'check'],
])

/** The picture to show. Unknown names get the icon "apps". For other tones, `UiIcon` recolours the muted picture. */
export function iconPicture(name: string, tone: string): string {
  const pictures: IconPictures = iconSet.get(iconAliases.get(name) ?? name) ?? firstPictures.apps
  const ownTone = tone === 'primary' || tone === 'danger' ? pictures[tone] : undefined
  return ownTone ?? pictures.muted
}
