import { displayName, recordId } from '@/core/answers'
import { firstGiven, firstText, isRecord, recordOf, trimmedText, type UnknownRecord } from '@/core/records'
import { type CustomerLabel, readCustomerLabels } from '../tags/tagging'
import { type Origin, readOrigin } from './origin'
import { type Photo, readCustomerAvatarUrl } from './photo'
import { readScore } from './score'

/** A customer, as lists and the detail know them. A text that is missing is empty. */
export interface Customer {
  id: number
  name: string
  photo: Photo
  origin: Origin
  /** The kind of channel through which the customer came, else the way: see `originLabel`. */
  source: string
  /** The member of staff who takes care of the customer. */
  agent: string
  email: string
  phone: string
  company: string
  labels: readonly CustomerLabel[]
  /** How likely the customer is to buy, from 0 to 100; undefined while nobody has assessed that. */
  score: number | undefined
  /** The id that the staff is shown. */
  profileId: string
  remark: string
  /** The latest conversation; 0 for none. */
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

/** The customer in the answer for a single one, which is sometimes the customer itself. */
export const customerOf = (detail: unknown): UnknownRecord => {
  const answer = recordOf(detail)
  return isRecord(answer.customer) ? answer.customer : answer
}
