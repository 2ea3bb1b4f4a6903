import { randomUUID } from 'node:crypto'
import { send } from '../http.ts'
import { pageOf } from '../paging.ts'
import { answered, type Call, Refusal, refuse, type Route } from '../router.ts'
import { digits, flag, id, listOf, matching, optional, record, text } from '../shapes.ts'
import { pushFrame } from '../socket.ts'
import { type AudienceRule, listAudience, regionOf } from '../story/audiences.ts'
import { findConversation } from '../story/conversations.ts'
import { dealsOf } from '../story/deals.ts'
import { storedFiles } from '../story/files.ts'
import { memberNamed } from '../story/members.ts'
import { messagesOf } from '../story/messages.ts'
import {
  type BaseInfo,
  changePerson,
  findPerson,
  listPeople,
  maySee,
  type Person,
  type Photo,
} from '../story/people.ts'
import { changeTagging, labelsOf, taggingOf } from '../story/tags.ts'
import { typeOf } from './conversations.ts'

/** Returns the customer with this id. The request fails if there is no such customer, or if the user has no access. */
function personOf(call: Call, given: unknown): Person {
  const person = findPerson(call.world, Number(given))
  if (!person || !maySee(call.world, call.account, person.customer.id))
    throw refuse(call, 200, ['客户不存在', '客戶不存在', 'There is no such customer.'], 7)
  return person
}

// ---- Responses ----

/** If `phoneCountry` is empty, `phoneNumber` already contains the country code. */
function phoneOf({ info }: Person): string {
  const { phoneCountry = '', phoneNumber = '' } = info ?? {}
  return phoneNumber && phoneCountry ? `+${phoneCountry.replace('+', '')} ${phoneNumber}` : phoneNumber
}

const describePhoto = ({ photo: { url, version } }: Person) =>
  version ? { avatarUrl: url, avatarVersion: version } : {}

function describeRow(call: Call, person: Person) {
  const { customer, name, info, source } = person
  const { id: ID, channel } = customer
  const isSynced = source.endsWith('_sync')
  return {
    ID,
    customerName: name,
    ...describePhoto(person),
    channelType: typeOf(channel),
    chatChannelName: channel.name,
    sourceType: source,
    assignedManagerName: memberNamed(call.world, findConversation(call.world, ID)?.memberId)?.name,
    customerEmailData: info?.email,
    customerPhoneData: phoneOf(person),
    companyName: info?.companyName,
    labels: labelsOf(call.world, ID),
    latestConversationId: ID,
    ...(isSynced && {
      conversationEntries: [{ channelName: channel.name, channelType: channel.type }],
    }),
  }
}

function describeDetail(call: Call, person: Person) {
  const { customer, photo, canEditPhoto, remark } = person
  return {
    customer: { ...describeRow(call, person), profileId: `KL${customer.id}`, remark },
    customerId: customer.id,
    ...describePhoto(person),
    canEditAvatar: canEditPhoto,
    avatarSource: photo.source,
    avatarAssetId: photo.assetId,
  }
}

function listCustomers(call: Call) {
  const { world, account, query, lists } = call
  const { keyword = '', sales, sourceType, hasLead, startTime = 0, endTime = Infinity } = query
  const channels = lists('channels')
  const labels = lists('labelIds').map(Number)
  const words = keyword.trim().toLowerCase()
  const found = listPeople(world, account).filter((person) => {
    const { customer, name, info, source } = person
    const { email = '', phoneNumber = '', companyName = '' } = info ?? {}
    const createdAt = customer.firstAt / 1000
    return (
      [name, email, phoneNumber, companyName].join('\n').toLowerCase().includes(words) &&
      (!sourceType || sourceType === source) &&
      (!hasLead || (hasLead === 'true') === Boolean(email || phoneNumber)) &&
      (!channels.length || channels.includes(typeOf(customer.channel))) &&
      (!labels.length || taggingOf(world, customer.id).tagIds.some((tagId) => labels.includes(tagId))) &&
      (!sales || findConversation(world, customer.id)?.memberId === Number(sales)) &&
      createdAt >= Number(startTime) &&
      createdAt <= Number(endTime)
    )
  })
  const { list, total } = pageOf(found, query)
  return { list: list.map((person) => describeRow(call, person)), total }
}

interface AudienceQuery {
  page: number
  pageSize: number
  keyword: string
  filterRule: AudienceRule
}

/** One page of the customers who match the channels and conditions in `filterRule`. */
function listByChannel(call: Call) {
  const { keyword, filterRule, ...paging } = call.body as AudienceQuery
  const found = listAudience(call.world, call.account, filterRule).filter(({ name }) =>
    name.toLowerCase().includes(keyword.trim().toLowerCase()),
  )
  const { list, total } = pageOf(found, paging)
  return { customers: list.map(describeReachable), total }
}

