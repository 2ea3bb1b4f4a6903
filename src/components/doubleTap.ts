import { isPageComing, onTopPageChange } from '@/platform/pages'

/** Milliseconds in which a thumb that taps on still means what lay there before. */
const patience = 500

/** When another page came to the front, or a dialog went that had covered it. */
let turned = -Infinity
export const noteTurn = () => (turned = performance.now())
onTopPageChange(noteTurn)

/** The last clicks anywhere, the newest first. */
let clicks: readonly MouseEvent[] = []
/** What the last one pressed. */
let pressed: Element | null = null
/** A page was on its way already when the last click got through, which then meant something else. */
let wasComing = false
globalThis.addEventListener?.(
  'click',
  (event) => {
    if (!(event.target instanceof Element)) return
    if (isOfLabel(event)) return
    clicks = [event, ...clicks.slice(0, 1)]
    const isComing = isPageComing()
    // Whoever waits for a page and taps on is only impatient.
    const isEarly = (isComing && !wasComing) || (isSecondTap(event) && hasMadeWay(event.target))
    if (!isBack(event)) dropEarlyTap(event, isEarly ? Infinity : turned)
    if (dropped !== event) wasComing = isComing
    // A label clicks its input as well, which may lie anywhere. The rows of a wheel move on with each tap.
    pressed = event.target.closest('button, a, summary, label, [role]:not(input, [role="option"])')
  },
  true,
)
// Whoever has typed since then means what lies there now: the next message is sent by a new button.
globalThis.addEventListener?.('beforeinput', () => (pressed = null), true)

/** A label clicks its control in the same tap. */
function isOfLabel({ target, timeStamp }: MouseEvent): boolean {
  const [last] = clicks
  const label = last?.target instanceof Element ? last.target.closest('label') : null
  return label !== null && label.control === target && last?.timeStamp === timeStamp
}

/** Whether something else was hit now because it has taken the place of what the last click pressed. */
function hasMadeWay(hit: Element): boolean {
  const [, last] = clicks
  if (!last || !pressed || pressed.contains(hit)) return false
  return !pressed.contains(document.elementFromPoint(last.clientX, last.clientY))
}

/** Back means the same on every page: two quick taps leave two. */
const isBack = ({ target }: MouseEvent): boolean =>
  target instanceof Element && target.closest('[data-back]') !== null

let dropped: MouseEvent | undefined

/**
 * What has only just appeared under a resting thumb isn't what its next tap means, nor those that follow it without a
 * pause. `shown` is when it appeared.
 */
export function dropEarlyTap(click: MouseEvent, shown: number): void {
  const [, last] = clicks
  const begin = last && last === dropped ? Math.max(shown, last.timeStamp) : shown
  if (click.timeStamp - begin >= patience || !isSamePlace(last, click)) return
  dropped = click
  click.stopImmediatePropagation()
  click.preventDefault()
}

export const lastClick = (): MouseEvent | undefined => clicks[0]

/** Keys and scripts click without a count. */
const isSamePlace = (first: MouseEvent | undefined, second: MouseEvent): boolean =>
  first !== undefined &&
  second.detail > 0 &&
  Math.hypot(second.clientX - first.clientX, second.clientY - first.clientY) < 24

/** For a button that takes another one's place under the finger: the second half of a double tap was meant for that. */
export function isSecondTap(click: MouseEvent): boolean {
  const [, last] = clicks
  return isSamePlace(last, click) && click.timeStamp - (last?.timeStamp ?? 0) < patience
}
