/** An option that the user can choose. */
export interface Choice<Value = string | number> {
  value: Value
  label: string
  /** A second line below the label. Only `RadioList` and `CheckList` show it. */
  note?: string
  icon?: string
  disabled?: boolean
}

/**
 * Whether the Tab key stops at this option. It stops only at the chosen option, or at the first one if none is chosen.
 * The arrow keys lead to the others. Disabled options are skipped, because they can't have the focus.
 */
export function isTabStop(
  choices: readonly Pick<Choice<unknown>, 'value' | 'disabled'>[],
  at: number,
  chosen: unknown,
): boolean {
  const enabled = choices.filter(({ disabled }) => !disabled)
  return choices[at] === (enabled.find(({ value }) => value === chosen) ?? enabled[0])
}

/**
 * Lets the user choose tabs or radio buttons with the arrow keys, Home and End. Use this function as the `keydown`
 * listener of the element that contains the buttons.
 */
export function chooseByKey(event: KeyboardEvent): void {
  const { currentTarget, target, key } = event
  if (!(currentTarget instanceof Element) || !(target instanceof Element)) return
  // With these keys, the arrows belong to the browser: Alt and the left arrow go back.
  if (event.altKey || event.ctrlKey || event.metaKey) return
  const buttons = currentTarget.querySelectorAll<HTMLElement>(':is([role="tab"], [role="radio"]):enabled')
  const at = [...buttons].indexOf(target as HTMLElement)
  const places: Record<string, number> = {
    ArrowLeft: at - 1,
    ArrowRight: at + 1,
    Home: 0,
    End: -1,
    // Only for radio buttons and for tabs in a column: on other tabs, these two keys scroll the page.
    ...(currentTarget.matches('[role="radiogroup"], [aria-orientation="vertical"]') && {
      ArrowUp: at - 1,
      ArrowDown: at + 1,
    }),
  }
  const place = places[key]
  if (at < 0 || place === undefined) return
  event.preventDefault()
  const button = [...buttons].at(place % buttons.length)
  button?.focus()
  button?.click()
}
