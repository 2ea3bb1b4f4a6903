import type { World } from '../worlds.ts'
import type { Account } from './accounts.ts'
import { Chance } from './chance.ts'
import { allCustomers, type Customer, customerNamed } from './customers.ts'
import { firstMembers, firstTeams, memberNamed } from './members.ts'
import { isFresh, isLeftWaiting, type Message, messagesOf } from './messages.ts'
import { scenarioOf } from './scenarios.ts'

/** A customer's chat with the business. Each customer has exactly one, with the same id as the customer. */
export interface Conversation {
  id: number
  customer: Customer
  /** The time of the latest message, as a timestamp in milliseconds. */
  updatedAt: number
  mode: 'ai' | 'human'
  /** An ISO date and time; empty if the conversation isn't completed. */
  completedAt: string
  /** Increases when the conversation is completed or reopened. */
  version: number
  unread: number
  pinned: boolean
  teamId: number | undefined
  memberId: number | undefined
  aiTranslate: boolean
  targetLanguage: string
}

const hour = 3_600_000

/** The conversations as they are before a user changes them. Changes are stored separately (`createChanges`). */
const beginnings = new WeakMap<Customer, Conversation>()

function begin(customer: Customer): Conversation {
  const conversation = beginnings.get(customer) ?? draw(customer)
  beginnings.set(customer, conversation)
  return conversation
}

function draw(customer: Customer): Conversation {
  const { id, lastAt, channel } = customer
  const scenario = scenarioOf(id)
  const chance = new Chance(id * 7 + 1)
  const isWaiting = isLeftWaiting(customer)
  const byBot = channel.botId > 0 && !isWaiting && chance.is(0.72)
  const isDone = !isFresh(customer) && chance.is(0.8)
  const hasMember = !byBot && chance.is(0.6)
  // Developers can sign in as one of the first three members. Assign the waiting customers to these three, so that
  // developers find chats to answer.
  const members = isWaiting ? firstMembers.slice(0, 3) : firstMembers
  return {
    id,
    customer,
    updatedAt: lastAt,
    mode: scenario?.mode ?? (scenario || byBot ? 'ai' : 'human'),
    completedAt: (scenario ? scenario.completed : isDone) ? new Date(lastAt + hour / 6).toISOString() : '',
    version: 1,
    unread: scenario ? (scenario.unread ?? 0) : isWaiting ? chance.whole(1, 3) : 0,
    pinned: scenario?.pinned ?? false,
    memberId: scenario ? scenario.memberId : hasMember ? chance.pick(members).id : undefined,
    teamId: scenario
      ? scenario.teamId
      : !byBot && !hasMember && chance.is(0.5)
        ? chance.pick(firstTeams).id
        : undefined,
    aiTranslate: false,
    targetLanguage: '',
  }
}

/** What the users of a world (a copy of the sample data) have changed, by the conversation's id. */
const createChanges = () => new Map<number, Partial<Conversation>>()

function withChanges(world: World, customer: Customer): Conversation {
  const change = world.data(createChanges).get(customer.id)
  return change ? { ...begin(customer), ...change } : begin(customer)
}

export function findConversation(world: World, id: number): Conversation | undefined {
  const customer = customerNamed(world, id)
  return customer && withChanges(world, customer)
}

export function changeConversation(world: World, id: number, change: Partial<Conversation>): void {
  const changes = world.data(createChanges)
  changes.set(id, { ...changes.get(id), ...change })
}

/** The conversations that the account may see: first the pinned ones, then the others, the newest first. */
export function listConversations(world: World, account: Account): Conversation[] {
  return allCustomers()
    .customers.map((customer) => withChanges(world, customer))
    .filter((conversation) => isVisible(world, conversation, account))
    .sort((one, other) => Number(other.pinned) - Number(one.pinned) || other.updatedAt - one.updatedAt)
}

export function isVisible(world: World, { memberId, teamId }: Conversation, account: Account): boolean {
  if (account.permissionMode !== 'enforced' || account.dataScope === 'platform') return true
  if (memberId === account.id) return true
  const teams = memberNamed(world, account.id)?.teamIds ?? []
  return account.dataScope === 'team' && teamId !== undefined && teams.includes(teamId)
}

/** Whether the customer is waiting for a reply from the staff. */
export function isPending(world: World, conversation: Conversation): boolean {
  if (conversation.mode === 'ai' || conversation.completedAt) return false
  return lastMessage(world, conversation)?.from === 'customer'
}

export const lastMessage = (world: World, conversation: Conversation): Message | undefined =>
  messagesOf(world, conversation.customer).at(-1)
