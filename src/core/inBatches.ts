/**
 * Calls `run` for every item, for at most `size` items at the same time: all at once would flood the server, one after
 * another would take long. Returns the results in the order of the items. After a failure, starts no further item.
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
