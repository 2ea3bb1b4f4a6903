import {
  computed,
  nextTick,
  type ObjectDirective,
  onBeforeUnmount,
  onMounted,
  shallowRef,
  useTemplateRef,
  watch,
} from 'vue'
import { currentPage, usePage } from '@/platform/pages'
import { type RowKey, RowPositions, type Stretch } from './rowPositions'
import { Scroller } from './scroller'
import { useSteadyItems } from './useSteadyItems'

interface RowWindowOptions<KeyField extends string, Item> {
  items: readonly Item[]
  itemKey: KeyField
  fromEnd?: boolean
  steady?: boolean
}

interface DrawnRow<Item> {
  key: RowKey
  item: Item
  index: number
  top: number
}

/**
 * How far beyond the screen rows are drawn, so that a fast finger doesn't outrun them. The next ones come when half
 * of it is used up.
 */
const reach = 800
/** Safari on phones loses a new scroll place that comes while a finger drags or its momentum lasts. */
const losesMoves = CSS.supports('-webkit-touch-callout', 'none')
/** Without a scroll event for this long, the scroller stands still. */
const restAfter = 150

/** Draws only the rows near the screen, into the element that the template calls "list". */
export function useRowWindow<KeyField extends string, Item extends Record<KeyField, RowKey>>(
  options: RowWindowOptions<KeyField, Item>,
) {
  const page = usePage()
  const list = useTemplateRef<HTMLElement>('list')
  const shown = useSteadyItems(options, list)
  /** A server that counts its pages anew for each request gives some rows twice. They are drawn once. */
  const items = computed(() => [
    ...new Map(shown.items.value.map((item) => [item[options.itemKey], item])).values(),
  ])
  const drawn = shallowRef<{ rows: DrawnRow<Item>[]; height: number }>({ rows: [], height: 0 })
  const positions = new RowPositions()
  const rowKeys = new WeakMap<Element, RowKey>()
  const observer = new ResizeObserver(onRowsResized)

  let scroller: Scroller | undefined
  /** The part of the list that was last seen on the screen. Asked for the window's height, browsers lay out the page. */
  let view: Stretch = { top: 0, bottom: screen.height }
  /** The first frame draws only what it shows. */
  let margin = 0
  let near: number[] = []
  let resting: ReturnType<typeof setTimeout> | undefined
  let touched = false
  let atEnd = options.fromEnd === true
  let lastPlace = 0
  /** As of the last scroll or resize. Timers already see the new room before anybody hears of it. */
  let restingEnd = 0
  let focusedRow: RowKey | undefined

  /** False while the page is covered, from the moment on which another one takes over the scroll position. */
  function look(): boolean {
    const seen = page === currentPage() ? scroller?.view() : undefined
    if (seen) view = seen
    return seen !== undefined
  }

  /** `change` gives rows other heights, or takes other rows. Those on the screen stay where they are. */
  function update(change?: () => void, chooseRows = true): void {
    const seen = look()
    change?.()
    const follow = atEnd && change !== undefined
    const settled = seen && (follow || mayMove()) ? positions.settle() : 0
    const moved = held() ? settled : 0
    const height = view.bottom - view.top
    const top = follow ? positions.height - height : view.top + moved
    view = { top, bottom: top + height }

    if (chooseRows) near = positions.between({ top: view.top - margin, bottom: view.bottom + margin })
    if (seen) findFocus()
    drawRows()
    if (!seen || !(follow || moved)) return
    // Together with the rows, before the next frame is painted.
    void nextTick(() => {
      if (!scroller) return
      scroller.place = follow ? scroller.lastPlace : scroller.place + moved
      // The scroll event comes a frame later. Rows that grew by then would make this look like a finger's move.
      lastPlace = scroller.place
    })
  }

  /** At its start, a list shows what is new. A conversation goes on from where it was read. */
  const held = () => (options.fromEnd || view.top > 0 ? view : undefined)

  /** Moving the scroller can stop it under a finger, so that waits for a rest, or until the start is near. */
  const mayMove = () =>
    losesMoves
      ? !touched && resting === undefined
      : resting === undefined || view.top < reach + Math.max(positions.shift, 0)

  function drawRows() {
    const indexes = [...new Set([...near, ...rowsAroundFocus()])].sort((one, other) => one - other)
    const rows = indexes.flatMap((index) => {
      const item = items.value[index]
      return item ? [{ key: item[options.itemKey], item, index, top: positions.topOf(index) }] : []
    })
    drawn.value = { rows, height: positions.height }
  }

  /** Not while the page is covered: it has lost the focus, but gets it back. */
  function findFocus() {
    const row = document.activeElement?.closest('.windowed-row')
    focusedRow = row ? rowKeys.get(row) : undefined
  }

  /** The row with the focus stays, and its neighbours with it, so that the Tab key goes on from there. */
  function rowsAroundFocus(): number[] {
    const index = positions.indexOf(focusedRow)
    return index === undefined ? [] : [index - 1, index, index + 1]
  }

  function onScroll() {
    shown.letGo()
    if (!look() || !scroller) return
    const { place } = scroller
    // Rows that grow take the end out of sight, too; only a finger that moves up leaves it.
    atEnd = options.fromEnd === true && (place > scroller.lastPlace - 2 || (atEnd && place >= lastPlace))
    lastPlace = place
    if (options.fromEnd) restingEnd = scroller.restingEnd()
    rest()
    const first = positions.topOf(near[0] ?? 0)
    const last = positions.topOf((near.at(-1) ?? 0) + 1)
    // After a jump nothing is on the screen that has to stay there.
    if (view.bottom < first || view.top > last) positions.settle()
    const wanted = { top: view.top - margin / 2, bottom: view.bottom + margin / 2 }
    if (first > Math.max(wanted.top, 0) || last < Math.min(wanted.bottom, positions.height)) update()
  }

  function rest() {
    clearTimeout(resting)
    resting = setTimeout(() => {
      resting = undefined
      update()
    }, restAfter)
  }

  /** A keyboard that opens, or a composer that grows, pushes a conversation up by what it takes from its room. */
  function onResize() {
    if (look() && scroller && options.fromEnd) {
      const before = restingEnd
      restingEnd = scroller.restingEnd()
      if (!atEnd && restingEnd !== before) {
        scroller.place = lastPlace + before - restingEnd
        lastPlace = scroller.place
      }
    }
    update(() => {})
  }

  function onTouch(event: Event) {
    shown.onTouch(event)
    touched = event.type === 'touchstart'
    if (!touched) rest()
  }

  function onRowsResized(entries: ResizeObserverEntry[]) {
    if (!look()) return
    const heights = entries.flatMap(({ target, borderBoxSize }): [RowKey, number][] => {
      const key = rowKeys.get(target)
      return key === undefined ? [] : [[key, borderBoxSize[0]?.blockSize ?? 0]]
    })
    // Rows that are drawn from here would be measured too late for this frame.
    update(() => positions.measure(heights, held()), false)
    margin = reach
    if (resting === undefined) requestAnimationFrame(() => update())
  }

  watch(
    () => items.value.map((item) => item[options.itemKey]),
    (keys) => update(() => positions.setRows(keys, held())),
    { immediate: true },
  )

  let stopListening = () => {}
  onMounted(() => {
    if (!list.value) return
    scroller = new Scroller(list.value)
    stopListening = scroller.listen(onScroll, onResize, onTouch)
  })
  onBeforeUnmount(() => {
    stopListening()
    observer.disconnect()
    clearTimeout(resting)
  })

  /** Measures a row from when it is drawn. */
  const vRow: ObjectDirective<HTMLElement, RowKey> = {
    created: (element, { value }) => rowKeys.set(element, value),
    mounted: (element) => observer.observe(element),
    unmounted: (element) => observer.unobserve(element),
  }
  return { items, drawn, vRow }
}
