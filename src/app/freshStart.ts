/**
 * Finds out why the app has to be reloaded after some of its code couldn't be loaded.
 *
 * - "updated": the server has a new version of the app, without the missing file.
 * - "failed": the file is there. But most browsers remember that a module failed, and don't request it again.
 * - undefined: the server can't be reached, so a reload wouldn't help.
 */
export async function whyFreshStart(): Promise<'updated' | 'failed' | undefined> {
  const scripts = [...document.querySelectorAll('script[type=module][src]')]
  try {
    const reply = await fetch(location.pathname, { cache: 'no-cache' })
    const hostPage = await reply.text()
    // Sometimes another server answers, for example with the sign-in page of a hotel's network.
    if (!reply.ok || !hostPage.includes('id="app"')) return undefined
    return scripts.some((script) => !hostPage.includes(script.getAttribute('src') ?? ''))
      ? 'updated'
      : 'failed'
  } catch {
    return undefined
  }
}

/**
 * Reloads the app. If a preload has failed, Safari uses the failed result even after a reload, until the file is
 * requested in another way. So request all preloaded files first.
 */
export async function startAfresh(): Promise<void> {
  const links = document.querySelectorAll<HTMLLinkElement>('link[rel$=preload]')
  const fetched = [...links].map(async ({ href }) => (await fetch(href)).text())
  await Promise.race([Promise.allSettled(fetched), new Promise((resolve) => setTimeout(resolve, 3000))])
  location.reload()
}
