import { computed, onScopeDispose, reactive, type Ref, ref, watch } from 'vue'
import { designScale } from '@/components/scale'
import { prefersReducedMotion } from '@/platform/system'
import { type DeckState, slideLook } from './slides'

/** How long a card moves to its new place, in milliseconds. The user can't start another move meanwhile. */
const moveTime = 440
/** How far the finger must move, in CSS pixels: `slop` to start a swipe, `reach` to turn to the next card. */
const slop = 9
const reach = 45

/** A deck of cards, with one card in front. If the list of cards changes, the front card stays in front. */
export function useDeck(ids: () => readonly string[], deck: Readonly<Ref<HTMLElement | null>>) {
  const frontId = ref('')
  const departingId = ref('')
  const direction = ref<1 | -1>(1)
  const isDragged = ref(false)
  const drag = ref(0)
  const size = ref({ height: 270, scale: 1 })
  let touch: { x: number; y: number; isSwipe: boolean } | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  const isStill = prefersReducedMotion()

  const front = computed(() => Math.max(0, ids().indexOf(frontId.value)))
  const isMoving = computed(() => departingId.value !== '')
  const state = computed((): DeckState => ({
    front: front.value,
    departing: departingId.value ? ids().indexOf(departingId.value) : -1,
    direction: direction.value,
    drag: isStill ? 0 : drag.value,
    ...size.value,
  }))
  /** The visible cards, and one more on each side that the next move will show. */
  const slides = computed(() =>
    ids().flatMap((id, index) => {
      // The front card and the card that flies away are drawn whole. Of the others, only the top is visible.
      const isWhole = index === front.value || id === departingId.value
      const isNear = isWhole || Math.abs(index - front.value) <= 3
      return isNear ? { id, index, isWhole, style: slideLook(index, state.value) } : []
    }),
  )

  /** Measures the front card, because the positions of the other cards depend on its height. */
  function measure() {
    const card = deck.value?.querySelector<HTMLElement>('.is-front > :first-child')
    if (card) size.value = { height: card.offsetHeight, scale: designScale() }
  }
  watch([front, ids], measure, { flush: 'post' })
  watch(deck, measure, { flush: 'post' })
  window.addEventListener('resize', measure)

  function settle() {
    clearTimeout(timer)
    departingId.value = ''
  }
  onScopeDispose(() => {
    settle()
    window.removeEventListener('resize', measure)
  })

  function release() {
    touch = undefined
    isDragged.value = false
    drag.value = 0
  }

  function goTo(index: number) {
    release()
    const next = ids()[Math.max(0, Math.min(ids().length - 1, index))]
    const before = ids()[front.value]
    if (isMoving.value || !next || next === before) return
    direction.value = index > front.value ? 1 : -1
    if (before && !isStill) {
      departingId.value = before
      timer = setTimeout(settle, moveTime)
    }
    frontId.value = next
  }

  function startTouch({ touches: [finger], target }: TouchEvent) {
    release()
    const isFront = target instanceof Element && target.closest('.is-front')
    if (finger && isFront && !isMoving.value) touch = { x: finger.clientX, y: finger.clientY, isSwipe: false }
  }

  function moveTouch(event: TouchEvent) {
    const [finger] = event.touches
    if (!touch || !finger || isMoving.value) return
    const [x, y] = [finger.clientX - touch.x, finger.clientY - touch.y]
    // Pulling down at the first card refreshes the page, so don't treat it as a swipe.
    const isPull = front.value === 0 && y > 0
    const isVertical = Math.abs(y) >= slop && Math.abs(y) >= 1.15 * Math.abs(x)
    touch.isSwipe ||= isVertical && !isPull
    if (!touch.isSwipe) return
    event.preventDefault()
    isDragged.value = true
    drag.value = y
  }

  function endTouch() {
    if (touch?.isSwipe) goTo(front.value + (drag.value < -reach ? 1 : drag.value > reach ? -1 : 0))
    else release()
  }

  function turnWheel(event: WheelEvent) {
    if (Math.abs(event.deltaY) < 15) return
    event.preventDefault()
    goTo(front.value + Math.sign(event.deltaY))
  }

  function pressKey(event: KeyboardEvent) {
    const targets: Readonly<Record<string, number>> = {
      ArrowUp: front.value - 1,
      PageUp: front.value - 1,
      ArrowDown: front.value + 1,
      PageDown: front.value + 1,
      Home: 0,
      End: ids().length - 1,
    }
    const index = targets[event.key]
    if (index === undefined || event.target !== deck.value) return
    event.preventDefault()
    goTo(index)
  }

  return reactive({
    front,
    slides,
    isMoving,
    isDragged,
    goTo,
    /** Puts the first card in front, without animation. */
    reset: () => {
      settle()
      frontId.value = ''
    },
    listeners: {
      touchstart: startTouch,
      touchmove: moveTouch,
      touchend: endTouch,
      touchcancel: release,
      wheel: turnWheel,
      keydown: pressKey,
    },
  })
}
