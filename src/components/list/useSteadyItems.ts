import { computed, onMounted, onScopeDispose, type Ref, shallowRef, watch } from 'vue'

interface SteadyItemsOptions<Item> {
  items: readonly Item[]
  fromEnd?: boolean
  steady?: boolean
}

/** Milliseconds between a finger's lifting and the click that comes of it. */
const untilClick = 150
/** Milliseconds. Whoever chooses one row after another knows the next place before the finger is there. */
const untilNextChoice = 3000

/** The items as a list shows them: no row takes the place of the one under a finger before the tap is over. */
export function useSteadyItems<Item>(
  options: SteadyItemsOptions<Item>,
  list: Readonly<Ref<HTMLElement | null>>,
) {
  const held = shallowRef<readonly Item[]>()
  const items = computed(() => held.value ?? options.items)
  let timer: ReturnType<typeof setTimeout> | undefined

  function hold(isHeld: boolean) {
    clearTimeout(timer)
    held.value = isHeld ? items.value : undefined
  }
  const letGo = () => hold(false)
  function letGoSoon() {
    clearTimeout(timer)
    timer = setTimeout(letGo, options.steady ? untilNextChoice : untilClick)
  }

  function onTouch({ type, target }: Event) {
    if (type !== 'touchstart') letGoSoon()
    else hold(!options.fromEnd && list.value?.contains(target as Node) === true)
  }
  watch(
    () => options.steady,
    (isSteady) => {
      hold(isSteady === true)
      letGoSoon()
    },
  )
  // What the tap itself changes is shown at once.
  onMounted(() => list.value?.addEventListener('click', () => options.steady || letGo()))
  onScopeDispose(letGo)

  return { items, onTouch, letGo }
}
