import type { Plugin } from 'postcss'
import { designLength } from '../src/components/scale.ts'

/**
 * Converts the pixels in the stylesheets into rem, so that sizes grow with the screen. The font size of `html` stays,
 * because it defines how large one rem is.
 */
export function designPixels(): Plugin {
  const toRem = (value: string) =>
    value.replace(/(?<![\w.-])(\d*\.?\d+)px\b/g, (length, pixels: string) =>
      Number(pixels) === 0 ? length : designLength(Number(pixels)),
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
