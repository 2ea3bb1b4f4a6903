/**
 * Remembers which steps of a write have succeeded, so that the next try sends only the others. This matters for
 * verification codes, for example: a code works only once, so it must not be sent again.
 *
 *   await steps.once('phone', phone, () => userApi.updatePhone({ phone, code }))
 *   await steps.once('name', name, () => userApi.updateName({ name }))
 *   steps.forget()
 */
export class DoneSteps {
  private readonly done = new Map<string, { values: string; result: unknown }>()

  /**
   * Runs a step and returns its result. If it has already succeeded with the same values, returns the earlier result.
   */
  async once<Result>(step: string, values: unknown, run: () => Promise<Result>): Promise<Result> {
    const key = JSON.stringify(values) ?? ''
    const before = this.done.get(step)
    if (before?.values === key) return before.result as Result
    const result = await run()
    this.done.set(step, { values: key, result })
    return result
  }

  /** Call this when all steps are done, or when the next try is a different write. */
  forget(): void {
    this.done.clear()
  }
}
