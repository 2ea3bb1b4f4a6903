import type { World } from '../worlds.ts'
import type { Account } from './accounts.ts'
import { Chance } from './chance.ts'
import type { Channel } from './channels.ts'
import { changeConversation, findConversation, isVisible } from './conversations.ts'
import { allCustomers, type Customer, customerNamed, newCustomers } from './customers.ts'
import { firstIntent, type Intent } from './intents.ts'
import { scenarioOf } from './scenarios.ts'
import { changeTagging } from './tags.ts'

export interface BaseInfo {
  firstName: string
  lastName: string
  companyName: string
  phoneCountry: string
  phoneNumber: string
  email: string
  city: string
  country: string
}

export const noInfo: BaseInfo = {
  firstName: '',
  lastName: '',
  companyName: '',
  phoneCountry: '',
  phoneNumber: '',
  email: '',
  city: '',
  country: '',
}

export interface Photo {
  version: number
  url: string
  source: '' | 'channel' | 'custom' | 'library'
  assetId: string
}

/** What the business knows about a customer. */
export interface Person {
  customer: Customer
  name: string
  /** Null if the staff have entered nothing. */
  info: BaseInfo | null
  profileVersion: number
  social: Record<string, string>
  notes: readonly string[]
  remark: string
  photo: Photo
  canEditPhoto: boolean
  source: 'conversation' | 'import' | 'wechat_sync' | 'wecom_sync'
  intent: Intent | null
  deleted: boolean
}

const companies = [
  'Osterby Hotels',
  'Tanjong Studio',
  '木兰设计',
  'Halden & Rowe',
  '云栖民宿',
  'Pasir Clinics',
  '和記室內設計',
]
const cities = ['Singapore', 'Johor Bahru', 'Ipoh', 'Penang']
const chineseCities = ['上海', '杭州', '苏州', '南京']

const noPhoto: Photo = { version: 0, url: '', source: '', assetId: '' }
const libraryPhoto = (number: number, version = 1): Photo => {
  const assetId = `avatar-${String(number).padStart(2, '0')}`
  return { version, url: `/images/customer-avatars/${assetId}.webp`, source: 'library', assetId }
}

/** Customers with special data for tests, by their ids. */
const special: Readonly<Record<number, Partial<Person>>> = {
  801: {
    info: {
      firstName: 'Hana',
      lastName: 'Sato',
      companyName: 'Norlavik Studio',
      phoneCountry: '65',
      phoneNumber: '8000 0142',
      email: 'hana.sato@mail.example',
      city: 'Singapore',
      country: 'Singapore',
    },
    social: { instagram: '@hana.at.home', linkedin: 'hana-sato' },
    notes: ['Prefers messages after 6 pm.', 'Has two cats: nothing that frays.'],
    photo: libraryPhoto(5, 2),
    canEditPhoto: true,
  },
  802: { notes: ['周四下午在家', '书房窗户带转角', '先看浅色样布'], photo: libraryPhoto(6) },
  // The staff can't change this customer's photo.
  803: { canEditPhoto: false, photo: libraryPhoto(3) },
  // The country code has a plus, as in old records.
  805: {
    info: {
      ...noInfo,
      firstName: 'Wei Ling',
      lastName: 'Tan',
      phoneCountry: '+65',
      phoneNumber: '8000 0805',
    },
  },
  806: { info: null, notes: [] },
}

/** Splits a name into first name and last name. A single word becomes the first name. */
function splitName({ name, isChinese }: Customer): Pick<BaseInfo, 'firstName' | 'lastName'> {
  const at = isChinese ? (name.startsWith('欧阳') ? 2 : 1) : name.lastIndexOf(' ')
  if (at < 0) return { firstName: name, lastName: '' }
  const [one, other] = [name.slice(0, at), name.slice(at).trim()]
  return isChinese ? { firstName: other, lastName: one } : { firstName: one, lastName: other }
}

const drawn = new WeakMap<Customer, Person>()

