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
 * In pixels. Rows are also drawn this far above and below the screen, so that fast scrolling shows no gaps. More rows
 * are drawn when half of this is used up.
 */
const reach = 800
/** Whether this is Safari on a phone. It ignores a new scroll position until the user's scrolling has come to rest. */
const losesMoves = CSS.supports('-webkit-touch-callout', 'none')
/** The list has come to rest if no scroll event arrives for this long, in milliseconds. */
const restAfter = 150

/** Draws only the rows near the screen, into the element that the template calls "list". */
export function useRowWindow<KeyField extends string, Item extends Record<KeyField, RowKey>>(
  options: RowWindowOptions<KeyField, Item>,
) {
  const page = usePage()
  const list = useTemplateRef<HTMLElement>('list')
  const shown = useSteadyItems(options, list)
  /**
   * The rows without duplicates: if the server gets new records while the list is loaded page by page, some rows come
   * twice.
   */
  const items = computed(() => [
    ...new Map(shown.items.value.map((item) => [item[options.itemKey], item])).values(),
  ])
  const drawn = shallowRef<{ rows: DrawnRow<Item>[]; height: number }>({ rows: [], height: 0 })
  const positions = new RowPositions()
  const rowKeys = new WeakMap<Element, RowKey>()
  const observer = new ResizeObserver(onRowsResized)

  let scroller: Scroller | undefined
  /**
   * The part of the list that was last seen on the screen. It starts with the height of the screen, since reading the
   * height of the window would force a layout.
   */
  let view: Stretch = { top: 0, bottom: screen.height }
  /** Rows are drawn this far beyond the screen: 0 for the first frame, so that it appears quickly, then `reach`. */
  let margin = 0
  let near: number[] = []
  let resting: ReturnType<typeof setTimeout> | undefined
  let touched = false
  let atEnd = options.fromEnd === true
  let lastPlace = 0
  /**
   * Where the list ends on the screen when it is scrolled down completely, in pixels. Update this value only when the
   * list is scrolled or resized: `onResize` compares it with the new one.
   */
  let restingEnd = 0
  let focusedRow: RowKey | undefined

  /**
   * Updates `view`. Returns false while another page covers this one: the scroll position then belongs to that page.
   */
  function look(): boolean {
    const seen = page === currentPage() ? scroller?.view() : undefined
    if (seen) view = seen
    return seen !== undefined
  }

  /** Draws the list again. `change` may change heights or replace rows; the rows on the screen stay in place. */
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
    // If the rows move up, leave room below them until the page is scrolled. Otherwise the page could become so short that
    // the browser scrolls by itself, too.
    const room = follow ? 0 : Math.max(-moved, 0)
    drawRows(room)
    if (!seen || !(follow || moved)) return
    // Scroll after the rows have moved, but before the next frame is painted.
    void nextTick(() => {
      if (!scroller) return
      scroller.place = follow ? scroller.lastPlace : scroller.place + moved
      // Update `lastPlace` before the scroll event, which comes a frame later. If rows have grown by then, `onScroll`
      // would otherwise think that the user has scrolled.
      lastPlace = scroller.place
      if (room) drawRows()
    })
  }

  /**
   * The part of the list whose rows must stay in place. Undefined for a normal list that is scrolled to its top, so
   * that new rows appear there.
   */
  const held = () => (options.fromEnd || view.top > 0 ? view : undefined)

  /**
   * Whether the scroll position may be changed now. A change can interrupt the user's scrolling, so it usually has to
   * wait until the list has come to rest. Near the start of the list, it can't wait: the first rows could lie above the
   * start, where the user can't scroll. In Safari, it always has to wait.
   */
  const mayMove = () =>
    losesMoves
      ? !touched && resting === undefined
      : resting === undefined || view.top < reach + Math.max(positions.shift, 0)

  /** Draws the rows, and leaves `room` below them, in pixels. */
  function drawRows(room = 0) {
    const kept = [...rowsAroundFocus(), ...playedRows()]
    const indexes = [...new Set([...near, ...kept])].sort((one, other) => one - other)
    const rows = indexes.flatMap((index) => {
      const item = items.value[index]
      return item ? [{ key: item[options.itemKey], item, index, top: positions.topOf(index) }] : []
    })
    drawn.value = { rows, height: positions.height + room }
  }

  /**
   * Remembers the row with the focus. Don't call this while another page covers this one: it would forget the row,
   * which gets the focus back later.
   */
  function findFocus() {
    const row = document.activeElement?.closest('.windowed-row')
    focusedRow = row ? rowKeys.get(row) : undefined
  }

  /** The row with the focus and its neighbours are always drawn, so that the Tab key goes on from there. */
  function rowsAroundFocus(): number[] {
    const index = positions.indexOf(focusedRow)
    return index === undefined ? [] : [index - 1, index, index + 1]
  }

  /**
   * Rows with a voice message or a video that the user has begun to play are always drawn, too. Otherwise the sound would
   * stop, and the user would have to start again.
   */
  function playedRows(): number[] {
    const media = [...(list.value?.querySelectorAll<HTMLMediaElement>('audio, video') ?? [])]
    return media.flatMap((one) => {
      // On a slow connection, `played` is still empty while the sound is being loaded.
      const isBegun = !one.paused || (one.played.length > 0 && !one.ended)
      const row = isBegun ? one.closest('.windowed-row') : null
      return positions.indexOf(row ? rowKeys.get(row) : undefined) ?? []
    })
  }

  function onScroll() {
    shown.letGo()
    if (!look() || !scroller) return
    const { place } = scroller
    // Growing rows also push the end off the screen. The user has scrolled away from the end only if `scrollTop` has
    // become smaller.
    atEnd = options.fromEnd === true && (place > scroller.lastPlace - 2 || (atEnd && place >= lastPlace))
    lastPlace = place
    if (options.fromEnd) restingEnd = scroller.restingEnd()
    rest()
    const first = positions.topOf(near[0] ?? 0)
    const last = positions.topOf((near.at(-1) ?? 0) + 1)
    // After a jump, no drawn row is on the screen, so none has to stay in place.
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

  /**
   * When the keyboard opens or the text field below the conversation grows, moves the conversation up by the same
   * height.
   */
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
    // Don't choose other rows here: they would be measured too late for this frame.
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

  /** Measures a row for as long as it is drawn. */
  const vRow: ObjectDirective<HTMLElement, RowKey> = {
    created: (element, { value }) => rowKeys.set(element, value),
    mounted: (element) => observer.observe(element),
    unmounted: (element) => observer.unobserve(element),
  }
  return { items, drawn, vRow }
}
