import { mediaMatches } from '@/platform/system'

/**
 * Sets the class "is-touched", which hides the focus ring, when the user touches or clicks something. Removes it when a
 * key is pressed.
 */
export function watchInput(): void {
  const { classList } = document.documentElement
  // On phones, set the class at once: changing it at the first touch would make the app stutter.
  classList.toggle('is-touched', mediaMatches('(pointer: coarse)'))
  addEventListener('pointerdown', () => classList.add('is-touched'), true)
  addEventListener('keydown', () => classList.remove('is-touched'), true)
}
