import { normalizeHttpBase } from '@/core/addresses'

export interface Servers {
  apiBase: string
  wsBase: string
  knowledgeBase: string
}

/** An address that can't be used. The message is a text key. */
export class WrongServer extends Error {
  constructor(
    readonly field: keyof Servers,
    message: string,
  ) {
    super(message)
  }
}

const host = String.raw`[a-z\d.-]+(:\d{1,5})?`
const httpsOrigin = new RegExp(`^https://${host}$`, 'i')
const secureSocket = new RegExp(String.raw`^wss://${host}(/[^\s?#]*)?$`, 'i')

/**
 * Returns the addresses to save. If the user has changed the API server but not another address, this other address is
 * replaced by the one that belongs to the new server. An empty `wsBase` means that the app derives it from `apiBase`.
 */
export function readServers(entries: Servers, current: Servers): Servers {
  const apiBase = entries.apiBase.trim().replace(/\/+$/, '')
  const moved = apiBase !== current.apiBase
  const follow = (name: 'wsBase' | 'knowledgeBase', follower: string) => {
    const entry = entries[name].trim()
    return moved && entry === current[name] ? follower : entry
  }
  const wsBase = follow('wsBase', '')
  // If the user hasn't changed an address, it can come from the settings of the build. Don't check it then: a build for
  // development can use http.
  if (moved && apiBase && !httpsOrigin.test(apiBase)) throw new WrongServer('apiBase', 'mobile.invalidServer')
  if (wsBase && wsBase !== current.wsBase && !secureSocket.test(wsBase))
    throw new WrongServer('wsBase', 'mobile.invalidServer')
  return { apiBase, wsBase, knowledgeBase: readKnowledgeBase(follow('knowledgeBase', '/know'), apiBase) }
}

function readKnowledgeBase(entry: string, apiBase: string): string {
  try {
    const knowledgeBase = normalizeHttpBase(entry, true)
    return knowledgeBase.startsWith('/') ? apiBase + knowledgeBase : knowledgeBase
  } catch (error) {
    throw new WrongServer('knowledgeBase', (error as Error).message)
  }
}
