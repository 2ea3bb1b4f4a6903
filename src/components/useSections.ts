import { onScopeDispose, ref } from 'vue'
import { onPageScroll, scrollPageTo } from '@/platform/pages'

/** Milliseconds between two looks at where the sections are. */
const rhythm = 80
/** A section counts as reached so far below the place where a jump to it ends. */
const ahead = 65

/**
 * Which section of a long page is being read, and the way to another. `places` gives the sections' elements, those that
 * are drawn. Their scroll margin keeps room for what stands at the top of the window.
 *
 *   const places = new Map<Section, HTMLElement>()
 *   const { current, jumpTo } = useSections(() => places, 'basic')
 */
export function useSections<Id extends string>(places: () => ReadonlyMap<Id, HTMLElement>, first: Id) {
  const current = ref(first)
  /** Where a jump leads, until it arrives. At the end of the page it may never do so. */
  let wanted: Id | undefined
  /** From the place where a jump to it ends. */
  const distanceTo = (place: HTMLElement) =>
    place.getBoundingClientRect().top - parseFloat(getComputedStyle(place).scrollMarginTop)

  function look() {
    const drawn = [...places()]
    // A covered page measures nothing.
    if (drawn.length && !drawn.some(([, place]) => place.offsetHeight)) return
    const inOrder = drawn
      .map(([id, place]) => ({ id, distance: distanceTo(place) }))
      .sort((one, other) => one.distance - other.distance)
    const reached = inOrder.findLast(({ distance }) => distance <= ahead)?.id ?? first
    if (reached === wanted) wanted = undefined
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
