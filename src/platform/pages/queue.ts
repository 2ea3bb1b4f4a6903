let queue: Promise<unknown> = Promise.resolve()

/** One navigation at a time; the next one waits. */
export function navigate<T>(run: () => Promise<T>): Promise<T> {
  const done = queue.then(run)
  queue = done.catch(() => undefined)
  return done
}
