/**
 * Whether the server holds another version of the app by now. It then lacks the code that this one has yet to load, and
 * only a fresh start helps.
 */
export async function isOutdated(): Promise<boolean> {
  const scripts = [...document.querySelectorAll('script[type=module][src]')]
  try {
    const reply = await fetch(location.pathname, { cache: 'no-cache' })
    const hostPage = await reply.text()
    // Something else may answer in the server's place, such as the sign-in page of a hotel's network.
    if (!reply.ok || !hostPage.includes('id="app"')) return false
    return scripts.some((script) => !hostPage.includes(script.getAttribute('src') ?? ''))
  } catch {
    return false
  }
}
