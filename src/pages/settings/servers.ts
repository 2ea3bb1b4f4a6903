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
 * The servers that result from the entries. When the API server changes, the other two change with it, unless the user
 * has changed them as well. An empty realtime address means that it is derived from the API server's.
 */
export function readServers(entries: Servers, current: Servers): Servers {
  const apiBase = entries.apiBase.trim().replace(/\/+$/, '')
  const moved = apiBase !== current.apiBase
  const follow = (name: 'wsBase' | 'knowledgeBase', follower: string) => {
    const entry = entries[name].trim()
    return moved && entry === current[name] ? follower : entry
  }
  const wsBase = follow('wsBase', '')
  // Check only new addresses. The present ones may come from the installation, which allows more, such as plain http to
  // this machine.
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
