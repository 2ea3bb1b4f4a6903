/**
 * What a write in several steps has done already, so that the next try sends only the rest: a name that was saved
 * before its address was refused isn't saved again, and a spent code isn't sent twice.
 *
 *   await steps.once('phone', phone, () => userApi.updatePhone({ phone, code }))
 *   await steps.once('name', name, () => userApi.updateName({ name }))
 *   steps.forget()
 */
export class DoneSteps {
  private readonly done = new Map<string, { values: string; result: unknown }>()

  /** Runs a step unless it succeeded before for the same values, and gives its result either way. */
  async once<Result>(step: string, values: unknown, run: () => Promise<Result>): Promise<Result> {
    const key = JSON.stringify(values) ?? ''
    const before = this.done.get(step)
    if (before?.values === key) return before.result as Result
    const result = await run()
    this.done.set(step, { values: key, result })
    return result
  }

  /** All is done, or the next try is about something else. */
  forget(): void {
    this.done.clear()
  }
}
