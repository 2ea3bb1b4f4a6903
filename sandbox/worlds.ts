import { randomUUID } from 'node:crypto'
import type { WebSocket } from 'ws'
import { accounts, type Account } from './story/accounts.ts'

/** A failure, a delay or another response that a test has arranged for the next requests to a path. */
export interface Fault {
  id: string
  method?: string
  /** The path without its query; a trailing "*" stands for any rest. */
  path: string
  /** The number of requests to which the fault applies. */
  times: number
  /** The response waits until the test releases the fault. */
  hold?: boolean
  /** The route does its work first: only its response is lost, late or wrong. */
  after?: boolean
  /** The connection breaks, so the app gets no response. */
  cut?: boolean
  /** `status` and `body` replace the route's own response. */
  status?: number
  body?: unknown
}

/** Holds responses back until a test calls `open`. The test can also call it before the request arrives. */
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
  body: unknown
  status: number
}

/**
 * Something that happens outside the app, such as scanning a code or paying an order. `/sandbox/` has buttons for it.
 */
interface Errand {
  title: string
  /** The functions that the buttons on `/sandbox/` call, by the button's label. */
  steps: Record<string, () => void>
}

/** A separate copy of the sample data with all accounts, for one test or for one person who tries the app. */
export class World {
  readonly faults: Fault[] = []
  /** The keys are the ids of the faults that hold responses back. */
  readonly gates = new Map<string, Gate>()
  readonly codes: SentCode[] = []
  readonly tickets = new Map<string, { target: string; type: string }>()
  readonly calls: LoggedCall[] = []
  readonly sockets = new Map<WebSocket, Account>()
  /** For each socket, the id of the conversation that the user is reading. New messages there don't count as unread. */
  readonly readers = new Map<WebSocket, number>()
  /** The keys are names that identify the errand, such as "scan 901". */
  readonly errands = new Map<string, Errand>()
  /** The accounts of this world. New accounts and passwords are valid only here. */
  readonly accounts: Account[] = accounts.map((account) => ({ ...account }))
  private readonly subjects = new Map<(world: World) => unknown, unknown>()

  constructor(readonly name: string) {}

  /**
   * Returns this world's data of one subject, such as the tags. The first call creates the data with `create`. Later
   * calls with the same function return the same data.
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

// A token contains the name of the world and the account's id, so users stay signed in when the sandbox restarts.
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
