import type { Plugin } from 'postcss'

/** Design pixels to the rem; the root's font size is the screen's scale (see src/styles/index.css). */
const pixelsPerRem = 20.8

/** Turns the design's pixels into rem. A plain 0px keeps its unit, which max() and calc() need. */
export function designPixels(): Plugin {
  const toRem = (value: string) =>
    value.replace(/(?<![\w.-])(\d*\.?\d+)px\b/g, (length, pixels: string) =>
      Number(pixels) === 0 ? length : `${Number((Number(pixels) / pixelsPerRem).toFixed(5))}rem`,
    )
  return {
    postcssPlugin: 'design-pixels',
    Once(root) {
      root.walkDecls((declaration) => {
        const rule = declaration.parent
        const isRootSize =
          declaration.prop === 'font-size' &&
          rule?.type === 'rule' &&
          'selector' in rule &&
          rule.selector === 'html'
        if (!isRootSize && declaration.value.includes('px')) declaration.value = toRem(declaration.value)
      })
    },
  }
}
