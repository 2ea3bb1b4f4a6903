/**
 * What Enter does in a single line of text, on the phone's keyboard, too. The browser would submit the form, although
 * the user may not have finished it. So Enter goes on to the next field of the same form or card if that is a text, and
 * closes the keyboard otherwise. Only fields with one of these hints leave the key to their form or page.
 */
const submitting = ['go', 'search', 'send']

const isOwn = (input: EventTarget | null): input is HTMLInputElement =>
  input instanceof HTMLInputElement && !submitting.includes(input.enterKeyHint)

function nextText(input: HTMLElement): HTMLElement | undefined {
  const fields = input
    .closest('form, .card, dialog, main')
    ?.querySelectorAll<HTMLElement>(':is(input, textarea, [aria-haspopup], [role="checkbox"]):enabled')
  // The page may also contain a list that is hidden while the user edits one of its records.
  const all = [...(fields ?? [])].filter((field) => field.offsetParent)
  const next = all[all.indexOf(input) + 1]
  return next?.matches(':read-write') ? next : undefined
}

/** Labels the key. Call this also before the field gets the focus: some iPhones read the label before `focus` fires. */
export function labelEnterKey({ target }: Pick<Event, 'target'>): void {
  if (isOwn(target)) target.enterKeyHint = nextText(target) ? 'next' : 'done'
}

export function pressEnter(event: KeyboardEvent): void {
  const { target: input } = event
  // Don't move the focus if Enter confirms text in an input method, for example for Chinese. In Safari, only the key
  // code 229 shows this.
  if (!(input instanceof HTMLInputElement) || event.isComposing || event.keyCode === 229) return
  // If the user holds the key, it mustn't run through all fields and then submit the form.
  if (event.repeat) return event.preventDefault()
  if (!isOwn(input)) return
  event.preventDefault()
  const next = nextText(input)
  labelEnterKey({ target: next ?? null })
  next?.focus()
  // Don't focus the submit button instead: another Enter would press it.
  if (document.activeElement === input) input.blur()
}
