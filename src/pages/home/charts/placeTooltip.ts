export interface Point {
  x: number
  y: number
}

export interface TooltipPlacement {
  left: number
  top: number
  placement: 'above' | 'below'
  /** From the left edge of the box to the tip of its arrow. */
  arrow: number
}

/** The distance between the point and the tooltip, with room for the arrow and for the user's fingertip. */
const gap = 16
const sideMargin = 12
const endMargin = 8
const arrowMargin = 18

/**
 * If the tooltip is too large for its bounds, `low` is larger than `high`. Then use `low`: the user sees the beginning.
 */
const clamp = (value: number, low: number, high: number) => Math.max(low, Math.min(value, high))

/** Places the tooltip above the point if there is room, else below it, and always inside the bounds. */
export function placeTooltip(
  bounds: Readonly<Record<'left' | 'top' | 'right' | 'bottom', number>>,
  point: Point,
  { width, height }: { width: number; height: number },
): TooltipPlacement {
  const left = clamp(point.x - width / 2, bounds.left + sideMargin, bounds.right - width - sideMargin)
  const above = point.y - height - gap
  const placement = above >= bounds.top + endMargin ? 'above' : 'below'
  const top = placement === 'above' ? above : point.y + gap
  return {
    left,
    top: clamp(top, bounds.top + endMargin, bounds.bottom - height - endMargin),
    placement,
    arrow: clamp(point.x - left, arrowMargin, width - arrowMargin),
  }
}
