/**
 * How many design pixels one rem has. A design pixel is 1 px on most phones, and slightly more on wide ones (see
 * `src/styles/index.css`).
 */
const pixelsPerRem = 20.8

/**
 * Converts design pixels to rem, which grow with the screen. For stylesheets, the build does this. The result is
 * rounded up, because iPhones zoom in on an input if its text is even slightly smaller than 16 px.
 */
export function designLength(pixels: number): string {
  return `${Math.ceil((pixels / pixelsPerRem) * 1e5) / 1e5}rem`
}

/** How many CSS pixels a design pixel has on this screen, for code that measures or places elements. */
export const designScale = (): number =>
  Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / pixelsPerRem
