import { botApi, type ReplySettings } from '@/api/bots'
import { isRecord } from '@/core/records'
import { incompleteAnswer } from '@/core/requestError'
import { botText } from './texts'

const replyFlags = ['enableParagraphSplit', 'enableInputMerge', 'enableWebSearch'] as const

interface StoredReplySettings extends ReplySettings {
  /** Whether the bot really searches the web. `enableWebSearch` has no effect if the server has no search provider. */
  effectiveWebSearch: 0 | 1
}

export async function readReplySettings(agentId: string): Promise<StoredReplySettings> {
  const answer = await botApi.getDurivevReplySettings(agentId)
  const isComplete =
    isRecord(answer) &&
    [...replyFlags, 'effectiveWebSearch'].every((flag) => answer[flag] === 0 || answer[flag] === 1)
  if (!isComplete) throw new Error(botText('repliesNotLoaded'))
  return answer as unknown as StoredReplySettings
}

/** Saves the settings, then reads them again: the server sometimes accepts a change without applying it. */
export async function writeReplySettings(
  agentId: string,
  wanted: ReplySettings,
  changes: Partial<ReplySettings>,
): Promise<void> {
  const { enableParagraphSplit, enableInputMerge, enableWebSearch } = wanted
  await botApi.saveDurivevReplySettings(agentId, { enableParagraphSplit, enableInputMerge, enableWebSearch })
  const after = await readReplySettings(agentId).catch(() => {
    throw incompleteAnswer()
  })
  const isDone =
    replyFlags.every((flag) => after[flag] === wanted[flag]) &&
    (changes.enableWebSearch === undefined || after.effectiveWebSearch === enableWebSearch)
  if (!isDone) throw new RepliesInDoubt(botText('repliesInDoubt'))
}

/** Thrown if the server has accepted the settings, but not applied them. */
export class RepliesInDoubt extends Error {}
