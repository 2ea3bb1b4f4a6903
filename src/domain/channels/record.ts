import { firstGiven, firstText, recordOf, type UnknownRecord } from '@/core/records'
import { readMoment } from '../calendar/dateTime'
import { channelAccountLabel, parseChannelUserInfo } from './account'
import { type Assigned, readAssignmentSummary } from './assignment'
import { resolveCustSpaceId } from './businessSpace'
import { channelKey, nativeType } from './catalog'
import { channelBotId, channelBotName, channelField, channelRowId } from './fields'
import { type OfficialCallbackConfig, parseOfficialCallbackConfig } from './officialCallback'
import { type ChannelState, type QuotaLimit, readChannelState, readQuotaLimit } from './status'
import { type EditedHours, readWorkHours } from './workHours'

/** An account through which customers write. Fields that a kind of channel doesn't use are empty. */
export interface Channel {
  id: string
  /** The kind of channel: a key from `channelCatalog`, or the server's name for a kind that the app doesn't know. */
  type: string
  name: string
  description: string
  /** The name, number or address of the account. */
  account: string
  /**
   * A timestamp in milliseconds: when the channel was created or, for WeChat's customer service, when it was last
   * changed. 0 if unknown.
   */
  time: number
  state: ChannelState
  limit: QuotaLimit | undefined
  /** Why the channel doesn't work, in the server's words. */
  reason: string
  /** 0 if the channel has no bot. */
  botId: number
  botName: string
  hours: EditedHours
  /** The teams or members who take care of the channel. Undefined if the record lacks them: then call `assignedTo`. */
  assigned: Assigned | undefined
  /**
   * How conversations are assigned to colleagues. The app shows this setting and the next three, but can't change them.
   */
  rule: string
  auto: boolean
  group: boolean
  voice: boolean
  /** For websites: the id of the channel in the code that the business adds to its web pages. */
  hashId: string
  /** The id of the WhatsApp Business account that owns the channel's message templates. */
  custSpaceId: string
  /** For official accounts: the values that the user enters in WeChat's console. */
  callback: OfficialCallbackConfig
  /**
   * For WeChat's customer service: the company's id, partly hidden, and whether the server has the company's secret.
   */
  maskedCorpId: string
  secretConfigured: boolean
  /** Everything that the search looks through, in lower case. */
  words: string
  /** The server's record, unchanged. */
  raw: UnknownRecord
}

export function readChannel(raw: UnknownRecord, kind: string): Channel {
  const [id, type] = [channelRowId(raw), channelKey(kind)]
  const channel = { ...raw, id, type }
  return {
    id,
    type,
    name: firstText(raw.name, raw.Name),
    description: firstText(raw.description),
    account: channelAccountLabel(channel),
    time:
      Number(
        readMoment(
          type === nativeType ? raw.updatedAt : firstGiven(channelField(raw, 'createdAt'), raw.CreatedAt),
        ),
      ) || 0,
    state: readChannelState(channel),
    limit: readQuotaLimit(raw),
    reason: firstText(raw.reason),
    botId: channelBotId(raw),
    botName: channelBotName(raw),
    hours: readWorkHours(raw),
    assigned: readAssignmentSummary(raw.assignmentSummary),
    rule: firstText(raw.assignment),
    auto: raw.auto === true,
    group: raw.group === true,
    voice: raw.voice === true,
    hashId: firstText(channelField(raw, 'hashId')),
    custSpaceId: resolveCustSpaceId(id, channel),
    callback: parseOfficialCallbackConfig(raw.extra),
    maskedCorpId: firstText(raw.maskedCorpId),
    secretConfigured: raw.secretConfigured === true,
    words: channelSearchText(channel),
    raw,
  }
}

function channelSearchText(channel: UnknownRecord): string {
  const info = parseChannelUserInfo(channel)
  const words = [
    channel.name,
    channel.Name,
    channel.account,
    channel.accountName,
    channel.emailAddress,
    channelAccountLabel(channel),
    channelBotName(channel),
    recordOf(channel.account).openKfid,
    channel.maskedCorpId,
    info.name,
    info.nickName,
    info.nickname,
    info.displayName,
    info.userName,
    info.username,
    info.id,
    info.wxid,
    info.phone,
    info.email,
    info.emailAddress,
  ]
  return words
    .filter((word) => ['string', 'number'].includes(typeof word))
    .join(' ')
    .toLowerCase()
}
