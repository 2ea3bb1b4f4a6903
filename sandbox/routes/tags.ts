import { contains, pageOf } from '../paging.ts'
import { isManager } from '../rights.ts'
import { type Call, Refusal, refuse, type Route } from '../router.ts'
import { bool, digits, filled, id, listOf, oneOf, optional, record, text, whole } from '../shapes.ts'
import { pushFrame } from '../socket.ts'
import { findConversation, isVisible } from '../story/conversations.ts'
import {
  type Catalog,
  changeTagging,
  countCarriers,
  createCatalog,
  type Group,
  type Tag,
  taggingOf,
  ungrouped,
} from '../story/tags.ts'
import { randomUUID } from 'node:crypto'

const catalogOf = ({ world }: Call): Catalog => world.data(createCatalog)

function groupOf(call: Call, groupCode: unknown): Group {
  const group = catalogOf(call).groups.find((one) => one.groupCode === groupCode)
  if (!group) throw refuse(call, 404, ['标签组不存在', '標籤組不存在', 'There is no such tag group.'])
  return group
}

function ownGroupOf(call: Call, groupCode: unknown): Group {
  const group = groupOf(call, groupCode)
  if (group.groupType === 'SYSTEM')
    throw refuse(call, 403, ['系统标签组不能修改', '系統標籤組不能修改', 'System groups can’t be changed.'])
  return group
}

function tagOf(call: Call, tagId: unknown): Tag {
  const tag = catalogOf(call).tags.find((one) => one.id === Number(tagId))
  if (!tag) throw refuse(call, 404, ['标签不存在', '標籤不存在', 'There is no such tag.'])
  if (!tag.manualEditable)
    throw refuse(call, 403, ['系统标签不能修改', '系統標籤不能修改', 'System tags can’t be changed.'])
  return tag
}

const nameTaken = (call: Call) => refuse(call, 409, ['名称已存在', '名稱已存在', 'This name is taken.'])

function listGroups(call: Call) {
  const { groups, tags } = catalogOf(call)
  const found = groups.filter(({ groupName, groupCode }) =>
    contains(call.query.keyword, groupName, groupCode),
  )
  return pageOf(
    found.map((group) => ({
      ...group,
      tagCount: tags.filter(({ groupCode }) => groupCode === group.groupCode).length,
    })),
    call.query,
  )
}

function listTags(call: Call) {
  const { groupCode } = groupOf(call, call.parts.code)
  const counts = countCarriers(call.world)
  const found = catalogOf(call).tags.filter(
    (tag) =>
      tag.groupCode === groupCode &&
      (!call.query.status || tag.status === Number(call.query.status)) &&
      contains(call.query.keyword, tag.tagName, tag.alias, tag.tagCode),
  )
  return pageOf(
    found.map((tag) => ({ ...tag, customerCount: counts.get(tag.id) ?? 0 })),
    call.query,
  )
}

function createGroup(call: Call) {
  const { groups } = catalogOf(call)
  const body = call.body as Pick<Group, 'groupName' | 'description' | 'selectionMode'>
  if (groups.some(({ groupName }) => groupName === body.groupName)) throw nameTaken(call)
  const group: Group = { ...body, groupCode: `custom_${randomUUID().slice(0, 8)}`, groupType: 'CUSTOM' }
  groups.push(group)
  return { groupCode: group.groupCode }
}

function renameGroup(call: Call) {
  const group = ownGroupOf(call, call.parts.code)
  const { groupName } = call.body as { groupName: string }
  if (catalogOf(call).groups.some((one) => one !== group && one.groupName === groupName))
    throw nameTaken(call)
  group.groupName = groupName
}

function reorderGroups(call: Call) {
  const catalog = catalogOf(call)
  const { groupCodes } = call.body as { groupCodes: string[] }
  const own = catalog.groups.filter(({ groupType }) => groupType === 'CUSTOM')
  if (groupCodes.length !== own.length || own.some(({ groupCode }) => !groupCodes.includes(groupCode)))
    throw new Refusal(409, 'groupCodes: not the groups of the catalogue')
  const place = ({ groupCode }: Group) => groupCodes.indexOf(groupCode)
  // System groups aren't in `groupCodes`. Their place is -1, so they come first.
  catalog.groups.sort((one, other) => place(one) - place(other))
}

