import { channelApi } from '@/api/channels'
import { readAllPages } from '@/core/allPages'
import { rowsOf, toListPage } from '@/core/answers'
import { isRecord, trimmedText, type UnknownRecord } from '@/core/records'
import { isReservedName, type TemplateGlobalVariable } from '@/domain/whatsappTemplates/form'
import { readWhatsAppTemplate, type WhatsAppTemplate } from '@/domain/whatsappTemplates/template'

export interface BusinessAccount {
  custSpaceId: string
  name: string
}

const pageSize = 100

const readAll = (read: (page: number) => Promise<unknown>): Promise<UnknownRecord[]> =>
  readAllPages(read, (row) => row, { failure: 'mobile.waTemplates.dataInvalid' })

/** Fails if an answer has no list. Otherwise the user would see an empty list instead of an error. */
export function checkList(answer: unknown): { list: UnknownRecord[]; total: number } {
  if (!isRecord(answer) || !rowsOf(answer.list, answer.total))
    throw new Error('mobile.waTemplates.dataInvalid')
  return toListPage(answer)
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
