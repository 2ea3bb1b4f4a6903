import type { World } from '../worlds.ts'
import { Chance } from './chance.ts'
import { type Channel, firstChannels } from './channels.ts'
import { drawName } from './names.ts'

/** An account of a chat app on a phone, with its contacts and groups. */
interface PhoneAccount extends Channel {
  online: boolean
  contactCount: number
  groups: readonly string[]
  /** True if the app can't read the contacts of this account. */
  unsupported?: boolean
}

const more: readonly PhoneAccount[] = [
  {
    id: 931,
    type: 'wechatapi',
    name: '凯思文售后',
    keyword: 'kestwyn_care',
    botId: 0,
    online: false,
    contactCount: 60,
    groups: [],
  },
  {
    id: 932,
    type: 'juhe_wechat',
    name: 'Kestwyn Living SG',
    keyword: 'kestwyn_sg',
    botId: 0,
    online: true,
    contactCount: 4,
    groups: [],
    unsupported: true,
  },
  {
    id: 933,
    type: 'juhe_wechat_work',
    name: 'Kestwyn Projects',
    keyword: 'kestwyn-projects',
    botId: 0,
    online: true,
    contactCount: 0,
    groups: [],
  },
]

const contents: Readonly<Record<number, Pick<PhoneAccount, 'contactCount' | 'groups'>>> = {
  // So many contacts that the app has to load them in three parts.
  902: { contactCount: 230, groups: ['面料选样群', '静安样板间', '业主窗帘团购', 'Expat homes Shanghai'] },
  910: { contactCount: 36, groups: ['小林的老客户', '已解散的群'] },
  914: { contactCount: 18, groups: ['设计师合作群'] },
}

export const phoneAccounts: readonly PhoneAccount[] = [
  ...firstChannels.flatMap((channel) => {
    const content = contents[channel.id]
    return content ? { ...channel, online: true, ...content } : []
  }),
  ...more,
]

export interface Contact {
  id: string
  name: string
  isKnown: boolean
}

/** The ids of the contacts that users have added as customers. */
export const syncedContacts = () => new Set<string>()

export function contactsOf(world: World, { id: accountId, type, contactCount }: PhoneAccount): Contact[] {
  const synced = world.data(syncedContacts)
  return Array.from({ length: contactCount }, (_, index) => {
    const chance = new Chance(accountId * 1000 + index)
    const id = `${accountId}-${index + 1}`
    const { name } = drawName(chance, type)
    return { id, name, isKnown: chance.is(0.3) || synced.has(id) }
  })
}
