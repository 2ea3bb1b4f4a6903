/** The last clicks anywhere, the newest first. */
let clicks: readonly MouseEvent[] = []
globalThis.addEventListener?.('click', (event) => (clicks = [event, ...clicks.slice(0, 1)]), true)

export const lastClick = (): MouseEvent | undefined => clicks[0]

/** Whether a finger tapped twice. Keys and scripts click without a count. */
export const isDoubleTap = (first: MouseEvent | undefined, second: MouseEvent): boolean =>
  first !== undefined &&
  second.detail > 0 &&
  second.timeStamp - first.timeStamp < 300 &&
  Math.hypot(second.clientX - first.clientX, second.clientY - first.clientY) < 24

/** For a button that takes another one's place under the finger: the second half of a double tap was meant for that. */
export const isSecondTap = (click: MouseEvent): boolean => isDoubleTap(clicks[1], click)