function deleteGroup(call: Call) {
  const catalog = catalogOf(call)
  const group = ownGroupOf(call, call.parts.code)
  if (group.groupCode === ungrouped) throw new Refusal(403, '未分组不能删除')
  for (const tag of catalog.tags) if (tag.groupCode === group.groupCode) tag.groupCode = ungrouped
  catalog.groups = catalog.groups.filter((one) => one !== group)
}

function createTag(call: Call) {
  const { tags } = catalogOf(call)
  const body = call.body as Pick<Tag, 'groupCode' | 'tagName' | 'alias' | 'description'>
  const { groupCode } = ownGroupOf(call, body.groupCode)
  if (tags.some((tag) => tag.groupCode === groupCode && tag.tagName === body.tagName)) throw nameTaken(call)
  const tagId = Math.max(...tags.map((tag) => tag.id)) + 1
  tags.push({
    ...body,
    id: tagId,
    tagCode: `${groupCode}_${tagId}`,
    source: 'MANUAL',
    manualEditable: true,
    status: 1,
    createdAt: new Date().toISOString(),
  })
}

function deleteTag(call: Call) {
  const catalog = catalogOf(call)
  const tag = tagOf(call, (call.body as { id: number }).id)
  catalog.tags = catalog.tags.filter((one) => one !== tag)
}

/** The custom groups with their tags, as a tree. */
function listLabels(call: Call) {
  const { groups, tags } = catalogOf(call)
  const status = Number(call.query.status)
  const list = groups
    .filter(({ groupType }) => groupType === 'CUSTOM')
    .map(({ groupCode, groupName }, index) => ({
      ID: 9000 + index,
      name: groupName || '未分组',
      children: tags
        .filter((tag) => tag.groupCode === groupCode && (!status || tag.status === status))
        .map((tag) => ({ ID: tag.id, name: tag.tagName, children: [] })),
    }))
    // Leave out empty groups: without children they would look like tags.
    .filter(({ children }) => children.length)
  return { list }
}

// ---- The tags of one customer ----

function customerIdOf(call: Call, given: unknown): number {
  const conversation = findConversation(call.world, Number(given))
  if (!conversation || !isVisible(call.world, conversation, call.account))
    throw refuse(call, 404, ['客户不存在', '客戶不存在', 'There is no such customer.'])
  return conversation.id
}

/** Whether only the system can give the tag to a customer or take it away. */
const isLocked = ({ groupCode, source }: Tag) => groupCode === 'service_risk' || source === 'SYSTEM'

const lockedReason = {
  zh_cn: '不能手动修改',
  zh_tw: '不能手動修改',
  en: 'Can’t be changed by hand',
}

function describeGroups(call: Call, choose: (tag: Tag) => boolean) {
  const { groups, tags } = catalogOf(call)
  return groups.flatMap((group) => {
    const chosen = tags.filter((tag) => tag.groupCode === group.groupCode && choose(tag))
    if (!chosen.length) return []
    return {
      ...group,
      selectionMode: group.selectionMode.toLowerCase(),
      tags: chosen.map((tag) => ({
        tagCode: tag.tagCode,
        tagName: tag.tagName,
        labelId: tag.id,
        groupCode: tag.groupCode,
        source: tag.source.toLowerCase(),
        ruleDescription: tag.description,
        editable: !isLocked(tag),
        editableReason: isLocked(tag) ? lockedReason[call.locale] : '',
      })),
    }
  })
}

function describeTagging(call: Call, customerId: number) {
  const { version, tagIds } = taggingOf(call.world, customerId)
  return { tagVersion: version, groups: describeGroups(call, (tag) => tagIds.includes(tag.id)) }
}

interface Correction {
  operation: string
  groupCode: string
  tagCode: string
}

function correctTags(call: Call) {
  const { customerId, expectedTagVersion, corrections } = call.body as {
    customerId: number
    expectedTagVersion: number
    corrections: Correction[]
  }
  const known = customerIdOf(call, customerId)
  const { version, tagIds } = taggingOf(call.world, known)
  if (version !== expectedTagVersion)
    throw refuse(call, 409, [
      '客户标签已更新，请刷新后重试',
      '客戶標籤已更新，請重新整理後再試',
      'The customer’s tags have changed. Open them again.',
    ])
  const { tags } = catalogOf(call)
  let next = [...tagIds]
  for (const { operation, groupCode, tagCode } of corrections) {
    const tag = tags.find((one) => one.groupCode === groupCode && one.tagCode === tagCode)
    if (!tag || isLocked(tag)) throw new Refusal(400, `corrections: ${tagCode} can't be chosen`)
    if (operation === 'replace')
      next = next.filter((own) => tags.find((one) => one.id === own)?.groupCode !== groupCode)
    next = next.filter((own) => own !== tag.id)
    if (operation !== 'remove') next.push(tag.id)
  }
  changeTagging(call.world, known, next)
  pushFrame(call.world, { type: 'customer_tags_changed', content: { customerId: known } })
  return describeTagging(call, known)
}

