import { isPageComing, onTopPageChange } from '@/platform/pages'

/**
 * Ignores taps that were meant for something else. When a user taps repeatedly in the same place, all the taps are
 * meant for the first target. Something new may have appeared there since: another page, a dialog, the page behind a
 * closed dialog, or another button. It must not react to these taps. The tap that opens a page may also be repeated
 * while the page is loading: these taps are ignored, too.
 */

/** In milliseconds. A tap after such a pause is meant for what is there now. */
const patience = 500

/** When another page last came to the front or a dialog closed: a timestamp of `performance.now()`. */
let screenChangedAt = -Infinity
export const noteScreenChange = () => (screenChangedAt = performance.now())
onTopPageChange(noteScreenChange)

/** The last two taps on the screen, the newest first. */
let taps: readonly MouseEvent[] = []
/** The control that the last tap has pressed. */
let lastControl: Element | null = null
/** The last tap before a page began to load: the one that has opened this page. */
let openingTap: MouseEvent | undefined
/** The last tap that was ignored. */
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
    // Leave out the options of a wheel: each tap moves the wheel, and the next one is meant for the option that is
    // there then.
    lastControl = tap.target.closest('button, a, summary, label, [role]:not([role="option"])')
  },
  true,
)
// A tap after typing is meant for the control that is there now. In a chat, for example, a new send button appears for
// each message.
globalThis.addEventListener?.('beforeinput', () => (lastControl = null), true)

/**
 * Whether the browser has made this click itself, because the user tapped a label. Such a click has the same time and
 * click count as the tap. The second of two quick taps has a higher count.
 */
function isOfLabel({ timeStamp, detail }: MouseEvent): boolean {
  const [last] = taps
  return timeStamp === last?.timeStamp && detail === last.detail
}

/** Whether the control of the last tap has disappeared from its place, and this tap hits something else there. */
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

/** Whether this tap is the second half of a double tap. For buttons that do something else after the first tap. */
export function isSecondTap(tap: MouseEvent): boolean {
  const [, last] = taps
  return isSamePlace(last, tap) && tap.timeStamp - (last?.timeStamp ?? 0) < patience
}
