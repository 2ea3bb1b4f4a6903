import { onBeforeUnmount, ref } from 'vue'
import { keepInView, type Point, type Size, wholePicture, zoomAround } from './zoom'

interface Actions {
  /** The size at which the picture in front fits the screen. */
  pictureSize: () => Size
  /** To the next picture (1) or the one before (-1). */
  step: (by: 1 | -1) => void
  close: () => void
}

/** A finger that moves less means to tap. */
const tapSlop = 10
/** How far a picture has to be pulled aside or down before it goes. */
const pullSideways = 60
const pullDown = 100
/** A second tap within this time zooms. */
const doubleTap = 250

/** Swipe for the next picture, pull down or tap to close, spread two fingers or tap twice to zoom. */
export function usePictureTouches({ pictureSize, step, close }: Actions) {
  const zoom = ref(wholePicture)
  /** How far the whole picture is pulled from its place. */
  const pull = ref<Point>({ x: 0, y: 0 })
  const held = ref(false)

  const fingers = new Map<number, Point>()
  let start = { centre: { x: 0, y: 0 }, spread: 0, zoom: wholePicture }
  let moved = false
  let closing: ReturnType<typeof setTimeout> | undefined

  /** Where the fingers are, from the middle of the screen, and how far apart. */
  function measureFingers() {
    const [one = { x: 0, y: 0 }, other = one] = [...fingers.values()]
    const centre = {
      x: (one.x + other.x - window.innerWidth) / 2,
      y: (one.y + other.y - window.innerHeight) / 2,
    }
    return { centre, spread: Math.hypot(one.x - other.x, one.y - other.y) }
  }

  /** Each finger that comes or goes starts a new movement. */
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
