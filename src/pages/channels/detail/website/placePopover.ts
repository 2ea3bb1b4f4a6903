type Box = Readonly<Record<'left' | 'right' | 'top' | 'bottom', number>>

const margin = 8
const gap = 7

/**
 * Places the popover below the anchor, or above if there is no room. If it is too large, its beginning stays visible.
 */
export function placePopover(bounds: Box, anchor: Box, width: number, height: number) {
  const left = Math.min((anchor.left + anchor.right - width) / 2, bounds.right - width - margin)
  const below = anchor.bottom + gap
  const top = below + height > bounds.bottom - margin ? anchor.top - height - gap : below
  return {
    left: Math.max(left, bounds.left + margin),
    top: Math.max(Math.min(top, bounds.bottom - height - margin), bounds.top + margin),
  }
}
