/** Design pixels to the rem; the root's font size is the screen's scale (see src/styles/index.css). */
const pixelsPerRem = 20.8

/**
 * A length given in the design's pixels, in the unit that grows with the screen. Styles are turned into it too. It is
 * rounded up: iPhones zoom in on an input whose text is the least bit smaller than 16 px.
 */
export function designLength(pixels: number): string {
  return `${Math.ceil((pixels / pixelsPerRem) * 1e5) / 1e5}rem`
}

/** How many pixels of this screen a design pixel has, for what is measured and placed by code. */
export const designScale = (): number =>
  Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / pixelsPerRem
