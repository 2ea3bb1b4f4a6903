import { firstPictures } from '@/domain/icons/firstPictures'

/** The pictures of one glyph by tone. Few glyphs stand for something dangerous. */
interface IconPictures {
  muted: string
  primary: string
  danger?: string
}

/**
 * Every icon by its name, as pictures that need no file. At first the set holds only what the pages before the sign-in
 * draw: `loadIcons` brings the others before any other page is drawn.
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
  // These two are drawn upside down.
  ['up', 'down'],
  ['chevron-up', 'down'],
  ['bill', 'order'],
  ['message', 'chat'],
  ['heart', 'star'],
  ['checkCircle', 'check'],
])

/** The picture to show. Unknown names show the apps; tones without a picture of their own recolour the muted one. */
export function iconPicture(name: string, tone: string): string {
  const pictures: IconPictures = iconSet.get(iconAliases.get(name) ?? name) ?? firstPictures.apps
  const ownTone = tone === 'primary' || tone === 'danger' ? pictures[tone] : undefined
  return ownTone ?? pictures.muted
}
