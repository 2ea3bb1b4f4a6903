import { firstGiven, isId, recordsOf, type UnknownRecord } from '@/core/records'
import {
  buildMessages,
  type CampaignMessage,
  findMessageProblem,
  isGreetedByName,
  readMessageList,
} from './messages'

/** What the customers of one tier get. */
export interface TierMessages {
  /** 0 for a tier that is gone: nobody gets these before they have another one. */
  tierId: number
  messages: CampaignMessage[]
}

/** Customers who have been silent for long, in tiers by the length of their silence. */
export interface DormantFields {
  dormantSchemeId: number | null
  dormantTierMessages: TierMessages[]
  /** Those who were taken out by hand. */
  removedCustomerIds: number[]
}

export function readDormant(record: UnknownRecord): DormantFields {
  const { dormantSchemeId, dormantTierMessages, removedCustomerIds } = record
  const tiers = recordsOf(dormantTierMessages)
  return {
    dormantSchemeId: Number(firstGiven(dormantSchemeId, 0)) || null,
    dormantTierMessages: tiers.map(({ tierId, messages }) => ({
      tierId: Number(tierId),
      messages: readMessageList(messages, isGreetedByName(record)),
    })),
    removedCustomerIds: [
      ...new Set((Array.isArray(removedCustomerIds) ? removedCustomerIds : []).map(Number)),
    ].filter(isId),
  }
}

export const isWritten = ({ messages }: TierMessages): boolean =>
  messages.some(({ content }) => content.trim())

export function findDormantProblem({ dormantSchemeId, dormantTierMessages }: DormantFields): string {
  const written = dormantTierMessages.filter(isWritten)
  const isSound =
    isId(dormantSchemeId) &&
    written.length > 0 &&
    !written.some(({ tierId, messages }) => !tierId || findMessageProblem(messages))
  return isSound ? '' : 'dormant.message.description'
}

export const buildDormant = (form: DormantFields, greeting: string): UnknownRecord => ({
  dormantReactivationEnabled: true,
  dormantSchemeId: form.dormantSchemeId,
  dormantTierMessages: form.dormantTierMessages.filter(isWritten).map(({ tierId, messages }) => ({
    tierId,
    messages: buildMessages(messages, greeting).map(({ type, content }) => ({ type, content })),
  })),
  removedCustomerIds: form.removedCustomerIds,
})
