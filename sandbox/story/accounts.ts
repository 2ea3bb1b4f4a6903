/**
 * The accounts with which developers can sign in. They belong to staff of Kestwyn Living, a made-up maker of curtains
 * with showrooms in Singapore and Shanghai.
 */

export interface Account {
  id: number
  name: string
  email: string
  phone: string
  regionCode: string
  type: 'master' | 'manager' | 'user'
  permissionMode: 'legacy' | 'shadow' | 'enforced'
  menuKeys: string[]
  dataScope: 'self' | 'team' | 'platform'
  /** Tells developers what they can try with this account. */
  about: string
  /** The password that the user has chosen. If it is missing, the shared `password` below is valid. */
  password?: string
  /** The address of the photo; missing if the user has none. */
  avatar?: string
}

export const password = 'linen-140'

export const tenant = { id: 318, name: 'Kestwyn Living' }

export const everyMenu = [
  'conversation',
  'customer',
  'agent',
  'channel',
  'marketing',
  'product',
  'product.edit',
  'settings.user',
  'settings.team',
  'settings.role',
  'settings.label',
]

export const accounts: readonly Account[] = [
  {
    id: 4021,
    name: 'Mia Chen',
    email: 'mia.chen@kestwyn.example',
    phone: '80000142',
    regionCode: '+65',
    type: 'manager',
    permissionMode: 'enforced',
    menuKeys: everyMenu,
    dataScope: 'platform',
    about: 'admin, may see everything',
  },
  {
    id: 4022,
    name: '许静',
    email: 'xu.jing@kestwyn.example',
    phone: '13800000142',
    regionCode: '+86',
    type: 'user',
    permissionMode: 'enforced',
    menuKeys: ['conversation', 'customer'],
    dataScope: 'self',
    about: 'member, inbox and customers only',
  },
  {
    id: 4023,
    name: 'Daniel Koh',
    email: 'daniel.koh@kestwyn.example',
    phone: '80000143',
    regionCode: '+65',
    type: 'user',
    permissionMode: 'shadow',
    menuKeys: ['conversation'],
    dataScope: 'team',
    about: 'member of a tenant whose permissions only watch',
  },
  {
    id: 4024,
    name: 'Ravi Pillai',
    email: 'ravi.pillai@kestwyn.example',
    phone: '80000144',
    regionCode: '+65',
    type: 'user',
    permissionMode: 'enforced',
    menuKeys: ['conversation'],
    dataScope: 'platform',
    about: 'head of service, sees reports on chats but not on customers',
  },
  {
    id: 4001,
    name: 'Elaine Tan',
    email: 'elaine.tan@kestwyn.example',
    phone: '80000101',
    regionCode: '+65',
    type: 'master',
    permissionMode: 'legacy',
    menuKeys: [],
    dataScope: 'platform',
    about: 'owner, without menu permissions',
  },
]

export const findAccount = (name: string): Account | undefined =>
  accounts.find(({ email, phone }) => email === name.trim().toLowerCase() || phone === name.trim())
