/**
 * Keeps a task for one page of the app in the whole browser, until the answered function is called or its tab has gone.
 * Undefined: another one is at it.
 */
export function takeTurn(task: string): Promise<(() => void) | undefined> {
  return new Promise((resolve) => {
    const goOn = () => resolve(() => undefined)
    // Browsers have locks only over HTTPS, and some private modes refuse them.
    const { locks } = navigator as Partial<Navigator>
    if (!locks) return goOn()
    locks
      .request(task, { ifAvailable: true }, (lock) =>
        lock ? new Promise<void>((end) => resolve(end)) : resolve(undefined),
      )
      .catch(goOn)
  })
}
