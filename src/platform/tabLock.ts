/**
 * Keeps a task for one page of the app in the whole browser, until the answered function is called or its tab has gone.
 * Undefined: another one is at it. With `patience` its end is awaited, but no longer than so many milliseconds: a tab
 * that the phone has put to sleep keeps its turn.
 */
export function takeTurn(task: string, patience = 0): Promise<(() => void) | undefined> {
  return new Promise((resolve) => {
    const goOn = () => resolve(() => undefined)
    // Browsers have locks only over HTTPS, and some private modes refuse them.
    const { locks } = navigator as Partial<Navigator>
    if (!locks) return goOn()
    const waiting = new AbortController()
    if (patience) setTimeout(() => waiting.abort(), patience)
    locks
      .request(task, patience ? { signal: waiting.signal } : { ifAvailable: true }, (lock) =>
        lock ? new Promise<void>((end) => resolve(end)) : resolve(undefined),
      )
      .catch(goOn)
  })
}
