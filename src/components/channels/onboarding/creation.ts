import { channelApi } from '@/api/channels'
import { firstGiven, isRecord, type UnknownRecord } from '@/core/records'
import { readFirst, useWrite } from '@/core/useWrite'
import { channelRowId } from '@/domain/channels/record'
import { listChannelsOfKind } from '@/domain/channels/snapshot'
import { createOnce } from '@/domain/resources/createOnce'
import { typedText } from '@/domain/resources/kinds/kind'

/** A channel that was just made. */
export interface NewChannel {
  id: string
  /** What the server said about it. Empty when the channel was found after its answer had got lost. */
  answer: UnknownRecord
}

/** The id stands under many names, and at several depths. */
function readId(answer: unknown): string {
  const data = isRecord(answer) && isRecord(answer.data) ? answer.data : answer
  const { channelId, channel_id, id, ID, channel } = isRecord(data) ? data : {}
  const found = firstGiven(channelId, channel_id, id, ID)
  if (found === undefined) return isRecord(channel) ? readId(channel) : ''
  return /^[1-9]\d*$/.test(String(found)) ? String(found) : ''
}

/** It may be gone already: somebody else deleted it, or the answer to the try before got lost. */
async function remove(type: string, channelId: string): Promise<void> {
  try {
    await channelApi.deleteChannel({ channelId }, { showMsg: false })
  } catch (error) {
    const rows = await listChannelsOfKind(type)
    if (rows.some((row) => channelRowId(row) === channelId)) throw error
  }
}

/**
 * Makes a channel at most once. Its secrets can't be changed afterwards: when they turn out to be wrong, or were changed
 * after an answer got lost, the next run puts another channel in the place of the unfinished one.
 */
export function useCreation(type: string, create: (form: UnknownRecord) => Promise<unknown>) {
  let unfinished = ''
  let answer: unknown
  const once = createOnce(
    async (form: UnknownRecord) => {
      answer = undefined
      answer = await create(form)
      return { id: readId(answer) }
    },
    async (form) => {
      const name = typedText(form.name)
      const rows = await listChannelsOfKind(type)
      return rows.filter((row) => row.name === name).map((row) => ({ id: channelRowId(row) }))
    },
    (id) => (unfinished = id),
  )
  async function find(form: UnknownRecord): Promise<NewChannel | undefined> {
    const found = await once.findLost(form)
    return found && found.id !== unfinished ? { id: found.id, answer: {} } : undefined
  }

  const creating = useWrite(
    async (form: UnknownRecord): Promise<NewChannel> => {
      if (unfinished) await readFirst(remove(type, unfinished))
      unfinished = ''
      const { id } = await once.write(form)
      const made = id ? { id, answer: isRecord(answer) ? answer : {} } : await find(form)
      if (!made) throw new Error('mobile.emptyResponse')
      return made
    },
    { menu: 'channels', findLost: find },
  )
  const replace = (id: string) => (unfinished = id)
  return { creating, replace }
}
