/**
 * Prevents several tabs from doing the same task at once. Returns a function that ends this tab's turn; closing the tab
 * ends it, too. Returns undefined if another tab is doing the task.
 *
 * With `patience`, waits for the other tab, but at most for so many milliseconds: a tab that the phone has put to sleep
 * never ends its turn.
 */
export function takeTurn(task: string, patience = 0): Promise<(() => void) | undefined> {
  return new Promise((resolve) => {
    const goOn = () => resolve(() => undefined)
    // Browsers offer locks only over HTTPS, and refuse them in some private modes. Then go on without a lock.
    const { locks } = navigator as Partial<Navigator>
    if (!locks) return goOn()
    const waiting = new AbortController()
    if (patience) setTimeout(() => waiting.abort(), patience)
    locks
      .request(task, patience ? { signal: waiting.signal } : { ifAvailable: true }, (lock) =>
        lock ? new Promise<void>((end) => resolve(end)) : resolve(undefined),
      )
      .catch(() => (waiting.signal.aborted ? resolve(undefined) : goOn()))
  })
}
