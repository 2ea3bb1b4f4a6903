import { systemTagGroups, systemTags } from '../../src/domain/tags/systemTags.ts'
import type { World } from '../worlds.ts'
import { Chance } from './chance.ts'
import { allCustomers } from './customers.ts'
import { firstIntent } from './intents.ts'

export interface Group {
  groupCode: string
  groupName: string
  groupType: 'SYSTEM' | 'CUSTOM'
  description: string
  selectionMode: 'SINGLE' | 'MULTIPLE'
}

export interface Tag {
  id: number
  tagCode: string
  tagName: string
  alias: string
  description: string
  groupCode: string
  source: 'MANUAL' | 'AI' | 'SYSTEM'
  manualEditable: boolean
  status: 1 | 2
  createdAt: string
}

export interface Catalog {
  groups: Group[]
  tags: Tag[]
}

/** The code of the group that receives the tags of deleted groups. */
export const ungrouped = 'legacy_ungrouped'

const singleGroups = [
  'lifecycle',
  'intent_level',
  'engagement_state',
  'customer_value',
  'customer_type',
  'profile_completeness',
]
const groupsByAi = ['intent_level', 'need_topic', 'preference']

type CustomGroup = [code: string, name: string, mode: Group['selectionMode'], about: string, tags: string]

const customGroups: CustomGroup[] = [
  [
    'interest',
    'Interest',
    'MULTIPLE',
    'What the customer asked about or bought before.',
    'Curtains|Roller blinds|Upholstery|Bedding|Roman blinds|Blackout|Motorised|Tracks & rods|Cushions|Samples sent|Outdoor|Wallpaper|遮光窗帘|纱帘',
  ],
  [
    'partner',
    'Partner',
    'SINGLE',
    'Who buys for others, and gets a price of their own.',
    'Regular|Interior designer|Reseller|Hotel',
  ],
  [
    'rooms',
    'Rooms',
    'MULTIPLE',
    '',
    'Kitchen|Living room|Bedroom|Study|Lobby|Restaurant|儿童房|Conference room with a very long name, second floor',
  ],
  ['showroom', '展厅', 'SINGLE', '客户来过哪个展厅。', 'Tiong Bahru|上海静安|上海徐汇'],
  ['fairs', 'Fairs', 'MULTIPLE', 'Met at a fair.', 'Design Week 2025|Hotel Asia 2026'],
  [ungrouped, '', 'MULTIPLE', '', 'Newsletter|VIP'],
]

const createdAt = '2026-03-02T09:30:00+08:00'

/** Only for the owner's account: so many tag groups that the app can't load them with one request. */
const projects = ({ name }: World): CustomGroup[] =>
  name.startsWith('elaine.tan')
    ? Array.from({ length: 112 }, (_, index) => {
        const number = String(index + 1).padStart(3, '0')
        return [`project_${number}`, `Project ${number}`, 'MULTIPLE', '', 'Measured|Installed']
      })
    : []

/** Creates the groups and tags that exist when the sandbox starts. */
export const createCatalog = (world?: World): Catalog => {
  const groups: Group[] = []
  const tags: Tag[] = []
  const add = (tag: Omit<Tag, 'id' | 'createdAt'>) => tags.push({ ...tag, id: tags.length + 1, createdAt })
  for (const [groupCode, [name, description]] of Object.entries(systemTagGroups)) {
    groups.push({
      groupCode,
      groupName: name[0],
      groupType: 'SYSTEM',
      description: description[0],
      selectionMode: singleGroups.includes(groupCode) ? 'SINGLE' : 'MULTIPLE',
    })
    for (const [tagCode, [tagName, about]] of Object.entries(systemTags[groupCode] ?? {})) {
      const source = groupsByAi.includes(groupCode) ? 'AI' : 'SYSTEM'
      add({
        tagCode,
        tagName: tagName[0],
        alias: '',
        description: about[0],
        groupCode,
        source,
        manualEditable: false,
        status: 1,
      })
    }
  }
  for (const [groupCode, groupName, selectionMode, description, names] of [
    ...customGroups,
    ...(world ? projects(world) : []),
  ]) {
    groups.push({ groupCode, groupName, groupType: 'CUSTOM', description, selectionMode })
    for (const tagName of names.split('|')) {
      add({
        tagCode: `${groupCode}_${tags.length + 1}`,
        tagName,
        alias: '',
        description: tagName === 'Curtains' ? 'Asked for curtains or curtain fabric by the metre.' : '',
        groupCode,
        source: 'MANUAL',
        manualEditable: true,
        status: tagName === 'Upholstery' ? 2 : 1,
      })
    }
  }
  return { groups, tags }
}

