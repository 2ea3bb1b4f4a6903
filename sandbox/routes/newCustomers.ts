import { pageOf } from '../paging.ts'
import { type Call, Refusal, refuse, type Route } from '../router.ts'
import { digits, id, listOf, oneOf, optional, record, type Shape, text, whole } from '../shapes.ts'
import { Chance } from '../story/chance.ts'
import { channelNamed } from '../story/channels.ts'
import { createGroups, type CustomerGroup } from '../story/groups.ts'
import { drawName } from '../story/names.ts'
import { addPerson, changePerson, listPeople, noInfo } from '../story/people.ts'
import { contactsOf, phoneAccounts, syncedContacts } from '../story/phoneContacts.ts'
import { typeOf } from './conversations.ts'

// ---- Group chats ----

const describeGroup = ({ channel, createdAt: _, ...group }: CustomerGroup) => ({
  ...group,
  channelType: typeOf(channel),
  channelName: channel.name,
  selectable: group.status !== 'invalid',
  sourceAccountName: channel.keyword,
})

function listGroups({ world, account, query }: Call) {
  const {
    keyword = '',
    channelType,
    channelId,
    status,
    sourceType,
    createdStartTime = 0,
    createdEndTime = Infinity,
  } = query
  const found = world
    .data(createGroups)
    .filter(
      ({ groupName, groupRemark, channel, createdAt, ...group }) =>
        (account.dataScope !== 'self' || group.ownerName === account.name) &&
        `${groupName}\n${groupRemark}`.toLowerCase().includes(keyword.trim().toLowerCase()) &&
        (!channelType || [typeOf(channel), channel.type].includes(channelType)) &&
        (!channelId || channel.id === Number(channelId)) &&
        (!status || group.status === status) &&
        (!sourceType || group.sourceType === sourceType) &&
        createdAt / 1000 >= Number(createdStartTime) &&
        createdAt / 1000 < Number(createdEndTime),
    )
  return pageOf(found.map(describeGroup), query)
}

function listMembers({ world, query: { groupChatId, channelId } }: Call) {
  const group = world
    .data(createGroups)
    .find((one) => one.groupChatId === groupChatId && one.channel.id === Number(channelId))
  if (!group) throw new Refusal(404, 'there is no such group')
  const chance = new Chance(group.memberCount)
  return {
    members: Array.from({ length: group.memberCount }, () => ({
      displayName: drawName(chance, group.channel.type).name,
    })),
  }
}

// ---- Import from a file ----

/** Splits a CSV file into rows and fields. A field can be in quotes. */
function readCsv(content: string): string[][] {
  return content
    .replace(/^\uFEFF/, '')
    .split(/\r\n/)
    .filter(Boolean)
    .map((line) =>
      [...line.matchAll(/(?:^|,)(?:"((?:[^"]|"")*)"|([^,]*))/g)].map(
        ([, quoted, plain]) => quoted?.replaceAll('""', '"') ?? plain ?? '',
      ),
    )
}

async function importCustomers(call: Call) {
  const file = call.body instanceof FormData ? call.body.get('file') : undefined
  if (!(file instanceof File)) throw new Refusal(400, 'the body should be a form with the part "file"')
  // `file.text()` would drop the byte order mark, which is checked below.
  const content = new TextDecoder('utf-8', { ignoreBOM: true }).decode(await file.arrayBuffer())
  const [header = [], ...rows] = readCsv(content)
  if (!content.startsWith('\uFEFF') || header.join() !== 'customerName,phone,email')
    throw refuse(call, 400, ['文件格式不正确', '檔案格式不正確', 'The file is not in the right format.'])
  const items = rows.map(([name = '', phone = '', email = '']) => ({
    success: true,
    customerId: saveCustomer(call, name, phone, email),
  }))
  return { successCount: items.length, items }
}

/** Updates the customer with this name, phone number or e-mail address. If there is none, adds a new customer. */
function saveCustomer({ world, account }: Call, name: string, phone: string, email: string): number {
  const plain = (number: string) => number.replace(/\D/g, '')
  const known = listPeople(world, account).find(
    ({ name: ownName, info }) =>
      ownName === name ||
      (email && info?.email === email) ||
      (phone && info && plain(info.phoneCountry + info.phoneNumber) === plain(phone)),
  )
  const given = { ...(email && { email }), ...(phone && { phoneNumber: phone, phoneCountry: '' }) }
  if (!known) {
    const info = { ...noInfo, firstName: name, ...given }
    return addPerson(world, account, { name, info, source: 'import', channel: channelNamed(904)! })
  }
  const { customer, info, profileVersion } = known
  changePerson(world, customer.id, {
    name,
    info: { ...noInfo, ...info, ...given },
    profileVersion: profileVersion + 1,
  })
  return customer.id
}

// ---- The contacts and groups of an account ----

/** Returns the next page of a list. `cursor` is the number of rows that the app has already loaded. */
function cut<Row>(rows: readonly Row[], cursor: string, size: number) {
  const end = Number(cursor) + size
  const hasMore = end < rows.length
  return { rows: rows.slice(Number(cursor), end), hasMore, nextCursor: hasMore ? String(end) : '' }
}

const accountsOf = (call: Call) => {
  const { accountIds } = call.body as { accountIds: number[] }
  return phoneAccounts.filter((account) => accountIds.includes(account.id))
}

