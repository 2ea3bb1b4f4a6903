import { channelApi } from '@/api/channels'
import type { PageAnswer } from '@/components/usePagedList'
import { readAllPages } from '@/core/allPages'
import { readListPage } from '@/core/answers'
import { recordOf, trimmedText, type UnknownRecord } from '@/core/records'
import { readWhatsAppTemplate, type WhatsAppTemplate } from '@/domain/whatsappTemplates/template'
import { isReservedName, type TemplateGlobalVariable } from './form'
import './texts'

export interface BusinessAccount {
  custSpaceId: string
  name: string
}

const pageSize = 100

const readAll = (read: (page: number) => Promise<unknown>): Promise<UnknownRecord[]> =>
  readAllPages(read, (row) => row, { failure: 'mobile.waTemplates.dataInvalid' })

const shownPageSize = 20

/** Reads one page of the templates that match the filter. */
export async function readTemplatePage(
  filter: { custSpaceId?: string; auditStatus?: string; name?: string },
  page: number,
  signal: AbortSignal,
): Promise<PageAnswer<WhatsAppTemplate>> {
  const body = { ...filter, page, pageSize: shownPageSize }
  const answer = await channelApi.listAliChatappTemplates(body, { signal })
  const { list, total } = readListPage(answer, 'mobile.waTemplates.dataInvalid')
  const rows = list
    .map(readWhatsAppTemplate)
    .filter(({ custSpaceId, templateCode, language }) => custSpaceId && templateCode && language)
    .filter(({ custSpaceId }) => custSpaceId === (filter.custSpaceId ?? custSpaceId))
  if (recordOf(answer).total != null) return { list: rows, total }
  // Some servers don't count the templates. Then more may follow after a full page.
  const next = list.length < shownPageSize ? '' : String(page + 1)
  return { list: rows, total: (page - 1) * shownPageSize + list.length, next }
}

export async function readAccounts(signal: AbortSignal): Promise<BusinessAccount[]> {
  const rows = await readAll((page) => channelApi.getAliCloudWabaList({ page, pageSize }, { signal }))
  const accounts = rows.flatMap((row) => {
    const custSpaceId = trimmedText(row.custSpaceId)
    return custSpaceId ? [{ custSpaceId, name: trimmedText(row.businessName) || custSpaceId }] : []
  })
  return [...new Map(accounts.map((account) => [account.custSpaceId, account])).values()]
}

export async function readTemplates(custSpaceId: string): Promise<WhatsAppTemplate[]> {
  const rows = await readAll((page) => channelApi.listAliChatappTemplates({ custSpaceId, page, pageSize }))
  return rows.map(readWhatsAppTemplate)
}

export async function readGlobalVariables(signal: AbortSignal): Promise<TemplateGlobalVariable[]> {
  const rows = await readAll((page) =>
    channelApi.listAliChatappGlobalVariables({ page, pageSize }, { signal }),
  )
  return rows
    .map(({ id, variableCode, variableName, exampleValue, extraJson }) => ({
      id,
      code: trimmedText(variableCode),
      name: trimmedText(variableName),
      example: trimmedText(exampleValue),
      extraJson,
    }))
    .filter(({ code }) => !isReservedName(code))
}
