import { computed, reactive, ref, watch } from 'vue'
import { billingApi } from '@/api/billing'
import { channelApi } from '@/api/channels'
import { customerApi } from '@/api/customers'
import { toListPage } from '@/core/answers'
import { isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { useLoad } from '@/core/useLoad'
import { resolveCustSpaceId } from '@/domain/channels/businessSpace'
import { buildTemplateSendPayload, resolveCustomerVariable } from '@/domain/whatsappTemplates/rendering'
import { readWhatsAppTemplate } from '@/domain/whatsappTemplates/template'
import { onPageShow } from '@/platform/pages'
import { useServerTime } from '../useServerTime'
import { readQuote } from './quote'

interface TemplateTarget {
  conversationId: number
  channelId: number
  customerId: number
  customer: UnknownRecord
}

/** The value of a variable: a field of the customer's profile, or a text that the user types. */
interface Filling {
  custom: boolean
  field: string
  text: string
}

const customerVariableFields = [
  { value: 'customerName', text: 'mobile.chatTemplateName' },
  { value: 'customerPhone', text: 'mobile.chatTemplatePhone' },
  { value: 'customerEmail', text: 'mobile.chatTemplateEmail' },
  { value: 'customerId', text: 'mobile.chatTemplateCustomerId' },
]

const newRequestId = () => `wa_tpl_${Date.now()}_${Math.random().toString(36).slice(2, 8)}`

/** The state of the template sheet: the chosen template, its values and its price. */
export function useTemplateSheet({ conversationId, channelId, customerId, customer }: TemplateTarget) {
  let space = ''
  const templates = useLoad(
    async (signal, name: string) => {
      space ||= await findSpace(channelId, signal)
      const query = { custSpaceId: space, auditStatus: 'pass', page: 1, pageSize: 100 }
      const answer = await channelApi.listAliChatappTemplates({ ...query, ...(name && { name }) }, { signal })
      return toListPage(answer)
        .list.map(readWhatsAppTemplate)
        .filter(
          ({ status, templateCode, language, custSpaceId }) =>
            status === 'pass' && templateCode.trim() && language.trim() && custSpaceId === space,
        )
    },
    { keepsOthers: true },
  )
  const profile = useLoad(async (): Promise<UnknownRecord> => {
    const answer = await customerApi.getCustomerBaseInfo(customerId)
    const info = recordOf(answer)
    return isRecord(info.baseInfo) ? info.baseInfo : info
  })

  const selection = ref('')
  const template = computed(() => templates.answer?.find((one) => one.id === selection.value))
  const fillings = ref<Record<string, Filling>>({})
  const variables = computed(() => template.value?.variables ?? [])
  const fieldValue = (field: string) => resolveCustomerVariable(field, profile.answer ?? {}, customer)
  const fields = computed(() => customerVariableFields.filter(({ value }) => fieldValue(value)))
  const values = computed(() =>
    Object.fromEntries(
      Object.entries(fillings.value).map(([code, { custom, field, text }]) => [
        code,
        custom ? text.trim() : field && fieldValue(field),
      ]),
    ),
  )

  const quote = useLoad(async (_signal, templateCode: string, language: string) => {
    const requestId = newRequestId()
    const body = { conversationId, channelId, customerId, templateCode, language, clientRequestId: requestId }
    const answer = await billingApi.quoteWhatsappTemplate(body)
    return readQuote(answer, { templateCode, language, requestId })
  })
  const time = useServerTime(() => quote.answer?.expiresAt)
  const expired = computed(() => (quote.answer?.expiresAt ?? Infinity) <= time.now.value)
  const price = computed(() => (expired.value ? undefined : quote.answer))
  const requestQuote = async () => {
    const { templateCode = '', language = '' } = template.value ?? {}
    if (templateCode && customerId) await quote.load(templateCode, language)
  }

  onPageShow(() => {
    if (profile.error) void profile.retry()
    // The user may have bought points in the meantime.
    if (price.value?.canSend === false) void requestQuote()
  })

  // Choose the first template of the new search results, unless they still contain the chosen template.
  watch(
    () => templates.answer,
    (list = []) => {
      if (!template.value) selection.value = list[0]?.id ?? ''
    },
    { flush: 'sync' },
  )
  watch(selection, () => {
    fillings.value = Object.fromEntries(
      variables.value.map(({ code, example }) => [code, { custom: false, field: '', text: example }]),
    )
    void requestQuote()
  })

  const isReady = computed(
    () =>
      !templates.loading &&
      !quote.loading &&
      price.value?.canSend === true &&
      template.value !== undefined &&
      Object.values(values.value).every(Boolean),
  )
  function buildPayload() {
    time.update()
    return template.value && price.value
      ? buildTemplateSendPayload(template.value, values.value, price.value.requestId)
      : undefined
  }

  void templates.load('')
  if (customerId) void profile.load()
  return reactive({
    templates,
    profile,
    selection,
    template,
    variables,
    fillings,
    fields,
    values,
    quote,
    expired,
    price,
    requestQuote,
    isReady,
    buildPayload,
  })
}

async function findSpace(channelId: number, signal: AbortSignal): Promise<string> {
  const answer = await channelApi.getChannelDetail({ channelId }, { signal })
  const detail = recordOf(answer)
  const space = resolveCustSpaceId(String(channelId), isRecord(detail.channel) ? detail.channel : detail)
  if (!space) throw new Error('mobile.chatTemplateAccount')
  return space
}
