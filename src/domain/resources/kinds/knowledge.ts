import { knowledgeBaseApi } from '@/api/knowledge/bases'
import { firstGiven, firstText, type UnknownRecord } from '@/core/records'
import { rowCreatedTime } from '@/domain/calendar/dateTime'
import { createSalesKnowledgeBase } from '@/domain/knowledge/newKnowledgeBase'
import { translate } from '@/i18n/translate'
import type { ResourceField } from '../fields'
import { descriptionField, nameField, type ResourceKind, typedText } from './kind'

/** How much stands in a knowledge base; a dash where the platform doesn't tell. */
function countText({
  knowledge_count,
  document_count,
  file_count,
  source_count,
  external_source_count,
}: UnknownRecord) {
  const documents = firstGiven(knowledge_count, document_count, file_count, '—')
  const sources = firstGiven(source_count, external_source_count)
  return [
    translate('mobile.ledger.documentCount', { count: documents }),
    ...(sources === undefined ? [] : [translate('mobile.ledger.sourceCount', { count: sources })]),
  ].join(' · ')
}

const readBase = (record: UnknownRecord) => ({
  id: firstText(record.id),
  name: firstText(record.name),
  description: firstText(record.description),
  note: countText(record),
  status: record.can_answer === true || record.ready === true ? translate('mobile.ledger.usableAI') : '',
  createdAt: rowCreatedTime({ createdAt: record.updated_at }),
})

const typeField: ResourceField = {
  key: 'type',
  label: 'mobile.resourceKnowledgeType',
  kind: 'select',
  options: [
    { value: 'document', label: 'mobile.resourceDocuments' },
    { value: 'qa', label: 'mobile.resourceFaq' },
  ],
}

/** What the bots may read. */
export const knowledge = {
  title: 'mobile.knowledge',
  icon: 'book',
  menu: 'agent',
  consolePath: '/ai-bot-new?tab=knowledge',
  list: async () => {
    const list = (await knowledgeBaseApi.listKnowledgeBases()).map(readBase)
    return { list, total: list.length }
  },
  fields: () => [nameField, descriptionField, typeField],
  blank: { type: 'document' },
  create: ({ name, description, type }: UnknownRecord) =>
    createSalesKnowledgeBase({
      name: typedText(name),
      description: typedText(description),
      type: type === 'qa' ? 'qa' : 'document',
    }),
  findLike: async () =>
    (await knowledgeBaseApi.listKnowledgeBases()).map(({ id, name, description, type }) => ({
      id: firstText(id),
      name,
      description,
      type: type === 'faq' ? 'qa' : 'document',
    })),
} satisfies ResourceKind
