import { firstGiven, isId, recordsOf, type UnknownRecord } from '@/core/records'
import {
  buildMessages,
  type CampaignMessage,
  findMessageProblem,
  isGreetedByName,
  readMessageList,
} from './messages'

/** The messages for one tier: a group of customers who have been silent for a similar time. */
export interface TierMessages {
  /** 0 if the tier no longer exists. The user then has to move the messages to another tier or delete them. */
  tierId: number
  messages: CampaignMessage[]
}

/** The settings for customers who haven't written for a long time. A scheme divides these customers into tiers. */
export interface DormantFields {
  dormantSchemeId: number | null
  dormantTierMessages: TierMessages[]
  /** The customers whom the user has removed from the campaign. */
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
