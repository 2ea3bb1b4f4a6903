import { randomUUID } from 'node:crypto'
import type { WebSocket } from 'ws'
import { accounts, type Account } from './data/accounts.ts'

/** What a test arranged for the next requests to a path. */
export interface Fault {
  id: string
  method?: string
  /** The path without its query; a trailing "*" stands for any rest. */
  path: string
  /** How many requests it meets. */
  times: number
  /** The answer waits until the fault is released. */
  hold?: boolean
  /** It strikes once the route has acted: what was asked for is done, and only the answer is lost, late or wrong. */
  after?: boolean
  /** The connection breaks instead of an answer. */
  cut?: boolean
  /** Answers with this instead of the route's own answer. */
  status?: number
  headers?: Record<string, string>
  body?: unknown
  /** Answers with a renewed session token. */
  renewToken?: boolean
}

/** Keeps answers back until it is opened, which may be before they come. */
export class Gate {
  open = () => {}
  readonly opened = new Promise<void>((resolve) => (this.open = resolve))
}

export interface SentCode {
  codeId: string
  code: string
  target: string
  type: string
  sentAt: number
  used: boolean
}

interface LoggedCall {
  method: string
  path: string
  query: string
  headers: Record<string, string>
  body: unknown
  status: number
}

/** What waits for somebody outside the app: a code for a phone that scans it, an order for a buyer who pays. */
interface Errand {
  title: string
  /** By the name of its button on `/sandbox/`. */
  steps: Record<string, () => void>
}

/** A tenant's data as one user, or one test, sees and changes it. Nothing is shared between worlds. */
export class World {
  readonly faults: Fault[] = []
  /** By the id of the fault that holds the answers. */
  readonly gates = new Map<string, Gate>()
  readonly codes: SentCode[] = []
  readonly tickets = new Map<string, { target: string; type: string }>()
  readonly calls: LoggedCall[] = []
  readonly sockets = new Map<WebSocket, Account>()
  /** The conversation that is open at the other end of a socket. */
  readonly readers = new Map<WebSocket, number>()
  /** By a name that tells them apart. */
  readonly errands = new Map<string, Errand>()
  /** Who can sign in here. New accounts and new passwords hold in this world only. */
  readonly accounts: Account[] = accounts.map((account) => ({ ...account }))
  private readonly subjects = new Map<(world: World) => unknown, unknown>()

  constructor(readonly name: string) {}

  /** A subject's data, made when it is first asked for. The function that makes it is its name. */
  data<T>(create: (world: World) => T): T {
    if (!this.subjects.has(create)) this.subjects.set(create, create(this))
    return this.subjects.get(create) as T
  }
}

const worlds = new Map<string, World>()

export function worldNamed(name: string): World {
  const world = worlds.get(name) ?? new World(name)
  worlds.set(name, world)
  return world
}

export const allWorlds = (): World[] => [...worlds.values()]

// A token names its world and account, so that a restart of the sandbox signs nobody out.
export function issueToken(world: World, account: Account): string {
  const content = { world: world.name, account: account.id, serial: randomUUID() }
  return `sandbox.${Buffer.from(JSON.stringify(content)).toString('base64url')}`
}

export function readToken(token: string): { world: World; account: Account } | undefined {
  const [, content = ''] = token.split('.')
  try {
    const { world: name, account: id } = JSON.parse(Buffer.from(content, 'base64url').toString()) as {
      world: string
      account: number
    }
    const world = worldNamed(name)
    const account = world.accounts.find((one) => one.id === id)
    return account && { world, account }
  } catch {
    return undefined
  }
}
