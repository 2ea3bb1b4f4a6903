import { onMounted, onScopeDispose, reactive, type Ref, watchEffect } from 'vue'
import { onPageHide, onPageShow } from '@/platform/pages'
import { isNativeShell } from '@/platform/shell'
import { backProgress, backTimeLimit, createPageGesture, type GesturePoint } from './pageGesture'
import { isAtTop, isControl, type Surroundings, surroundingsOf } from './touchTarget'
import { useScrolled } from './useScrolled'

/**
 * How far the current gesture has come. Don't read this in the template of `AppShell`: each movement of the finger
 * would draw the whole page again.
 */
export interface GestureProgress {
  /** In pixels. */
  pull: number
  /** From 0 to 1. At 1, lifting the finger goes back. */
  back: number
}

interface TouchedPage {
  refreshing: Readonly<Ref<boolean>>
  isInFront: () => boolean
  canRefresh: () => boolean
  goBack: () => Promise<void>
  runRefresh: () => Promise<void>
}

/** One touch, from its start to its end. */
interface CurrentTouch extends Surroundings {
  target: Element
  start: GesturePoint
  release: () => void
}

/** For how long gestures are ignored after going back or refreshing, in milliseconds. */
const rest = { back: 650, refresh: 450 }

/** Goes back or refreshes the page when the user swipes or pulls. Returns the progress of the gesture. */
export function usePageTouches(frame: Readonly<Ref<HTMLElement | null>>, page: TouchedPage) {
  const gesture = createPageGesture()
  const scrolled = useScrolled()
  const progress: GestureProgress = reactive({ pull: 0, back: 0 })
  let touch: CurrentTouch | undefined
  let restUntil = 0

  function reset() {
    touch?.release()
    touch = undefined
    gesture.cancel()
    Object.assign(progress, { pull: 0, back: 0 })
  }

  function onStart(event: TouchEvent) {
    event.stopPropagation()
    reset()
    const { target } = event
    const finger = event.touches[0]
    if (!frame.value || !finger || !(target instanceof Element)) return
    if (!page.isInFront() || page.refreshing.value || performance.now() < restUntil || isZoomed()) return
    if (isBrowserSwipe(finger)) return

    const surroundings = surroundingsOf(target, frame.value)
    const start = readPoint(finger, event.touches.length, surroundings.scrollers)
    const options = { blocked: isControl(target), refreshEnabled: page.canRefresh() }
    if (!gesture.start(start, options).active) return
    touch = { ...surroundings, target, start, release: awaitEnd(target) }
  }

  function awaitEnd(target: Element) {
    const listeners = new AbortController()
    const options = { passive: true, signal: listeners.signal }
    // Listen on the element itself: if it is removed during the touch, its events no longer reach the frame.
    target.addEventListener('touchend', (event) => onEnd(event as TouchEvent), options)
    target.addEventListener('touchcancel', reset, options)
    // After this time, the swipe no longer goes back, so hide the arrow of `BackHint`. A timer is needed, because a
    // resting finger sends no events.
    const limit = setTimeout(() => (progress.back = 0), backTimeLimit)
    return () => {
      listeners.abort()
      clearTimeout(limit)
    }
  }

  function onMove(event: TouchEvent) {
    event.stopPropagation()
    const finger = event.touches[0]
    if (!touch || !finger) return
    // An element inside the page has handled the movement.
    if (event.defaultPrevented) return reset()

    const point = readPoint(finger, event.touches.length, touch.scrollers)
    const state = gesture.move(point)
    const swipes = state.direction === 'horizontal' && state.right && !touch.ownsSwipes
    progress.pull = state.pullDistance
    progress.back = swipes && !hasSelection() ? backProgress(touch.start, point) : 0
    const mayPrevent = event.cancelable && !scrolled.value
    if (mayPrevent && (state.pullDistance > 0 || swipes)) event.preventDefault()
  }

  function onEnd(event: TouchEvent) {
    const finger = event.changedTouches[0]
    if (!touch || !finger || isControl(touch.target)) return reset()
    const { scrollers, ownsSwipes } = touch
    const count = event.touches.length ? event.touches.length + 1 : event.changedTouches.length
    const verdict = gesture.end(readPoint(finger, count, scrollers))
    reset()
    if (!verdict || !page.isInFront()) return
    if (verdict === 'back' && (ownsSwipes || hasSelection())) return
    restUntil = performance.now() + rest[verdict]
    void (verdict === 'back' ? page.goBack() : page.runRefresh())
  }

  onMounted(() => {
    frame.value?.addEventListener('touchstart', onStart, { passive: true })
    // Touches inside the frame must not reach the elements around it.
    for (const type of ['touchend', 'touchcancel']) {
      frame.value?.addEventListener(type, (event) => event.stopPropagation(), { passive: true })
    }
  })

  // The app has to prevent scrolling only when the user pulls the page down from its top. Elsewhere the listener is
  // passive, so that the browser scrolls without waiting for it.
  watchEffect(
    (onCleanup) => {
      const element = frame.value
      element?.addEventListener('touchmove', onMove, { passive: scrolled.value })
      onCleanup(() => element?.removeEventListener('touchmove', onMove))
    },
    { flush: 'post' },
  )

  onPageShow(reset)
  onPageHide(reset)
  onScopeDispose(reset)

  return progress
}

const readPoint = (finger: Touch, count: number, scrollers: readonly Element[]): GesturePoint => ({
  x: finger.clientX,
  y: finger.clientY,
  time: performance.now(),
  atTop: isAtTop(scrollers),
  count,
})

/** While text is selected, the user may be moving the finger to change the selection. */
const hasSelection = () => Boolean(getSelection()?.toString())

/**
 * On iPhones, the browser itself goes back on a swipe from the edge. If the app did so, too, it would go back twice.
 */
const isBrowserSwipe = ({ clientX }: Touch) => clientX < 30 && 'standalone' in navigator && !isNativeShell()

/** While the page is zoomed in, the user moves the visible part with one finger, so there are no gestures. */
const isZoomed = () => (window.visualViewport?.scale ?? 1) > 1.01
