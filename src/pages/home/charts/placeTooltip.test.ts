import { expect, test } from 'vitest'
import { placeTooltip } from './placeTooltip'

const bounds = { left: 0, top: 50, right: 390, bottom: 750 }

test.each([
  ['above the point', [200, 400], [100, 60], [150, 324, 'above', 50]],
  ['below it, where there is no room above', [200, 133], [100, 60], [150, 149, 'below', 50]],
  ['above, where there is just enough', [200, 134], [100, 60], [150, 58, 'above', 50]],
  ['inside the left edge, the arrow away from the corner', [5, 400], [100, 60], [12, 324, 'above', 18]],
  ['inside the right edge', [385, 400], [100, 60], [278, 324, 'above', 82]],
  ['inside the bottom', [200, 745], [100, 690], [150, 58, 'below', 50]],
  ['from the left, when it is too wide', [200, 400], [400, 60], [12, 324, 'above', 188]],
] as const)('a tooltip stands %s', (_, [x, y], [width, height], [left, top, placement, arrow]) => {
  expect(placeTooltip(bounds, { x, y }, { width, height })).toEqual({ left, top, placement, arrow })
})
