import { displayName, recordId } from '@/core/answers'
import { firstGiven, firstText, isRecord, recordOf, trimmedText, type UnknownRecord } from '@/core/records'
import { type CustomerLabel, readCustomerLabels } from '../tags/tagging'
import { type Origin, readOrigin } from './origin'
import { type Photo, readCustomerAvatarUrl } from './photo'
import { readScore } from './score'

/** A customer as lists and the customer's page show it. Missing texts are empty. */
export interface Customer {
  id: number
  name: string
  photo: Photo
  origin: Origin
  /**
   * The kind of channel through which the customer came or, if it is unknown, another source such as "import".
   * `originLabel` returns the text to show for it.
   */
  source: string
  /** The name of the colleague who takes care of the customer. */
  agent: string
  email: string
  phone: string
  company: string
  labels: readonly CustomerLabel[]
  /** How likely the customer is to buy, from 0 to 100; undefined if this wasn't assessed yet. */
  score: number | undefined
  /** The id that users see. */
  profileId: string
  remark: string
  /** The id of the latest conversation; 0 if there is none. */
  conversationId: number
}

export function readCustomer(raw: UnknownRecord): Customer {
  const { avatarVersion, customerAvatarVersion, latestConversationId, conversationId } = raw
  return {
    id: recordId(raw),
    name: displayName(raw),
    photo: {
      avatarUrl: readCustomerAvatarUrl(raw) ?? '',
      avatarVersion: Number(avatarVersion ?? customerAvatarVersion) || 0,
    },
    origin: readOrigin(raw),
    source: trimmedText(raw.channelType, raw.sourceType),
    agent: firstText(raw.assignedManagerName, raw.assigned_manager_name),
    email: firstText(raw.email, raw.customerEmailData, raw.customer_email_data),
    phone: firstText(raw.phoneNumber, raw.customerPhoneData, raw.customer_phone_data),
    company: firstText(raw.companyName, raw.company_name),
    labels: readCustomerLabels(firstGiven(raw.labels, raw.tags)),
    score: readScore(firstGiven(raw.customerIntent, raw.intent)),
    profileId: firstText(raw.profileId),
    remark: firstText(raw.remark),
    conversationId: Number(latestConversationId || conversationId) || 0,
  }
}

/** Finds the customer in the server's answer, which is the customer itself or has a field `customer`. */
export const customerOf = (detail: unknown): UnknownRecord => {
  const answer = recordOf(detail)
  return isRecord(answer.customer) ? answer.customer : answer
}
