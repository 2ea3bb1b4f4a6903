let queue: Promise<unknown> = Promise.resolve()

/** Runs only one navigation at a time: each waits until the previous one has ended. */
export function navigate<T>(run: () => Promise<T>): Promise<T> {
  const done = queue.then(run)
  queue = done.catch(() => undefined)
  return done
}
