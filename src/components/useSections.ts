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
  /** From the place where a jump to it ends. */
  const distanceTo = (place: HTMLElement) =>
    place.getBoundingClientRect().top - parseFloat(getComputedStyle(place).scrollMarginTop)

  function look() {
    const drawn = [...places()]
    // A covered page measures nothing.
    if (drawn.length && !drawn.some(([, place]) => place.offsetHeight)) return
    const reached = drawn
      .map(([id, place]) => ({ id, distance: distanceTo(place) }))
      .filter(({ distance }) => distance <= ahead)
    current.value = reached.sort((one, other) => one.distance - other.distance).at(-1)?.id ?? first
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
    current.value = id
    if (place) scrollPageTo(scrollY + distanceTo(place), 250)
  }
  return { current, jumpTo }
}
