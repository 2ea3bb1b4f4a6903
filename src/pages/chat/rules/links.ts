/**
 * These functions find links in customers' messages. A text of twice the length must take at most twice the time.
 * Otherwise a customer could block the app with a long text.
 */

/**
 * A text with one of these characters isn't shown as a link: white space, control characters, invisible characters,
 * direction marks, and characters that could end an HTML attribute.
 */
const unsafe = /[\s\u0000-\u001f\u007f-\u009f\u200b-\u200f\u202a-\u202e\u2066-\u2069<>"'\\]/

/** The address unchanged if it is a plain web address, else undefined. */
export function safeHttpUrl(text: string): string | undefined {
  const host = /^https?:\/\/([^/?#]*)/i.exec(text)?.[1]
  if (!host || host.includes('@') || unsafe.test(text)) return undefined
  try {
    const { protocol, hostname, username, password } = new URL(text)
    return /^https?:$/.test(protocol) && hostname && !username && !password ? text : undefined
  } catch {
    return undefined
  }
}

/** Host and path, so that the user sees where the link leads. */
export function linkLabel(address: string): string {
  if (!safeHttpUrl(address)) return address
  const { host, pathname } = new URL(address)
  return host + (pathname === '/' ? '' : pathname)
}

const partners: Readonly<Record<string, string>> = { ')': '(', ']': '[', '}': '{', '）': '（', '】': '【' }

/** Removes the punctuation of the sentence from the end of an address, as in "(see https://example.com/a)." */
function trimUrlPunctuation(address: string): string {
  const counts = new Map<string, number>()
  for (const letter of address) counts.set(letter, (counts.get(letter) ?? 0) + 1)
  let end = address.length
  for (; end > 0; end--) {
    const last = address.charAt(end - 1)
    const partner = partners[last]
    const isLoose = partner
      ? (counts.get(last) ?? 0) > (counts.get(partner) ?? 0)
      : '.,;!?:，。；！？、：'.includes(last)
    if (!isLoose) break
    counts.set(last, (counts.get(last) ?? 0) - 1)
  }
  return address.slice(0, end)
}

/**
 * Returns the address if it is part of a Markdown link, "[label](address)". The address can contain pairs of brackets.
 */
function markdownLinkTarget(text: string, start: number, end: number): string | undefined {
  if (text.slice(start - 2, start) !== '](') return undefined
  let at = start - 3
  while (at >= 0 && !'[]\r\n'.includes(text.charAt(at))) at--
  if (text.charAt(at) !== '[') return undefined
  let open = 0
  for (let place = start; place < end; place++) {
    const letter = text.charAt(place)
    if (letter === '(') open++
    if (letter === ')' && open-- === 0) return text.slice(start, place)
  }
  return undefined
}

interface FoundLink {
  address: string
  start: number
  end: number
}

export function findLinks(text: string): FoundLink[] {
  const links: FoundLink[] = []
  const beginning = /https?:\/\//gi
  /**
   * The position of the next white space. The text is searched for it only once, even if many addresses follow each
   * other without white space.
   */
  let runEnd = 0
  for (let match = beginning.exec(text); match; match = beginning.exec(text)) {
    const start = match.index
    if (start >= runEnd) {
      const length = text.slice(start).search(/\s/)
      runEnd = length < 0 ? text.length : start + length
    }
    const address = markdownLinkTarget(text, start, runEnd) ?? trimUrlPunctuation(text.slice(start, runEnd))
    const isSafe = safeHttpUrl(address) !== undefined
    if (isSafe) links.push({ address, start, end: start + address.length })
    beginning.lastIndex = isSafe ? start + address.length : runEnd
  }
  return links
}
