/**
 * Prevents several tabs from doing the same task at once. Returns a function that ends this tab's turn; closing the tab
 * ends it, too. Returns undefined if another tab has the turn.
 *
 * With `patience`, waits at most so many milliseconds for the other tab's turn to end. After that, the caller may go on
 * anyway: a tab that the phone has put to sleep never ends its turn.
 */
export function takeTurn(task: string, patience = 0): Promise<(() => void) | undefined> {
  return new Promise((resolve) => {
    const goOn = () => resolve(() => undefined)
    // Browsers offer locks only over HTTPS, and refuse them in some private modes: go on without one.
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
