import { firstGiven, firstText, recordOf, type UnknownRecord } from '@/core/records'
import { readMoment } from '../calendar/dateTime'
import { channelAccountLabel, parseChannelUserInfo } from './account'
import { type Assigned, readAssignmentSummary } from './assignment'
import { resolveCustSpaceId } from './businessSpace'
import { channelKey } from './catalog'
import { channelBotId, channelBotName, channelField, channelRowId } from './fields'
import { nativeType } from './nativeState'
import { type OfficialCallbackConfig, parseOfficialCallbackConfig } from './officialCallback'
import { type ChannelState, type QuotaLimit, readChannelState, readQuotaLimit } from './status'
import { type EditedHours, readWorkHours } from './workHours'

/** An account through which customers write, whichever service keeps it. What only some kinds have is empty elsewhere. */
export interface Channel {
  id: string
  /** The catalogue's key of its kind. */
  type: string
  name: string
  description: string
  /** How the account itself is called. */
  account: string
  /** Milliseconds. A customer service tells only when it was last changed. */
  time: number
  state: ChannelState
  limit: QuotaLimit | undefined
  /** Why it doesn't work, in the server's words. */
  reason: string
  /** 0 for none. */
  botId: number
  botName: string
  hours: EditedHours
  /** Who takes care of it. Missing where that has to be asked for. */
  assigned: Assigned | undefined
  /** The rule by which its conversations are given to people, and three switches. Phones can't change them. */
  rule: string
  auto: boolean
  group: boolean
  voice: boolean
  /** By which the code on a website's pages names it. */
  hashId: string
  /** The WhatsApp Business account that owns its message templates. */
  custSpaceId: string
  /** What WeChat's console has to be told about an official account. */
  callback: OfficialCallbackConfig
  /** The company behind a customer service, as far as it may be shown, and whether its secret is stored. */
  maskedCorpId: string
  secretConfigured: boolean
  /** All by which somebody may look for it, in lower case. */
  words: string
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
