import { isPageComing, onTopPageChange } from '@/platform/pages'

/**
 * A thumb that taps on in the same place means what it has tapped there before. Whatever has taken that place a moment
 * ago gets none of its taps: another page, a dialog or what it had covered, a button in place of the last one. Neither
 * does the button that asked for a page, until that has come.
 */

/** Milliseconds without a tap after which a thumb means what lies there now. */
const patience = 500

/** When another page came to the front, or a dialog went that had covered it. */
let turned = -Infinity
export const noteTurn = () => (turned = performance.now())
onTopPageChange(noteTurn)

/** The last taps anywhere, the newest first. */
let taps: readonly MouseEvent[] = []
/** What the last one pressed. */
let pressed: Element | null = null
/** The last one before a page was on its way: it has asked for that page. */
let asking: MouseEvent | undefined
/** The last one that hit nothing. */
let dropped: MouseEvent | undefined

globalThis.addEventListener?.(
  'click',
  (tap) => {
    if (!(tap.target instanceof Element) || isOfLabel(tap)) return
    taps = [tap, ...taps.slice(0, 1)]
    const isWaiting = isPageComing()
    const isEarly = (isWaiting && isSamePlace(asking, tap)) || (isSecondTap(tap) && hasMadeWay(tap.target))
    // Back means the same on every page: two quick taps leave two.
    if (!tap.target.closest('[data-back]')) dropEarlyTap(tap, isEarly ? Infinity : turned)
    if (!isWaiting) asking = tap
    // The rows of a wheel move on with each tap.
    pressed = tap.target.closest('button, a, summary, label, [role]:not([role="option"])')
  },
  true,
)
// Whoever has typed since then means what lies there now: the next message is sent by a new button.
globalThis.addEventListener?.('beforeinput', () => (pressed = null), true)

/** A label clicks its control in the same tap. The second of two quick taps has a higher count. */
function isOfLabel({ timeStamp, detail }: MouseEvent): boolean {
  const [last] = taps
  return timeStamp === last?.timeStamp && detail === last.detail
}

/** Whether something else was hit now because it has taken the place of what the last tap pressed. */
function hasMadeWay(hit: Element): boolean {
  const [, last] = taps
  if (!last || !pressed || pressed.contains(hit)) return false
  return !pressed.contains(document.elementFromPoint(last.clientX, last.clientY))
}

/** For what has appeared under the thumb at the time `shown`. It is dropped with all taps that follow without a pause. */
export function dropEarlyTap(tap: MouseEvent, shown: number): void {
  const [, last] = taps
  const begin = last && last === dropped ? Math.max(shown, last.timeStamp) : shown
  if (tap.timeStamp - begin >= patience || !isSamePlace(last, tap)) return
  dropped = tap
  tap.stopImmediatePropagation()
  tap.preventDefault()
}

export const lastTap = (): MouseEvent | undefined => taps[0]

/** Keys and scripts click without a count. */
const isSamePlace = (first: MouseEvent | undefined, second: MouseEvent): boolean =>
  first !== undefined &&
  second.detail > 0 &&
  Math.hypot(second.clientX - first.clientX, second.clientY - first.clientY) < 24

/** For a button that does something else once it was pressed: the second half of a double tap was meant for the first. */
export function isSecondTap(tap: MouseEvent): boolean {
  const [, last] = taps
  return isSamePlace(last, tap) && tap.timeStamp - (last?.timeStamp ?? 0) < patience
}
