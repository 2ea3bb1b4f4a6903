/** Tells the styles whether the app is used by touch or by keys. */
export function watchInput(): void {
  const { classList } = document.documentElement
  addEventListener('pointerdown', () => classList.add('is-touched'), true)
  addEventListener('keydown', () => classList.remove('is-touched'), true)
}
