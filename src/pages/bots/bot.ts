import { firstGiven, firstText, recordOf, type UnknownRecord } from '@/core/records'
import { resolveBotAvatar } from '@/domain/bots/avatars'
import { formatDateTime, rowCreatedTime } from '@/domain/calendar/dateTime'
import { translate } from '@/i18n/translate'

export interface Bot {
  id: string
  name: string
  description: string
  /** Address of the picture. */
  picture: string
  /** How it thinks, and when it was changed last. */
  about: string
}

/** `index` is the bot's place in the list: neighbours without a picture look different. */
export function readBot(agent: UnknownRecord, index: number): Bot {
  const config = recordOf(agent.config)
  const mode = config.agent_mode === 'quick-answer' ? 'quickAnswer' : 'smartReasoning'
  const changedAt = firstGiven(agent.updated_at, agent.updatedAt)
  const time = changedAt ? formatDateTime(changedAt) : rowCreatedTime(agent)
  return {
    id: firstText(agent.id),
    name: firstText(agent.name),
    description: firstText(agent.description),
    picture: resolveBotAvatar(firstText(agent.avatar), index),
    about: `${translate(`mobile.resourceUi.${mode}`)} · ${time}`,
  }
}
