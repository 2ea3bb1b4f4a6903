import { isPageComing, onTopPageChange } from '@/platform/pages'

/**
 * This module ignores taps that hit the wrong element. When a user quickly taps several times in the same place, all
 * these taps are meant for the element that was there at first. After the first tap, something else may appear in this
 * place: another page, a dialog, the page behind a closed dialog, or another button. It must not react to the taps that
 * follow. While a page is loading, the user may also repeat the tap that opened the page. Such taps are ignored, too.
 */

/**
 * How long a user needs to notice that the screen has changed, in milliseconds. Later taps are meant for the new
 * content.
 */
const patience = 500

/** When something else last appeared on the screen, such as another page: a timestamp of `performance.now()`. */
let screenChangedAt = -Infinity
export const noteScreenChange = () => (screenChangedAt = performance.now())
onTopPageChange(noteScreenChange)

/** The two latest taps on the screen, the newest first. */
let taps: readonly MouseEvent[] = []
/** The control that the latest tap has pressed. */
let lastControl: Element | null = null
/** The latest tap at a time when no page was loading. If a page is loading now, this tap has opened it. */
let openingTap: MouseEvent | undefined
/** The latest tap that was ignored. */
let ignoredTap: MouseEvent | undefined

globalThis.addEventListener?.(
  'click',
  (tap) => {
    if (!(tap.target instanceof Element) || isOfLabel(tap)) return
    taps = [tap, ...taps.slice(0, 1)]
    const isWaiting = isPageComing()
    const isEarly =
      (isWaiting && isSamePlace(openingTap, tap)) || (isSecondTap(tap) && isReplacement(tap.target))
    // Two quick taps on the back button are meant to leave two pages.
    if (!tap.target.closest('[data-back]')) dropEarlyTap(tap, isEarly ? Infinity : screenChangedAt)
    if (!isWaiting) openingTap = tap
    // In a picker, the control is the whole wheel, not the tapped option: the tap turns the wheel, and another tap in
    // the same place is meant for the option that is there now.
    lastControl = tap.target.closest('button, a, summary, label, [role]:not([role="option"])')
  },
  true,
)
// A tap after typing is meant for the control that is there now, and doesn't repeat an earlier tap. In a chat, for
// example, a new send button appears for each message.
globalThis.addEventListener?.(
  'beforeinput',
  () => {
    lastControl = null
    openingTap = undefined
  },
  true,
)

/**
 * Whether the browser has made this click itself, because the user tapped a label. Such a click has the same time and
 * click count as the tap. The second of two quick taps has a higher count.
 */
function isOfLabel({ timeStamp, detail }: MouseEvent): boolean {
  const [last] = taps
  return timeStamp === last?.timeStamp && detail === last.detail
}

/**
 * Whether the control that the previous tap pressed has disappeared from its place, so that this tap hits something
 * else.
 */
function isReplacement(hit: Element): boolean {
  const [, last] = taps
  if (!last || !lastControl || lastControl.contains(hit)) return false
  return !lastControl.contains(document.elementFromPoint(last.clientX, last.clientY))
}

/**
 * Ignores a tap in the same place as the previous tap if its target appeared only a moment ago, at the time `shown`.
 * Further taps are ignored as well until the user pauses.
 */
export function dropEarlyTap(tap: MouseEvent, shown: number): void {
  const [, last] = taps
  const begin = last && last === ignoredTap ? Math.max(shown, last.timeStamp) : shown
  if (tap.timeStamp - begin >= patience || !isSamePlace(last, tap)) return
  ignoredTap = tap
  tap.stopImmediatePropagation()
  tap.preventDefault()
}

export const lastTap = (): MouseEvent | undefined => taps[0]

/** False for clicks made by the keyboard or by code: they have the click count 0 and no position. */
const isSamePlace = (first: MouseEvent | undefined, second: MouseEvent): boolean =>
  first !== undefined &&
  second.detail > 0 &&
  Math.hypot(second.clientX - first.clientX, second.clientY - first.clientY) < 24

/**
 * Whether this tap is the second half of a double tap. For buttons whose first tap changes what the next one does, such
 * as open and close.
 */
export function isSecondTap(tap: MouseEvent): boolean {
  const [, last] = taps
  return isSamePlace(last, tap) && tap.timeStamp - (last?.timeStamp ?? 0) < patience
}
