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
/** From the top of the window: where a section that was jumped to begins, and from where on one counts as reached. */
const landing = 115
const reached = 180

/** Which section is being read, and the way to another. `places` gives the sections' elements, those that are drawn. */
export function useSections(places: () => ReadonlyMap<SectionId, HTMLElement>) {
  const current = ref<SectionId>('portrait')
  const topOf = (id: SectionId) => places().get(id)?.getBoundingClientRect().top ?? Infinity

  function look() {
    // A covered page measures nothing.
    if (![...places().values()].some((place) => place.offsetHeight)) return
    const byPlace = sections.map(({ id }) => ({ id, top: topOf(id) })).filter(({ top }) => top <= reached)
    current.value = byPlace.sort((one, other) => one.top - other.top).at(-1)?.id ?? 'portrait'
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
    scrollPageTo(scrollY + topOf(id) - landing, 250)
  }
  return { current, jumpTo }
}
