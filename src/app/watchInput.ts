import { mediaMatches } from '@/platform/system'

/** Sets the class "is-touched" while the user touches the screen or uses a mouse, and removes it for the keyboard. */
export function watchInput(): void {
  const { classList } = document.documentElement
  // On phones, set the class at once: changing it at the first touch would make the app stutter.
  classList.toggle('is-touched', mediaMatches('(pointer: coarse)'))
  addEventListener('pointerdown', () => classList.add('is-touched'), true)
  addEventListener('keydown', () => classList.remove('is-touched'), true)
}