function draw(customer: Customer): Person {
  const { id, latin, isChinese, channel, isLead } = customer
  const chance = new Chance(id * 17 + 3)
  const digits = String(id).padStart(5, '0').slice(-4)
  const isWechat = /wechat/.test(channel.type)
  // Customers on WhatsApp always have a phone number.
  const isOnWhatsapp = /whatsapp/.test(channel.type)
  const companyName = chance.is(0.22) ? chance.pick(companies) : ''
  const info: BaseInfo = {
    ...splitName(customer),
    companyName: companies.includes(customer.name) ? customer.name : companyName,
    // A few customers are in Japan (81), where some template messages have no price yet.
    phoneCountry: isOnWhatsapp && id % 400 === 7 ? '81' : isChinese ? '86' : '65',
    phoneNumber:
      chance.is(0.8) || isLead || isOnWhatsapp ? (isChinese ? `138 0000 ${digits}` : `8000 ${digits}`) : '',
    email: chance.is(0.5) || channel.type === 'email' ? `${latin}${id % 100}@mail.example` : '',
    city: chance.is(0.4) ? chance.pick(isChinese ? chineseCities : cities) : '',
    country: '',
  }
  const notes = chance.is(0.1) ? [isChinese ? '喜欢浅灰色' : 'Likes light greys'] : []
  const source = chance.next()
  const person: Person = {
    customer,
    name: customer.name,
    info: chance.is(0.06) && !isLead && !isOnWhatsapp ? null : info,
    profileVersion: 1,
    social: {},
    notes,
    remark: '',
    photo: chance.is(0.3) && !isGroup(id) ? libraryPhoto(chance.whole(1, 20)) : noPhoto,
    canEditPhoto: true,
    source: source < 0.08 ? 'import' : source < 0.3 && isWechat ? syncOf(channel.type) : 'conversation',
    intent: firstIntent(id),
    deleted: false,
    ...special[id],
  }
  return { ...person, remark: person.notes.join('\n') }
}

const syncOf = (channel: string) => (channel.includes('work') ? 'wecom_sync' : 'wechat_sync')

export function firstPerson(customer: Customer): Person {
  const person = drawn.get(customer) ?? draw(customer)
  drawn.set(customer, person)
  return person
}

/** What the users of a world (a copy of the sample data) have changed, by the customer's id. */
const createChanges = () => new Map<number, Partial<Person>>()

function withChanges(world: World, customer: Customer): Person {
  const change = world.data(createChanges).get(customer.id)
  return change ? { ...firstPerson(customer), ...change } : firstPerson(customer)
}

export function findPerson(world: World, id: number): Person | undefined {
  const customer = customerNamed(world, id)
  const person = customer && withChanges(world, customer)
  return person?.deleted ? undefined : person
}

export function changePerson(world: World, id: number, change: Partial<Person>): void {
  const changes = world.data(createChanges)
  changes.set(id, { ...changes.get(id), ...change })
}

const firstNew = 60_000

/** Adds a customer whose conversation is assigned to `owner`. Returns the customer's id. */
export function addPerson(
  world: World,
  owner: Account,
  { channel, ...known }: Pick<Person, 'name' | 'source' | 'info'> & { channel: Channel },
): number {
  const customers = world.data(newCustomers)
  const id = firstNew + customers.length
  const now = Date.now()
  const isChinese = /[\u4e00-\u9fa5]/.test(known.name)
  const name = { name: known.name, latin: `guest${id}`, isChinese }
  customers.unshift({ id, ...name, channel, firstAt: now, lastAt: now, isNew: true })
  changePerson(world, id, { ...known, notes: [], remark: '', photo: noPhoto, intent: null })
  changeConversation(world, id, { mode: 'human', unread: 0, memberId: owner.id, teamId: undefined })
  changeTagging(world, id, [])
  return id
}

/** The part of a response about a conversation that describes the customer. */
export function cardOf(world: World, customer: Customer) {
  const { name, photo } = withChanges(world, customer)
  return { ID: customer.id, customerName: name, avatarUrl: photo.url, avatarVersion: photo.version }
}

const isGroup = (id: number) => scenarioOf(id)?.detail?.conversationType === 'group'

/** The customers whose chats the account may see, the newest first. */
export const listPeople = (world: World, account: Account): Person[] =>
  [...world.data(newCustomers), ...allCustomers().customers]
    .filter(({ id }) => !isGroup(id) && maySee(world, account, id))
    .map((customer) => withChanges(world, customer))
    .filter(({ deleted }) => !deleted)

export function maySee(world: World, account: Account, id: number): boolean {
  const conversation = findConversation(world, id)
  return conversation !== undefined && isVisible(world, conversation, account)
}
