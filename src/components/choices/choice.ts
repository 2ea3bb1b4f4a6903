/** One of the things that a user chooses from. */
export interface Choice<Value = string | number> {
  value: Value
  /** As it is shown. */
  label: string
  /** A second line, where choices stand in rows. */
  note?: string
  icon?: string
  disabled?: boolean
}

/** The choice that the Tab key reaches; the arrow keys lead to the others. */
export const isReached = <Value>(choices: readonly Choice<Value>[], at: number, chosen: Value): boolean => {
  const place = choices.findIndex(({ value }) => value === chosen)
  return at === Math.max(place, 0)
}

/** Arrow keys, Home and End choose among tabs or radio buttons, which all stand in the element that listens. */
export function chooseByKey(event: KeyboardEvent): void {
  const { currentTarget, target, key } = event
  if (!(currentTarget instanceof Element) || !(target instanceof Element)) return
  const buttons = currentTarget.querySelectorAll<HTMLElement>(':is([role="tab"], [role="radio"]):enabled')
  const at = [...buttons].indexOf(target as HTMLElement)
  const places: Record<string, number> = {
    ArrowLeft: at - 1,
    ArrowRight: at + 1,
    Home: 0,
    End: -1,
    // Tabs leave these two to the page, which they scroll.
    ...(target.getAttribute('role') === 'radio' && { ArrowUp: at - 1, ArrowDown: at + 1 }),
  }
  const place = places[key]
  if (at < 0 || place === undefined) return
  event.preventDefault()
  const button = [...buttons].at(place % buttons.length)
  button?.focus()
  button?.click()
}
