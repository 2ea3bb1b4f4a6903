import { firstGiven, readId, recordOf, trimmedText, type UnknownRecord } from '@/core/records'
import { readJson } from '@/platform/json'

/** Reads a field that some services name in camel case and others in snake case. */
export const channelField = (record: UnknownRecord, name: string): unknown =>
  firstGiven(record[name], record[name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`)])

/** Reads a field that holds a record or the JSON text of a record. */
export const readPart = (value: unknown): UnknownRecord =>
  recordOf(typeof value === 'string' ? readJson(value) : value)

/** Returns the channel's id. Fails if the record has no valid id, because all requests about the channel need it. */
export function channelRowId(channel: UnknownRecord): string {
  const id = readId(firstGiven(channel.id, channel.ID, channel.channelId))
  if (!id) throw new Error('mobile.emptyResponse')
  return String(id)
}

/** The id of the channel's bot, 0 if it has none. Several fields can hold the id, and the others may be 0. */
export const channelBotId = (channel: UnknownRecord): number =>
  [channel.tenant_bot_id, channel.tenantBotId, channel.exaTenantBotId].map(Number).find((id) => id > 0) ?? 0

export const channelBotName = (channel: UnknownRecord): string =>
  trimmedText(
    channelField(channel, 'botName'),
    channelField(channel, 'tenantBotName'),
    channel.exaTenantBotName,
  )
