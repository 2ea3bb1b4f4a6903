import { onScopeDispose, ref } from 'vue'
import { onPageScroll, scrollPageTo } from '@/platform/pages'

export const sections = [
  { id: 'portrait', label: 'mobile.cvProfile' },
  { id: 'intent', label: 'mobile.cvIntent' },
  { id: 'basic', label: 'mobile.cvBasic' },
  { id: 'note', label: 'mobile.cvNotes' },
] as const
export type SectionId = (typeof sections)[number]['id']

/** Milliseconds between two looks at where the sections are. */
const rhythm = 80
/** A section counts as reached so far below the place where a jump to it ends. */
const ahead = 65

/**
 * Which section is being read, and the way to another. `places` gives the sections' elements, those that are drawn. Their
 * scroll margin keeps room for what stands at the top of the window.
 */
export function useSections(places: () => ReadonlyMap<SectionId, HTMLElement>) {
  const current = ref<SectionId>('portrait')
  /** From the place where a jump to it ends. */
  function distanceTo(id: SectionId) {
    const place = places().get(id)
    return place
      ? place.getBoundingClientRect().top - parseFloat(getComputedStyle(place).scrollMarginTop)
      : Infinity
  }

  function look() {
    const drawn = [...places().values()]
    // A covered page measures nothing.
    if (drawn.length && !drawn.some((place) => place.offsetHeight)) return
    const byPlace = sections
      .map(({ id }) => ({ id, distance: distanceTo(id) }))
      .filter(({ distance }) => distance <= ahead)
    current.value = byPlace.sort((one, other) => one.distance - other.distance).at(-1)?.id ?? 'portrait'
  }

  let timer: ReturnType<typeof setTimeout> | undefined
  onPageScroll(() => {
    timer ??= setTimeout(() => {
      timer = undefined
      look()
    }, rhythm)
  })
  onScopeDispose(() => clearTimeout(timer))

  function jumpTo(id: SectionId) {
    current.value = id
    scrollPageTo(scrollY + distanceTo(id), 250)
  }
  return { current, jumpTo }
}
