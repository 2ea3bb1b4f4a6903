import type { World } from '../worlds.ts'
import { type Account, everyMenu } from './accounts.ts'
import { firstMembers } from './members.ts'

type Scope = Account['dataScope']

export interface Role {
  id: number
  name: string
  code: string
  description: string
  roleType: 'platform_admin' | 'custom'
  displayKey?: string
  draft: { menuKeys: string[]; dataScope: Scope }
  /** The rights that the role's members have. Missing until the role is published for the first time. */
  published?: Role['draft']
  teamCount?: number
}

export interface Roles {
  list: Role[]
  /** The ids of each member's roles, by the id of the member. */
  held: Map<number, number[]>
}

const service = 63

function role(
  id: number,
  name: string,
  description: string,
  menus: string,
  dataScope: Scope,
  more: Partial<Role> = {},
): Role {
  const draft = { menuKeys: menus.split('|').filter(Boolean), dataScope }
  const code = name.toLowerCase().replace(/\W+/g, '_')
  return {
    id,
    name,
    code,
    description,
    roleType: 'custom',
    draft,
    published: { ...draft },
    ...more,
  }
}

const createList = (): Role[] => [
  role(61, 'Administrator', '', everyMenu.join('|'), 'platform', { roleType: 'platform_admin' }),
  role(
    62,
    'Showroom lead',
    'Runs a showroom and its chats',
    'conversation|customer|channel|marketing|product|settings.label',
    'team',
  ),
  role(service, 'Service agent', 'Answers customers', 'conversation|customer', 'self'),
  role(64, 'Head of service', 'Watches over all chats', 'conversation', 'platform'),
  role(65, 'Marketing', '', 'marketing|customer|settings.label', 'team', {
    // The draft has more rights than the published role.
    draft: { menuKeys: ['marketing', 'customer', 'settings.label', 'product'], dataScope: 'platform' },
  }),
  role(66, '安装师傅', '上门量尺和安装', 'conversation|product', 'self'),
  role(67, 'Team data', '', 'conversation|customer|product', 'team', {
    displayKey: 'legacy_team',
    teamCount: 2,
  }),
  role(68, 'Bookkeeping', 'Bills and points', 'product', 'self', { published: undefined }),
  role(
    69,
    'Weekend and public holiday cover for the showrooms in Singapore and Shanghai',
    'Helps out where it is needed, mostly before the lunar new year',
    'conversation|customer|product',
    'team',
  ),
]

/** The id of a deleted role that one member still has. */
const formerRole = 58

/** The roles match the rights of the accounts in accounts.ts, so that `applyRoles` doesn't change these rights. */
export function createRoles(): Roles {
  const special: Record<number, number[]> = {
    4021: [61],
    4023: [62],
    4024: [64],
    4001: [61],
    4100: [62, 65],
    4101: [65],
    4103: [66],
    4104: [formerRole],
    4105: [],
  }
  return {
    list: createList(),
    held: new Map(firstMembers.map(({ id }) => [id, special[id] ?? [service]])),
  }
}

export const holdersOf = ({ held }: Roles, roleId: number): number =>
  [...held.values()].filter((ids) => ids.includes(roleId)).length

const ranks: Record<Scope, number> = { self: 1, team: 2, platform: 3 }

export const isWithin = ({ menuKeys, dataScope }: Role['draft'], account: Account): boolean =>
  ranks[dataScope] <= ranks[account.dataScope] && menuKeys.every((key) => account.menuKeys.includes(key))

/** Updates the accounts' rights after a change of the roles. Drafts have no effect. */
export function applyRoles(world: World): void {
  const { list, held } = world.data(createRoles)
  for (const account of world.accounts.filter(({ permissionMode }) => permissionMode === 'enforced')) {
    const granted = list
      .filter(({ id }) => held.get(account.id)?.includes(id))
      .flatMap(({ published }) => published ?? [])
    account.menuKeys = everyMenu.filter((key) => granted.some(({ menuKeys }) => menuKeys.includes(key)))
    account.dataScope = granted.reduce<Scope>(
      (widest, { dataScope }) => (ranks[dataScope] > ranks[widest] ? dataScope : widest),
      'self',
    )
  }
}

/** The role in the form in which the server sends it. */
export const describeRole = (roles: Roles, { id, draft, published, ...role }: Role) => ({
  role: {
    ID: id,
    Name: role.name,
    Code: role.code,
    Description: role.description,
    RoleType: role.roleType,
    DisplayKey: role.displayKey,
    HasPublished: Boolean(published),
    DraftDataScope: draft.dataScope,
    PublishedDataScope: published?.dataScope,
  },
  draftMenuKeys: draft.menuKeys,
  publishedMenuKeys: published?.menuKeys,
  assignedUserCount: holdersOf(roles, id),
  assignedTeamCount: role.teamCount,
})
