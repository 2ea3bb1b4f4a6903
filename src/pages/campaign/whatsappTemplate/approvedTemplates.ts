import { channelApi } from '@/api/channels'
import { readAllPages } from '@/core/allPages'
import { payloadOf } from '@/core/answers'
import { firstText, isRecord } from '@/core/records'
import { resolveCustSpaceId } from '@/domain/channels/businessSpace'
import { readWhatsAppTemplate, type WhatsAppTemplate } from '@/domain/whatsappTemplates/template'
import { whatsappText } from './texts'

interface ApprovedTemplates {
  /** The id of the business account to which the templates belong. */
  custSpaceId: string
  accountName: string
  list: WhatsAppTemplate[]
}

/** Reads the templates that WhatsApp has approved and that the account can send. */
export async function readApprovedTemplates(
  signal: AbortSignal,
  channelId: string,
): Promise<ApprovedTemplates> {
  const detail = payloadOf(await channelApi.getChannelDetail({ channelId }, { signal }))
  const account = isRecord(detail.channel) ? detail.channel : detail
  const custSpaceId = resolveCustSpaceId(channelId, account)
  if (!custSpaceId) throw new Error(whatsappText('load_failed'))
  const listed = await readAllPages(
    async (page) => {
      const query = { custSpaceId, auditStatus: 'pass', page, pageSize: 100 }
      return payloadOf(await channelApi.listAliChatappTemplates(query, { signal }))
    },
    readWhatsAppTemplate,
    { failure: whatsappText('load_failed') },
  )
  const isUsable = (one: WhatsAppTemplate) =>
    one.custSpaceId === custSpaceId && one.status === 'pass' && one.templateCode && one.language
  // If the server lists a template twice, keep the approved one.
  const found = new Map(listed.filter(isUsable).map((template) => [template.id, template]))
  return { custSpaceId, accountName: firstText(account.name), list: [...found.values()] }
}
