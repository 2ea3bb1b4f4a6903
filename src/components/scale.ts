/** Design pixels to the rem; the root's font size is the screen's scale (see src/styles/index.css). */
const pixelsPerRem = 20.8

/** A length given in the design's pixels, in the unit that grows with the screen. Styles are turned into it too. */
export function designLength(pixels: number): string {
  return `${Number((pixels / pixelsPerRem).toFixed(5))}rem`
}
