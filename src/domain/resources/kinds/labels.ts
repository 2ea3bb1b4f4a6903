import { tagApi } from '@/api/tags'
import { RequestError } from '@/core/requestError'
import { formatDateTime } from '@/domain/calendar/dateTime'
import { findManagedTag, loadAllGroupTags } from '@/domain/tags/catalog'
import { systemTagText } from '@/domain/tags/names'
import type { ManagedTag } from '@/domain/tags/record'
import { stateText } from '@/i18n/sharedTexts'
import {
  descriptionField,
  factsOf,
  nameField,
  type ResourceKind,
  type ResourceRecord,
  typedText,
} from './kind'

function toRecord(tag: ManagedTag): ResourceRecord {
  const { id, alias, status, createdAt } = tag
  const isOn = status === 1
  const isOwn = tag.source === 'MANUAL' && tag.manualEditable
  // The server has only Chinese names for built-in tags, so use the app's translations.
  const words = isOwn ? undefined : systemTagText(tag.groupCode, tag.tagCode)
  const name = words?.name ?? tag.tagName
  const description = words?.description ?? tag.description
  return {
    id: String(id),
    name,
    note: description,
    status: stateText(isOn ? 'enabled' : 'disabled'),
    createdAt: formatDateTime(createdAt),
    form: { name, alias, description },
    facts: factsOf({ createdAt }),
    mayEdit: isOwn,
    mayDelete: isOwn,
    isOn,
  }
}

const toBody = ({ name, alias, description }: ResourceRecord['form']) => ({
  tagName: typedText(name),
  alias: typedText(alias),
  description: typedText(description),
})

/** The tags of one group. */
export const labels: ResourceKind = {
  title: 'mobile.tags',
  icon: 'tag',
  menu: 'tags',
  consolePath: '/label/list',
  read: async (id, parent) => {
    const tag = await findManagedTag(tagApi, Number(id), parent)
    if (!tag) throw new RequestError('mobile.resourceUnavailable', { statusCode: 404 })
    return toRecord(tag)
  },
  fields: () => [nameField, { key: 'alias', label: 'mobile.resourceAlias', max: 100 }, descriptionField],
  blank: {},
  create: (form, groupCode) => tagApi.createManagedTag({ ...toBody(form), groupCode }),
  findLike: async ({ name }, groupCode) => {
    const tags = await loadAllGroupTags(tagApi, groupCode, { keyword: typedText(name) })
    return tags.map(toRecord).map(({ id, form }) => ({ ...form, id }))
  },
  update: (id, form) => tagApi.updateManagedTag(Number(id), toBody(form)),
  turn: ({ id, isOn }) => tagApi.updateManagedTagStatus(Number(id), { status: isOn ? 2 : 1 }),
  remove: ({ id }) => tagApi.deleteLabel({ id: Number(id) }),
}