/** The tags of one customer. `version` increases with each change. */
interface Tagging {
  version: number
  tagIds: readonly number[]
}

const first = createCatalog()
const firstOf = (groupCode: string) => first.tags.filter((tag) => tag.groupCode === groupCode)

/** The id of a customer who has more tags than the app shows at first. */
const wellKnown = 801

function drawTagging(customerId: number): Tagging {
  const chance = new Chance(customerId * 11 + 5)
  const { lastAt = 0 } = allCustomers().byId.get(customerId) ?? {}
  const daysAgo = (Date.now() - lastAt) / 86_400_000
  const tier = [8, 30, 61, 91, 180].findIndex((limit) => daysAgo < limit)
  const score = firstIntent(customerId)?.overallScore
  const level = typeof score === 'number' ? Math.min(2, Math.floor(score / 34)) : -1
  const tagIds = [
    chance.pick(firstOf('lifecycle').slice(0, 6)),
    firstOf('engagement_state').at(tier),
    ...(chance.is(0.5) ? [firstOf('intent_level')[level]] : []),
    ...(chance.is(0.3) ? [chance.pick(firstOf('customer_value'))] : []),
    ...(chance.is(0.4) ? [chance.pick(firstOf('need_topic'))] : []),
    ...(chance.is(0.35) ? [chance.pick(firstOf('interest')), chance.pick(firstOf('interest'))] : []),
    ...(chance.is(0.15) ? [chance.pick(firstOf('partner'))] : []),
    ...(customerId === wellKnown
      ? [...firstOf('interest').slice(0, 5), ...firstOf('rooms').slice(0, 2)]
      : []),
  ]
  return { version: 1, tagIds: [...new Set(tagIds.flatMap((tag) => tag?.id ?? []))] }
}

const drawn = new Map<number, Tagging>()
const createTaggings = () => new Map<number, Tagging>()

function firstTagging(customerId: number): Tagging {
  const tagging = drawn.get(customerId) ?? drawTagging(customerId)
  drawn.set(customerId, tagging)
  return tagging
}

export const taggingOf = (world: World, customerId: number): Tagging =>
  world.data(createTaggings).get(customerId) ?? firstTagging(customerId)

export const changeTagging = (world: World, customerId: number, tagIds: readonly number[]): void =>
  void world
    .data(createTaggings)
    .set(customerId, { version: taggingOf(world, customerId).version + 1, tagIds })

/** The customer's tags for lists, which don't show the tags of the AI and the system. */
export function labelsOf(world: World, customerId: number) {
  const { groups, tags } = world.data(createCatalog)
  const own = new Set(taggingOf(world, customerId).tagIds)
  return tags
    .filter(({ id, source }) => source === 'MANUAL' && own.has(id))
    .map(({ id, tagName, tagCode, groupCode }) => ({
      id,
      name: tagName,
      tagCode,
      groupCode,
      groupType: groups.find((group) => group.groupCode === groupCode)?.groupType,
    }))
}

/** The number of customers with each tag, by the tag's id, before users change anything. Counted only once. */
let firstCarriers: Map<number, number> | undefined

/** The number of customers who have each tag now, by the tag's id. */
export function countCarriers(world: World): ReadonlyMap<number, number> {
  const add = (counts: Map<number, number>, { tagIds }: Tagging, one: number) => {
    for (const tagId of tagIds) counts.set(tagId, (counts.get(tagId) ?? 0) + one)
  }
  const { customers, byId } = allCustomers()
  if (!firstCarriers) {
    firstCarriers = new Map()
    for (const { id } of customers) add(firstCarriers, firstTagging(id), 1)
  }
  const counts = new Map(firstCarriers)
  for (const [customerId, tagging] of world.data(createTaggings)) {
    if (byId.has(customerId)) add(counts, firstTagging(customerId), -1)
    add(counts, tagging, 1)
  }
  return counts
}