/** A customer in the lists from which campaigns choose their recipients. */
export function describeReachable(person: Person) {
  const { customer, name, info } = person
  return {
    id: customer.id,
    customerName: name,
    phone: phoneOf(person),
    email: info?.email ?? '',
    country: regionOf(person),
    ...(person.intent?.overallScore != null && { score: person.intent.overallScore }),
  }
}

// ---- Changes ----

function saveBaseInfo(call: Call) {
  const { customerId, ...info } = call.body as BaseInfo & { customerId: number }
  const person = personOf(call, customerId)
  const isChinese = /[\u4e00-\u9fa5]/.test(info.firstName + info.lastName)
  const names = isChinese ? [info.lastName, info.firstName] : [info.firstName, info.lastName]
  const profileVersion = person.profileVersion + 1
  changePerson(call.world, customerId, {
    info,
    name: names.filter(Boolean).join(isChinese ? '' : ' ') || person.name,
    profileVersion,
  })
  pushFrame(call.world, { type: 'customer_profile_updated', content: { customerId, profileVersion } })
}

/** How many notes a customer can have. */
const maxNotes = 3

function addRemark(call: Call) {
  const { customerIds, remark } = call.body as { customerIds: number[]; remark: string }
  const items = customerIds.map((customerId) => {
    const { notes, remark: before } = personOf(call, customerId)
    // `remark` is either the old remark followed by the new note on a line of its own, or only the new note.
    const note = before && remark.startsWith(`${before}\n`) ? remark.slice(before.length + 1) : remark
    const success = notes.length < maxNotes
    if (success) changePerson(call.world, customerId, { remark, notes: [...notes, note] })
    return { success }
  })
  return { failedCount: items.filter(({ success }) => !success).length, items }
}

function addLabels(call: Call) {
  const { customerIds, addLabelIds } = call.body as { customerIds: number[]; addLabelIds: number[] }
  for (const customerId of customerIds) {
    const { tagIds } = taggingOf(call.world, personOf(call, customerId).customer.id)
    changeTagging(call.world, customerId, [...new Set([...tagIds, ...addLabelIds])])
    pushFrame(call.world, { type: 'customer_tags_changed', content: { customerId } })
  }
  return { failedCount: 0 }
}

/** The id of a customer who has open orders and can't be deleted. */
const keptCustomer = 804

function deleteCustomers(call: Call) {
  const { customerIds } = call.body as { customerIds: number[] }
  for (const customerId of customerIds) {
    personOf(call, customerId)
    if (customerId !== keptCustomer) changePerson(call.world, customerId, { deleted: true })
  }
  return { failedCount: customerIds.filter((customerId) => customerId === keptCustomer).length }
}

const maxPhotoSize = 5_242_880
const photoTypes = ['image/png', 'image/jpeg', 'image/webp', 'image/gif']

async function changePhoto(call: Call) {
  const fields = call.body instanceof FormData ? Object.fromEntries(call.body) : {}
  const { customerId, avatarAssetId = '', file } = fields
  if (!(file instanceof File)) throw new Refusal(400, 'the body should be a form with the part "file"')
  const person = personOf(call, customerId)
  const bytes = Buffer.from(await file.arrayBuffer())
  if (!person.canEditPhoto) throw new Refusal(403, '无权限')
  if (!photoTypes.includes(file.type))
    throw new Refusal(400, 'unsupported format', 400, { errorCode: 'customer_avatar_unsupported_format' })
  if (bytes.length > maxPhotoSize) {
    // On the real server, a gateway refuses large files. Its error responses have a different format.
    send(call.response, 413, { code: 413, msg: 'too large', errorCode: 'customer_avatar_too_large' })
    return answered
  }
  if (!isPicture(bytes))
    throw new Refusal(400, 'invalid file', 400, { errorCode: 'customer_avatar_invalid_file' })

  const name = randomUUID()
  storedFiles.set(name, { type: file.type, bytes })
  const isLibrary = typeof avatarAssetId === 'string' && avatarAssetId !== ''
  const photo: Photo = {
    version: person.photo.version + 1,
    url: isLibrary
      ? `/images/customer-avatars/${avatarAssetId}.webp`
      : `${call.origin}/sandbox/files/${name}`,
    source: isLibrary ? 'library' : 'custom',
    assetId: isLibrary ? avatarAssetId : '',
  }
  changePerson(call.world, person.customer.id, { photo })
  const content = { customerId: person.customer.id, avatarVersion: photo.version }
  pushFrame(call.world, { type: 'customer_avatar_changed', content })
  return { ...content, avatarUrl: photo.url }
}

const isPicture = (bytes: Buffer) =>
  /^(\x89PNG|\xff\xd8\xff|GIF8|RIFF.{4}WEBP)/s.test(bytes.subarray(0, 12).toString('latin1'))

// ---- Chat history ----

const historyOf = (call: Call, { customer, name }: Person) =>
  messagesOf(call.world, customer)
    .toReversed()
    .map(({ id: messageId, from, type, content, at }) => ({
      messageId,
      conversationId: customer.id,
      senderName: from === 'customer' ? name : 'Kestwyn Living',
      messageType: type,
      content,
      channelType: typeOf(customer.channel),
      createdAt: new Date(at).toISOString(),
    }))

