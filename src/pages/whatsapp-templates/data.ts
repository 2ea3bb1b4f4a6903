import { channelApi } from '@/api/channels'
import { rowsOf, toListPage } from '@/core/answers'
import { isRecord, type UnknownRecord } from '@/core/records'
import { isReservedName, type TemplateGlobalVariable } from '@/domain/whatsappTemplates/form'
import type { WhatsAppTemplate } from '@/domain/whatsappTemplates/template'

export interface BusinessAccount {
  custSpaceId: string
  name: string
}

const pageSize = 100
const mostPages = 100

/** All rows of a list that comes in pages. */
async function readAll(read: (page: number) => Promise<unknown>): Promise<UnknownRecord[]> {
  const rows: UnknownRecord[] = []
  for (let page = 1; page <= mostPages; page++) {
    const answer = await read(page)
    const { list, total } = checkList(answer)
    rows.push(...list)
    if (list.length < pageSize || (Number.isFinite(total) && pageSize * page >= total)) break
  }
  return rows
}

/** Fails where an answer has no list: it would look like an empty one. */
export function checkList(answer: unknown): { list: UnknownRecord[]; total: number } {
  if (!isRecord(answer) || !rowsOf(answer.list, answer.total))
    throw new Error('mobile.waTemplates.dataInvalid')
  return toListPage(answer)
}

const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

export async function readAccounts(signal: AbortSignal): Promise<BusinessAccount[]> {
  const rows = await readAll((page) => channelApi.getAliCloudWabaList({ page, pageSize }, { signal }))
  const accounts = rows.flatMap((row) => {
    const custSpaceId = textOf(row.custSpaceId)
    return custSpaceId ? [{ custSpaceId, name: textOf(row.businessName) || custSpaceId }] : []
  })
  return [...new Map(accounts.map((account) => [account.custSpaceId, account])).values()]
}

/** All templates of an account, as they stand now. */
export async function readTemplates(custSpaceId: string): Promise<WhatsAppTemplate[]> {
  return readAll((page) => channelApi.listAliChatappTemplates({ custSpaceId, page, pageSize }))
}

export async function readGlobalVariables(signal: AbortSignal): Promise<TemplateGlobalVariable[]> {
  const rows = await readAll((page) =>
    channelApi.listAliChatappGlobalVariables({ page, pageSize }, { signal }),
  )
  const isUsable = (code: string) => code !== '' && !isReservedName(code)
  return rows.filter((row) => isUsable(textOf(row.variableCode))) as unknown as TemplateGlobalVariable[]
}
