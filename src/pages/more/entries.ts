import { canAccess } from '@/core/access'
import { resourceListUrl } from '@/domain/resources/routes'
import './texts'

export interface Entry {
  icon: string
  /** `label` and `hint` are text keys. */
  label: string
  hint?: string
  address: string
  /** The entry is hidden from users who aren't allowed to use this feature. */
  feature?: string
}

export const shortcuts: readonly Entry[] = [
  { icon: 'order', label: 'mobile.accountBills', address: resourceListUrl('bills') },
  { icon: 'wallet', label: 'mobile.accountPoints', address: resourceListUrl('points') },
  { icon: 'bell', label: 'mobile.notifications', address: resourceListUrl('notifications') },
]

/** The other rows of the menu, in groups. Some groups have a title. */
export const groups: readonly { title?: string; entries: readonly Entry[] }[] = [
  {
    entries: [
      {
        icon: 'message',
        label: 'mobile.accountWhatsappTemplates',
        hint: 'mobile.accountWhatsappTemplatesHint',
        address: '/pages/whatsapp-templates/index',
        feature: 'channels',
      },
    ],
  },
  {
    title: 'mobile.business',
    entries: [
      {
        icon: 'shield',
        label: 'mobile.roles',
        hint: 'mobile.accountRolesHint',
        address: resourceListUrl('roles'),
        feature: 'roles',
      },
      {
        icon: 'user',
        label: 'mobile.users',
        hint: 'mobile.accountUsersHint',
        address: resourceListUrl('users'),
        feature: 'users',
      },
      {
        icon: 'users',
        label: 'mobile.team',
        hint: 'mobile.accountTeamsHint',
        address: resourceListUrl('team'),
        feature: 'team',
      },
      {
        icon: 'tag',
        label: 'mobile.accountTags',
        hint: 'mobile.accountTagsHint',
        address: resourceListUrl('tags'),
        feature: 'tags',
      },
    ],
  },
  {
    title: 'mobile.accountServices',
    entries: [
      {
        icon: 'settings',
        label: 'mobile.settings',
        hint: 'mobile.accountSettingsHint',
        address: '/pages/settings/index',
      },
      { icon: 'help', label: 'mobile.help', address: '/pages/support/index?mode=help' },
      { icon: 'spark', label: 'mobile.accountVersion', address: '/pages/support/index?mode=releases' },
      {
        icon: 'user',
        label: 'mobile.accountProfile',
        hint: 'mobile.accountProfileHint',
        address: '/pages/account/index',
      },
    ],
  },
]

export const isAllowed = ({ feature }: Entry): boolean => !feature || canAccess(feature)
