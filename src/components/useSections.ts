import { onScopeDispose, ref } from 'vue'
import { onPageScroll, scrollPageTo } from '@/platform/pages'

/** In milliseconds. While the user scrolls, the sections are measured at this interval. */
const rhythm = 80
/** In pixels. A section counts as reached when its top is this close to the place where a jump would put it. */
const ahead = 65

/**
 * Tells which section of a long page the user is reading, and jumps to others. `places` returns the elements of all
 * sections that are drawn. Their scroll margin keeps room for the header.
 *
 *   const places = new Map<Section, HTMLElement>()
 *   const { current, jumpTo } = useSections(() => places, 'basic')
 */
export function useSections<Id extends string>(places: () => ReadonlyMap<Id, HTMLElement>, first: Id) {
  const current = ref(first)
  /**
   * The section that the user has jumped to, until this section reaches the top of the screen. A short section at the
   * end of the page never reaches the top, but must still become the current one.
   */
  let wanted: Id | undefined
  /** How far the page must scroll down to reach a section, in pixels. Negative if the section is further up. */
  const distanceTo = (place: HTMLElement) =>
    place.getBoundingClientRect().top - parseFloat(getComputedStyle(place).scrollMarginTop)

  function look() {
    const drawn = [...places()]
    // While another page covers this one, all heights are 0: keep the current section.
    if (drawn.length && !drawn.some(([, place]) => place.offsetHeight)) return
    const inOrder = drawn
      .map(([id, place]) => ({ id, distance: distanceTo(place) }))
      .sort((one, other) => one.distance - other.distance)
    const reached = inOrder.findLast(({ distance }) => distance <= ahead)?.id ?? first
    if (inOrder.some(({ id, distance }) => id === wanted && distance <= 1)) wanted = undefined
    const isAtEnd = scrollY + innerHeight >= document.documentElement.scrollHeight - 1
    current.value = isAtEnd && scrollY ? (wanted ?? inOrder.at(-1)?.id ?? first) : reached
  }

  let timer: ReturnType<typeof setTimeout> | undefined
  onPageScroll(() => {
    timer ??= setTimeout(() => {
      timer = undefined
      look()
    }, rhythm)
  })
  onScopeDispose(() => clearTimeout(timer))

  function jumpTo(id: Id) {
    const place = places().get(id)
    wanted = id
    current.value = id
    if (place) scrollPageTo(scrollY + distanceTo(place), 250)
  }
  return { current, jumpTo }
}