// ---- Automatic tagging ----

const createSwitch = () => ({ enabled: true, version: 3 })

const describeSwitch = ({ world, account }: Call) => ({
  ...world.data(createSwitch),
  canManage: isManager(account),
})

function turnSwitch(call: Call) {
  const { enabled, expectedVersion } = call.body as { enabled: boolean; expectedVersion: number }
  const current = call.world.data(createSwitch)
  if (!isManager(call.account)) throw new Refusal(403, '无权限')
  if (current.version !== expectedVersion) throw new Refusal(409, '设置已被修改，请刷新后重试')
  Object.assign(current, { enabled, version: current.version + 1 })
  return describeSwitch(call)
}

const root = '/api/label'
const manage = `${root}/manage`
const paging = { page: digits, pageSize: digits, keyword: optional(text) }
const tagTexts = { tagName: filled, alias: text, description: text }

const changeTag = (change: (call: Call, tag: Tag) => void) => (call: Call) =>
  change(call, tagOf(call, call.parts.id))

export const tagRoutes: readonly Route[] = [
  ...['options', 'manage'].flatMap((view): Route[] => [
    { method: 'GET', path: `${root}/${view}/groups`, query: paging, answer: listGroups },
    {
      method: 'GET',
      path: `${root}/${view}/groups/:code/tags`,
      query: { ...paging, status: optional(digits) },
      answer: listTags,
    },
  ]),
  {
    method: 'POST',
    path: `${manage}/groups`,
    body: { groupName: filled, description: text, selectionMode: oneOf('SINGLE', 'MULTIPLE') },
    answer: createGroup,
  },
  { method: 'PUT', path: `${manage}/groups/:code`, body: { groupName: filled }, answer: renameGroup },
  { method: 'DELETE', path: `${manage}/groups/:code`, body: {}, answer: deleteGroup },
  {
    method: 'PUT',
    path: `${manage}/group-order`,
    body: { groupCodes: listOf(filled) },
    answer: reorderGroups,
  },
  { method: 'POST', path: `${manage}/tags`, body: { groupCode: filled, ...tagTexts }, answer: createTag },
  {
    method: 'PUT',
    path: `${manage}/tags/:id`,
    body: tagTexts,
    answer: changeTag((call, tag) => Object.assign(tag, call.body)),
  },
  {
    method: 'PUT',
    path: `${manage}/tags/:id/group`,
    body: { targetGroupCode: filled },
    answer: changeTag((call, tag) => {
      tag.groupCode = ownGroupOf(call, (call.body as { targetGroupCode: string }).targetGroupCode).groupCode
    }),
  },
  {
    method: 'PUT',
    path: `${manage}/tags/:id/status`,
    body: { status: oneOf(1, 2) },
    answer: changeTag((call, tag) => Object.assign(tag, call.body)),
  },
  { method: 'DELETE', path: `${root}/label`, body: { id }, answer: deleteTag },
  { method: 'GET', path: `${root}/labelList`, query: { status: optional(digits) }, answer: listLabels },

  {
    method: 'GET',
    path: `${root}/customer/tagging`,
    query: { ID: digits },
    hasEmptyLists: true,
    answer: (call) => describeTagging(call, customerIdOf(call, call.query.ID)),
  },
  {
    method: 'GET',
    path: `${root}/customer/tagging/edit-context`,
    query: { ID: digits },
    hasEmptyLists: true,
    answer: (call) => {
      customerIdOf(call, call.query.ID)
      return { groups: describeGroups(call, ({ status }) => status === 1) }
    },
  },
  {
    method: 'PUT',
    path: `${root}/customer/tagging/corrections`,
    body: { customerId: id, expectedTagVersion: whole, corrections: listOf(record) },
    answer: correctTags,
  },
  { method: 'GET', path: `${root}/tagging/config`, answer: describeSwitch },
  {
    method: 'PUT',
    path: `${root}/tagging/config`,
    body: { enabled: bool, expectedVersion: whole },
    answer: turnSwitch,
  },
]