function previewContacts(call: Call) {
  const { cursor, pageSize } = call.body as { cursor: string; pageSize: number }
  const isWork = call.path.includes('/wecom/')
  return {
    groups: accountsOf(call).map((account) => {
      const { rows, ...next } = cut(contactsOf(call.world, account), cursor, pageSize)
      return {
        accountId: account.id,
        supported: !account.unsupported,
        ...(account.unsupported && {
          unsupportedReason:
            call.locale === 'en' ? 'This account is too old to be read.' : '此账号版本过低，无法读取联系人',
        }),
        ...next,
        contacts: rows.map(({ id: sourceContactId, name, isKnown }) => ({
          sourceContactId,
          ...(isWork
            ? { name, externalUserId: `wm${sourceContactId}` }
            : { nickname: name, wxid: `wxid_${sourceContactId}` }),
          exists: isKnown,
        })),
      }
    }),
  }
}

const groupPage = 3

function previewGroups(call: Call) {
  const { cursor } = call.body as { cursor: string }
  const known = new Set(call.world.data(createGroups).map(({ groupChatId }) => groupChatId))
  return {
    accounts: accountsOf(call).map(({ id: accountId, groups, unsupported }) => {
      const all = groups.map((groupName, index) => ({
        groupChatId: `${accountId}-g${index + 1}`,
        groupName,
        memberCount: 8 + groupName.length * 7,
      }))
      const fresh = all.filter(({ groupChatId }) => !known.has(groupChatId))
      const { rows, ...next } = cut(fresh, cursor, groupPage)
      return { accountId, supported: !unsupported, groups: rows, ...next }
    }),
  }
}

/** The real server has to ask the connected phones, which takes some seconds. */
const askPhones = () => new Promise((resolve) => setTimeout(resolve, 3000))

async function confirmContacts(call: Call) {
  const { items } = call.body as { items: Record<string, unknown>[] }
  await askPhones()
  const synced = call.world.data(syncedContacts)
  const fresh = items.filter(({ sourceContactId }) => !synced.has(String(sourceContactId)))
  for (const { accountId, sourceContactId, nickname, name } of fresh) {
    const channel = phoneAccounts.find((account) => account.id === accountId)
    if (!channel) throw new Refusal(400, 'items: there is no such account')
    synced.add(String(sourceContactId))
    addPerson(call.world, call.account, {
      name: String(nickname ?? name),
      info: null,
      source: call.path.includes('/wecom/') ? 'wecom_sync' : 'wechat_sync',
      channel,
    })
  }
  return { createdCount: fresh.length, existingCount: items.length - fresh.length }
}

interface GroupSelection {
  accountId: number
  groupIds: string[]
}

async function confirmGroups(call: Call) {
  const { selections } = call.body as { selections: GroupSelection[] }
  await askPhones()
  const groups = call.world.data(createGroups)
  const outcomes = selections.flatMap(({ accountId, groupIds }) => {
    const channel = phoneAccounts.find((account) => account.id === accountId)
    return groupIds.map((groupChatId) => {
      const groupName = channel?.groups[Number(groupChatId.split('-g')[1]) - 1]
      if (!channel || !groupName) throw new Refusal(400, 'selections: there is no such group')
      const succeeds = groupName !== '已解散的群'
      if (succeeds && !groups.some((group) => group.groupChatId === groupChatId))
        groups.unshift({
          groupChatId,
          groupName,
          groupRemark: '',
          remark: '',
          channel,
          memberCount: 8 + groupName.length * 7,
          status: 'active',
          sourceType: call.parts.mode === 'wecom' ? 'wecom_sync' : 'wechat_sync',
          ownerName: call.account.name,
          createdAt: Date.now(),
        })
      return { groupChatId, succeeds }
    })
  })
  return {
    succeeded: outcomes.filter(({ succeeds }) => succeeds),
    failed: outcomes.filter(({ succeeds }) => !succeeds),
  }
}

const root = '/api/customer'
const ids = listOf(id)

export const newCustomerRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: '/api/v1/customer/group/list',
    // The app also sends filters that apply only to customers, such as `hasLead`. They are ignored.
    query: {
      page: digits,
      pageSize: digits,
      keyword: optional(text),
      sales: optional(digits),
      sourceType: optional(text),
      hasLead: optional(text),
      channels: optional(text),
      channelId: optional(digits),
      channelType: optional(text),
      status: optional(text),
      labelIds: optional(digits),
      startTime: optional(digits),
      endTime: optional(digits),
      createdStartTime: optional(digits),
      createdEndTime: optional(digits),
    },
    hasEmptyLists: true,
    answer: listGroups,
  },
  {
    method: 'GET',
    path: '/api/v1/customer/group/members',
    query: { channelId: digits, groupChatId: text },
    answer: listMembers,
  },
  { method: 'POST', path: `${root}/import`, answer: importCustomers },
  ...(['wechat', 'wecom'] as const).flatMap((mode): Route[] => {
    const scope: Shape = mode === 'wecom' ? { contactScope: oneOf('external') } : {}
    const path = `${root}/sync/${mode}/contacts`
    const page = { accountIds: ids, page: whole, pageSize: whole, cursor: text }
    return [
      { method: 'POST', path: `${path}/preview`, body: { ...page, ...scope }, answer: previewContacts },
      {
        method: 'POST',
        path: `${path}/confirm`,
        body: { items: listOf(record), ...scope },
        answer: confirmContacts,
      },
    ]
  }),
  {
    method: 'POST',
    path: `${root}/sync/:mode/groups/preview`,
    body: { accountIds: ids, page: whole, cursor: text },
    answer: previewGroups,
  },
  {
    method: 'POST',
    path: `${root}/sync/:mode/groups/confirm`,
    body: { selections: listOf(record) },
    answer: confirmGroups,
  },
]
