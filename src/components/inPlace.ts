import { nextTick } from 'vue'
import { Scroller } from './list/scroller'

/**
 * Runs `change` and keeps the tapped control in place on the screen, although the content above it grows or shrinks.
 * Some browsers do this by themselves, but not those of iPhones.
 */
export async function changeInPlace(tap: Event, change: () => void): Promise<void> {
  const control = tap.currentTarget as Element
  const before = control.getBoundingClientRect().top
  change()
  await nextTick()
  new Scroller(control).place += control.getBoundingClientRect().top - before
}
