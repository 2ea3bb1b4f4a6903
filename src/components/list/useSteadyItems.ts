import { computed, onMounted, onScopeDispose, type Ref, shallowRef, watch } from 'vue'

interface SteadyItemsOptions<KeyField extends string, Item> {
  items: readonly Item[]
  itemKey: KeyField
  fromEnd?: boolean
  steady?: boolean
}

/** Milliseconds in which nobody can stop a finger that is on its way to a row that has just moved. */
const reaction = 300
/** Milliseconds between a finger's lifting and the click that comes of it. */
const untilClick = 150
/** Milliseconds. Whoever chooses one row after another knows the next place before the finger is there. */
const untilNextChoice = 3000

/** The items as a list shows them: no row takes the place of the one that a finger is meant for before the tap is over. */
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
    // Nobody hears of a finger's end on a row that came only now, and goes as long as the rows are held.
    letGoAfter(isDown || options.steady ? untilNextChoice : untilClick)
  }
  watch(
    () => options.steady,
    (isSteady) => {
      hold(isSteady === true)
      letGoAfter(untilNextChoice)
    },
  )
  // What the tap itself changes is shown at once.
  onMounted(() => list.value?.addEventListener('click', () => options.steady || letGo()))
  onScopeDispose(letGo)

  return { items, onTouch, letGo }
}