const dayOf = (time: string) => new Date(Date.parse(time) + 8 * 3_600_000).toISOString().slice(0, 10)

const root = '/api/customer'
const socialKeys = [
  'linkedin',
  'facebook',
  'instagram',
  'twitter',
  'github',
  'weibo',
  'tiktok',
  'youtube',
] as const

export const customerRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: `${root}/customerList`,
    query: {
      page: digits,
      pageSize: digits,
      keyword: optional(text),
      sales: optional(digits),
      sourceType: optional(text),
      hasLead: optional(flag),
      channels: optional(text),
      labelIds: optional(digits),
      startTime: optional(digits),
      endTime: optional(digits),
    },
    answer: listCustomers,
  },
  {
    method: 'POST',
    path: '/api/v1/customer/list',
    body: { page: id, pageSize: id, keyword: text, filterRule: record },
    answer: listByChannel,
  },
  {
    method: 'GET',
    path: `${root}/customer`,
    query: { ID: digits },
    answer: (call) => describeDetail(call, personOf(call, call.query.ID)),
  },
  { method: 'DELETE', path: `${root}/customer`, body: { customerIds: listOf(id) }, answer: deleteCustomers },
  {
    method: 'GET',
    path: '/api/v1/customer/:id/intent',
    answer: (call) => {
      const { overallScore, dimensions } = personOf(call, call.parts.id).intent ?? {}
      return { intent: dimensions && { overallScore, dimensions } }
    },
  },
  {
    method: 'POST',
    path: '/api/v1/customer/intent/summaries',
    body: { customerIds: listOf(id) },
    answer: (call) => ({
      items: (call.body as { customerIds: number[] }).customerIds.map((customerId) => {
        const { intent } = personOf(call, customerId)
        return { customerId, intent: intent && { status: intent.status, overallScore: intent.overallScore } }
      }),
    }),
  },
  {
    method: 'GET',
    path: `${root}/customerBaseInfo`,
    query: { customerId: digits },
    answer: (call) => {
      const { customer, info, profileVersion } = personOf(call, call.query.customerId)
      return {
        baseInfo: info && { ...info, customerId: customer.id },
        customerId: customer.id,
        profileVersion,
      }
    },
  },
  {
    method: 'PUT',
    path: `${root}/customerBaseInfo`,
    body: {
      customerId: id,
      firstName: text,
      lastName: text,
      companyName: text,
      phoneCountry: matching(/^\d*$/),
      phoneNumber: text,
      email: text,
      city: text,
      country: text,
    },
    answer: saveBaseInfo,
  },
  {
    method: 'GET',
    path: `${root}/customerSocialInfo`,
    query: { customerId: digits },
    answer: (call) => ({ socialInfo: personOf(call, call.query.customerId).social }),
  },
  {
    method: 'PUT',
    path: `${root}/customerSocialInfo`,
    body: { customerId: id, ...Object.fromEntries(socialKeys.map((key) => [key, text])) },
    answer: (call) => {
      const { customerId, ...social } = call.body as { customerId: number } & Record<string, string>
      changePerson(call.world, personOf(call, customerId).customer.id, { social })
    },
  },
  { method: 'PUT', path: `${root}/avatar`, answer: changePhoto },
  {
    method: 'POST',
    path: '/api/v1/customer/note/all',
    body: { customerId: matching(/^[1-9]\d*$/) },
    hasEmptyLists: true,
    answer: (call) => {
      const { notes } = personOf(call, (call.body as { customerId: string }).customerId)
      return { list: notes.map((content) => ({ content })) }
    },
  },
  {
    method: 'POST',
    path: `${root}/batchRemark`,
    body: { customerIds: listOf(id), remark: text },
    answer: addRemark,
  },
  {
    method: 'POST',
    path: `${root}/batchLabels`,
    body: { customerIds: listOf(id), addLabelIds: listOf(id) },
    answer: addLabels,
  },
  {
    method: 'GET',
    path: `${root}/customerChatHistory`,
    query: {
      workbench: flag,
      customerId: digits,
      page: digits,
      pageSize: digits,
      keyword: optional(text),
      date: optional(matching(/^\d{4}-\d\d-\d\d$/)),
    },
    answer: (call) => {
      const { customerId, keyword = '', date } = call.query
      const rows = historyOf(call, personOf(call, customerId)).filter(
        ({ content, createdAt }) =>
          content.toLowerCase().includes(keyword.toLowerCase()) && (!date || dayOf(createdAt) === date),
      )
      return pageOf(rows, call.query)
    },
  },
  {
    method: 'GET',
    path: `${root}/customerOrderHistory`,
    query: { customerId: digits, page: digits, pageSize: digits },
    answer: (call) => pageOf(dealsOf(personOf(call, call.query.customerId).customer), call.query),
  },
]
