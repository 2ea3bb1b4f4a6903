/**
 * Runs something for every item, four at a time, so that a long list neither floods the server nor takes one request
 * after the other. Gives the results in order. After a failure no further item is begun.
 */
export async function inBatches<Item, Result>(
  items: readonly Item[],
  run: (item: Item) => Promise<Result>,
  size = 4,
): Promise<Result[]> {
  const results: Result[] = []
  const queue = items.entries()
  let hasFailed = false
  async function work() {
    for (const [at, item] of queue) {
      if (hasFailed) return
      results[at] = await run(item)
    }
  }
  const workers = Array.from({ length: size }, () =>
    work().catch((error: unknown) => {
      hasFailed = true
      throw error
    }),
  )
  await Promise.all(workers)
  return results
}
