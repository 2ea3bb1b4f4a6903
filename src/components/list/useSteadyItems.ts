import { computed, onMounted, onScopeDispose, type Ref, shallowRef, watch } from 'vue'

interface SteadyItemsOptions<KeyField extends string, Item> {
  items: readonly Item[]
  itemKey: KeyField
  fromEnd?: boolean
  steady?: boolean
}

/** In milliseconds. If rows have moved and the user taps within this time, the tap was aimed at the old order. */
const reaction = 300
/** The longest time between the end of a touch and its click, in milliseconds. */
const untilClick = 150
/**
 * The longest time that a touch keeps the rows in place, in milliseconds. While the user is choosing several rows, they
 * also stay for this time after each tap, since the user is already aiming at the next row.
 */
const untilNextChoice = 3000

/** The items as the list shows them. During a tap they keep their order, so that the user doesn't hit another row. */
export function useSteadyItems<KeyField extends string, Item extends Record<KeyField, unknown>>(
  options: SteadyItemsOptions<KeyField, Item>,
  list: Readonly<Ref<HTMLElement | null>>,
) {
  const held = shallowRef<readonly Item[]>()
  const items = computed(() => held.value ?? options.items)
  let timer: ReturnType<typeof setTimeout> | undefined
  /** The items before some of them moved. */
  let before: readonly Item[] = []
  let movedAt = -Infinity

  watch(items, (now, then) => {
    const { itemKey } = options
    if (!then.some((item, at) => now[at] && now[at][itemKey] !== item[itemKey])) return
    before = then
    movedAt = performance.now()
  })
  const aimedAt = () => (performance.now() - movedAt < reaction ? before : items.value)

  function hold(isHeld: boolean) {
    clearTimeout(timer)
    held.value = isHeld ? (held.value ?? aimedAt()) : undefined
  }
  const letGo = () => hold(false)
  function letGoAfter(time: number) {
    clearTimeout(timer)
    timer = setTimeout(letGo, time)
  }

  function onTouch({ type, target }: Event) {
    const isDown = type === 'touchstart'
    if (isDown) hold(!options.fromEnd && list.value?.contains(target as Node) === true)
    // Start the timer at `touchstart` already, because the list may never get the `touchend`: `hold` can bring back the
    // previous rows, and the touched row may not be among them. Without the timer, the list would then never change
    // again.
    letGoAfter(isDown || options.steady ? untilNextChoice : untilClick)
  }
  watch(
    () => options.steady,
    (isSteady) => {
      hold(isSteady === true)
      letGoAfter(untilNextChoice)
    },
  )
  // The tap is over: let the rows move again, unless it has chosen a row. Then the user is already aiming at the next one.
  onMounted(() =>
    list.value?.addEventListener('click', ({ target }) => {
      const hasChosen = options.steady && (target as Element).closest('[role="checkbox"]')
      if (!hasChosen) letGo()
    }),
  )
  onScopeDispose(letGo)

  return { items, onTouch, letGo }
}
