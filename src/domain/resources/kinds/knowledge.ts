import type { UnknownRecord } from '@/core/records'
import { type KnowledgeBase, loadKnowledgeBases } from '@/domain/knowledge/base'
import { createSalesKnowledgeBase } from '@/domain/knowledge/newKnowledgeBase'
import type { ResourceField } from '../fields'
import { descriptionField, nameField, type ResourceKind, typedText } from './kind'
import { recordText } from './texts'

function toRow({ documentCount, sourceCount, isReady, updatedAt, ...base }: KnowledgeBase) {
  const documents = recordText('ledger.documentCount', { count: documentCount || '—' })
  const sources = sourceCount && recordText('ledger.sourceCount', { count: sourceCount })
  return {
    ...base,
    note: [documents, sources].filter(Boolean).join(' · '),
    status: isReady ? recordText('ledger.usableAI') : '',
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

export const knowledge = {
  title: 'mobile.knowledge',
  icon: 'book',
  menu: 'bots',
  consolePath: '/ai-bot-new?tab=knowledge',
  list: async () => {
    const list = (await loadKnowledgeBases()).map(toRow)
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
  findLike: async () => (await loadKnowledgeBases()).map((base) => ({ ...base })),
} satisfies ResourceKind
