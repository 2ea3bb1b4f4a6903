import { onBeforeUnmount, ref } from 'vue'
import { keepInView, type Point, type Size, wholePicture, zoomAround } from './zoom'

interface Actions {
  /** Returns the size at which the current picture fits the screen. */
  pictureSize: () => Size
  /** Shows the next picture (1) or the previous one (-1). */
  step: (by: 1 | -1) => void
  close: () => void
}

/** If the finger moves less than this, in pixels, it is a tap. */
const tapSlop = 10
/**
 * How far the user has to pull a picture, in pixels: sideways to see the next or the previous one, down to close the
 * preview.
 */
const pullSideways = 60
const pullDown = 100
/** A second tap within this time zooms, in milliseconds. */
const doubleTap = 250

/** Swipe for the next picture, pull down or tap to close, spread two fingers or tap twice to zoom. */
export function usePictureTouches({ pictureSize, step, close }: Actions) {
  const zoom = ref(wholePicture)
  /** How far the user has pulled the picture from its place. */
  const pull = ref<Point>({ x: 0, y: 0 })
  const held = ref(false)

  const fingers = new Map<number, Point>()
  let start = { centre: { x: 0, y: 0 }, spread: 0, zoom: wholePicture }
  let moved = false
  let closing: ReturnType<typeof setTimeout> | undefined

  /** The point between the fingers, measured from the middle of the screen, and the distance between them. */
  function measureFingers() {
    const [one = { x: 0, y: 0 }, other = one] = [...fingers.values()]
    const centre = {
      x: (one.x + other.x - window.innerWidth) / 2,
      y: (one.y + other.y - window.innerHeight) / 2,
    }
    return { centre, spread: Math.hypot(one.x - other.x, one.y - other.y) }
  }

  /** A new movement starts whenever a finger is added or lifted. */
  const restart = () => (start = { ...measureFingers(), zoom: zoom.value })

  function onPointerDown(event: PointerEvent) {
    if (!fingers.size) moved = false
    if (event.currentTarget instanceof Element) event.currentTarget.setPointerCapture(event.pointerId)
    fingers.set(event.pointerId, { x: event.clientX, y: event.clientY })
    if (fingers.size > 1) moved = true
    held.value = true
    restart()
  }

  function onPointerMove(event: PointerEvent) {
    if (!fingers.has(event.pointerId)) return
    fingers.set(event.pointerId, { x: event.clientX, y: event.clientY })
    const { centre, spread } = measureFingers()
    const x = centre.x - start.centre.x
    const y = centre.y - start.centre.y
    if (!moved && Math.hypot(x, y) < tapSlop) return
    moved = true
    if (fingers.size > 1 || zoom.value.scale > 1) {
      const growth = start.spread ? spread / start.spread : 1
      const zoomed = zoomAround(start.zoom, start.zoom.scale * growth, start.centre)
      zoom.value = keep({ ...zoomed, x: zoomed.x + x, y: zoomed.y + y })
    } else if (pull.value.x || Math.abs(x) > Math.abs(y)) pull.value = { x, y: 0 }
    else pull.value = { x: 0, y: Math.max(y, 0) }
  }

  function onPointerUp(event: PointerEvent) {
    if (!fingers.delete(event.pointerId)) return
    restart()
    if (fingers.size) return
    const { x, y } = pull.value
    pull.value = { x: 0, y: 0 }
    held.value = false
    if (event.type === 'pointercancel') return
    if (!moved) onTap({ x: event.clientX - window.innerWidth / 2, y: event.clientY - window.innerHeight / 2 })
    else if (Math.abs(x) > pullSideways) step(x < 0 ? 1 : -1)
    else if (y > pullDown) close()
  }

  function onTap(place: Point) {
    if (closing === undefined) {
      closing = setTimeout(close, doubleTap)
      return
    }
    stopClosing()
    zoom.value = zoom.value.scale > 1 ? wholePicture : keep(zoomAround(wholePicture, 2.5, place))
  }

  function stopClosing() {
    clearTimeout(closing)
    closing = undefined
  }
  onBeforeUnmount(stopClosing)

  const keep = (wanted: typeof zoom.value) =>
    keepInView(wanted, pictureSize(), { width: window.innerWidth, height: window.innerHeight })

  return { zoom, pull, held, onPointerDown, onPointerMove, onPointerUp }
}
