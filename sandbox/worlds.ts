import { randomUUID } from 'node:crypto'
import type { WebSocket } from 'ws'
import { accounts, type Account } from './data/accounts.ts'

/** A failure, a delay or another answer that a test has ordered for the next requests to a path. */
export interface Fault {
  id: string
  method?: string
  /** The path without its query; a trailing "*" stands for any rest. */
  path: string
  /** To how many requests the fault applies. */
  times: number
  /** The answer waits until the fault is released. */
  hold?: boolean
  /** The route does its work first: only its answer is lost, late or wrong. */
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

/** Holds answers back until a test calls `open`, which may also happen before the request comes. */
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

/**
 * Something that happens outside the app, such as scanning a code or paying an order. `/sandbox/` has buttons for it.
 */
interface Errand {
  title: string
  /** The steps by the label of their button on `/sandbox/`. */
  steps: Record<string, () => void>
}

/** A separate copy of the tenant's data with all its accounts, for one test or one person who tries the app. */
export class World {
  readonly faults: Fault[] = []
  /** By the id of the fault that holds the answers. */
  readonly gates = new Map<string, Gate>()
  readonly codes: SentCode[] = []
  readonly tickets = new Map<string, { target: string; type: string }>()
  readonly calls: LoggedCall[] = []
  readonly sockets = new Map<WebSocket, Account>()
  /** The id of the conversation that a page has open, by the page's socket. */
  readonly readers = new Map<WebSocket, number>()
  /** By a unique name. */
  readonly errands = new Map<string, Errand>()
  /** The accounts of this world. New accounts and passwords are valid only here. */
  readonly accounts: Account[] = accounts.map((account) => ({ ...account }))
  private readonly subjects = new Map<(world: World) => unknown, unknown>()

  constructor(readonly name: string) {}

  /**
   * The data of one subject, such as the tags. `create` makes it at the first call, and is also the key to find it
   * again.
   */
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

// A token contains the names of its world and account, so users stay signed in when the sandbox restarts.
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
