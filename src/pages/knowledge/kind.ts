import type { UnknownRecord } from '@/core/records'
import { type KnowledgeBase, loadKnowledgeBases } from '@/domain/knowledge/base'
import type { ResourceField } from '@/domain/resources/fields'
import { descriptionField, nameField, type ResourceKind, typedText } from '@/domain/resources/kinds/kind'
import { createSalesKnowledgeBase } from './newKnowledgeBase'
import { knowledgeListText } from './texts'

function toRow({ documentCount, sourceCount, isReady, updatedAt, ...base }: KnowledgeBase) {
  const documents = knowledgeListText('ledger.documentCount', { count: documentCount || '—' })
  const sources = sourceCount && knowledgeListText('ledger.sourceCount', { count: sourceCount })
  return {
    ...base,
    note: [documents, sources].filter(Boolean).join(' · '),
    status: isReady ? knowledgeListText('ledger.usableAI') : '',
    createdAt: updatedAt,
  }
}

const typeField: ResourceField = {
  key: 'type',
  label: 'mobile.resourceKnowledgeType',
  kind: 'select',
  options: [
    { value: 'document', label: 'mobile.resourceDocuments' },
    { value: 'qa', label: 'mobile.resourceFaq' },
  ],
}

/** The knowledge bases as the list shows them. */
export const loadKnowledgeRows = async () => (await loadKnowledgeBases()).map(toRow)

/** Lets the shared forms create a knowledge base. */
export const knowledge = {
  title: 'mobile.knowledge',
  icon: 'book',
  menu: 'bots',
  consolePath: '/ai-bot-new?tab=knowledge',
  fields: () => [nameField, descriptionField, typeField],
  blank: { type: 'document' },
  create: ({ name, description, type }: UnknownRecord) =>
    createSalesKnowledgeBase({
      name: typedText(name),
      description: typedText(description),
      type: type === 'qa' ? 'qa' : 'document',
    }),
  findLike: async () => (await loadKnowledgeBases()).map((base) => ({ ...base })),
} satisfies ResourceKind
