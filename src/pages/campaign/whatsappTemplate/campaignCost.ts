import { billingApi } from '@/api/billing'
import { customerApi } from '@/api/customers'
import { marketingApi } from '@/api/marketing'
import { paymentApi } from '@/api/payments'
import { eachPage } from '@/core/allPages'
import { payloadOf } from '@/core/answers'
import { firstText, isRecord, type UnknownRecord } from '@/core/records'
import { ruleScope } from '../model/audienceRule'
import type { CampaignForm } from '../model/form'
import { estimateTemplatePoints, type PointsEstimate } from './estimate'
import { whatsappText } from './texts'

const pageSize = 100

interface CampaignCost extends PointsEstimate {
  balance: string
}

/** The cost of sending the campaign once, calculated from the phone numbers of all customers whom it reaches now. */
export async function readCampaignCost(
  signal: AbortSignal,
  form: CampaignForm,
  category: unknown,
): Promise<CampaignCost> {
  const failed = new Error(whatsappText('estimate_failed'))
  const [prices, plan] = await Promise.all([
    billingApi.getWhatsappTemplateRules(),
    paymentApi.getCurrentPlan({ signal }),
  ])
  const { rules } = payloadOf(prices)
  const { availablePoints } = payloadOf(plan)
  if (!Array.isArray(rules) || availablePoints == null) throw failed

  const chosen = form.audienceMode === 'selected' ? new Set(form.customerIds) : undefined
  if (chosen?.size === 0) throw failed
  const recipients = new Map<string, UnknownRecord>()
  const pages = eachPage(
    async (page) => {
      signal.throwIfAborted()
      return payloadOf(await askForRecipients(form, page, chosen !== undefined, signal))
    },
    { mostPages: 1000, failure: failed.message },
  )
  for await (const { rows } of pages) {
    for (const row of rows) {
      const id = firstText(row.id, row.customerId, row.ID)
      if (!chosen || chosen.has(id)) recipients.set(id, row)
    }
    if (recipients.size === chosen?.size) break
  }
  // Some of the chosen customers weren't found, so the total would be too low.
  if (chosen && recipients.size < chosen.size) throw failed
  const estimate = estimateTemplatePoints([...recipients.values()], rules.filter(isRecord), category)
  return { ...estimate, balance: String(availablePoints) }
}

const type = 'ali_whatsapp'

function askForRecipients(
  { accountId, filterRule }: CampaignForm,
  page: number,
  isChosen: boolean,
  signal: AbortSignal,
): Promise<unknown> {
  const paging = { page, pageSize }
  if (isChosen)
    return marketingApi.getAudienceCustomers({ ...paging, channels: type, channel_id: accountId }, { signal })
  const rule = { conditions: filterRule?.conditions ?? [], channelInfo: ruleScope(accountId, type) }
  return customerApi.getCustomerListByChannel({ ...paging, keyword: '', filterRule: rule }, { signal })
}
