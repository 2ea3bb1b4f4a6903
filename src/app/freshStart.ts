/**
 * Why code that couldn't be loaded comes with a fresh start only. The server may hold another version of the app by now,
 * which lacks it. And most browsers remember that a module failed: with the connection back, they still don't ask for it.
 *
 * Nothing while the server is out of reach.
 */
export async function whyFreshStart(): Promise<'updated' | 'failed' | undefined> {
  const scripts = [...document.querySelectorAll('script[type=module][src]')]
  try {
    const reply = await fetch(location.pathname, { cache: 'no-cache' })
    const hostPage = await reply.text()
    // Something else may answer in the server's place, such as the sign-in page of a hotel's network.
    if (!reply.ok || !hostPage.includes('id="app"')) return undefined
    return scripts.some((script) => !hostPage.includes(script.getAttribute('src') ?? ''))
      ? 'updated'
      : 'failed'
  } catch {
    return undefined
  }
}

/**
 * Loads the app anew. Safari takes a file that failed as a preload for the file itself, even after a reload, until
 * somebody else has asked for it.
 */
export async function startAfresh(): Promise<void> {
  const links = document.querySelectorAll<HTMLLinkElement>('link[rel$=preload]')
  const fetched = [...links].map(async ({ href }) => (await fetch(href)).text())
  await Promise.race([Promise.allSettled(fetched), new Promise((resolve) => setTimeout(resolve, 3000))])
  location.reload()
}
