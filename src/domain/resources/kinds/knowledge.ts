import { knowledgeBaseApi } from '@/api/knowledge/bases'
import { firstGiven, firstText, type UnknownRecord } from '@/core/records'
import { rowCreatedTime } from '@/domain/calendar/dateTime'
import { createSalesKnowledgeBase } from '@/domain/knowledge/newKnowledgeBase'
import { translate } from '@/i18n/translate'
import {
  descriptionField,
  factsOf,
  nameField,
  type ResourceKind,
  type ResourceRecord,
  typedText,
} from './kind'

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

const readBase = (record: UnknownRecord): ResourceRecord => ({
  id: firstText(record.id),
  name: firstText(record.name),
  note: countText(record),
  status: record.can_answer === true || record.ready === true ? translate('mobile.ledger.usableAI') : '',
  createdAt: rowCreatedTime({ createdAt: record.updated_at }),
  form: { name: firstText(record.name), description: firstText(record.description) },
  facts: factsOf(record),
  mayEdit: true,
  mayDelete: true,
})

const toBody = ({ name, description }: UnknownRecord) => ({
  name: typedText(name),
  description: typedText(description),
})

/** What the bots may read. */
export const knowledge: ResourceKind = {
  title: 'mobile.knowledge',
  icon: 'book',
  menu: 'agent',
  consolePath: '/ai-bot-new?tab=knowledge',
  parts: 'documents',
  list: async ({ query }) => {
    const bases = (await knowledgeBaseApi.listKnowledgeBases()).map(readBase)
    const list = bases.filter(({ name }) => name.includes(query))
    return { list, total: list.length }
  },
  read: async (id) => readBase(await knowledgeBaseApi.getKnowledgeBase(id)),
  fields: () => [nameField, descriptionField],
  create: (form) => createSalesKnowledgeBase({ ...toBody(form), type: 'document' }),
  update: ({ id }, form) => knowledgeBaseApi.updateKnowledgeBase(id, toBody(form)),
  remove: ({ id }) => knowledgeBaseApi.deleteKnowledgeBase(id),
}
