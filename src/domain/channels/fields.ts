import { firstGiven, readId, recordOf, trimmedText, type UnknownRecord } from '@/core/records'
import { readJson } from '@/platform/json'

/** A field that half of the services write in snake case. */
export const channelField = (record: UnknownRecord, name: string): unknown =>
  firstGiven(record[name], record[name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`)])

/** A field that holds a record, or the JSON of one. */
export const readPart = (value: unknown): UnknownRecord =>
  recordOf(typeof value === 'string' ? readJson(value) : value)

/** Fails for a record without a sound id: nothing could be done with it. */
export function channelRowId(channel: UnknownRecord): string {
  const id = readId(firstGiven(channel.id, channel.ID, channel.channelId))
  if (!id) throw new Error('mobile.emptyResponse')
  return String(id)
}

/** 0 for none. A service that knows the bot by another name leaves a 0 under its own. */
export const channelBotId = (channel: UnknownRecord): number =>
  [channel.tenant_bot_id, channel.tenantBotId, channel.exaTenantBotId].map(Number).find((id) => id > 0) ?? 0

export const channelBotName = (channel: UnknownRecord): string =>
  trimmedText(
    channelField(channel, 'botName'),
    channelField(channel, 'tenantBotName'),
    channel.exaTenantBotName,
  )
