import { mediaMatches } from '@/platform/system'

/** Tells the styles whether the app is used by touch or by keys. */
export function watchInput(): void {
  const { classList } = document.documentElement
  // The first touch would otherwise find all styles to be worked out anew, and stutter.
  classList.toggle('is-touched', mediaMatches('(pointer: coarse)'))
  addEventListener('pointerdown', () => classList.add('is-touched'), true)
  addEventListener('keydown', () => classList.remove('is-touched'), true)
}
