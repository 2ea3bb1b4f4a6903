import { channelApi } from '@/api/channels'
import { type Created, createOnce } from '@/core/createOnce'
import { firstGiven, firstText, isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { incompleteAnswer } from '@/core/requestError'
import { useWrite } from '@/core/useWrite'
import { channelAccountLabel } from '@/domain/channels/account'
import type { Channel } from '@/domain/channels/record'
import { listChannelsOfKind } from '@/domain/channels/snapshot'
import { classifyChannelStatus } from '@/domain/channels/status'

/** The id stands under many names, and at several depths. */
function readId(answer: unknown): string {
  const data = isRecord(answer) && isRecord(answer.data) ? answer.data : answer
  const { channelId, channel_id, id, ID, channel } = recordOf(data)
  const found = firstGiven(channelId, channel_id, id, ID)
  if (found === undefined) return isRecord(channel) ? readId(channel) : ''
  return /^[1-9]\d*$/.test(String(found)) ? String(found) : ''
}

/**
 * Makes the channel of a wizard. Whoever comes back to the form because it couldn't be connected, and changes nothing, goes
 * on with the same one. Its secrets can't be changed, so with others a new channel takes its place. One that works by now
 * stays, as does one that was only found after a lost answer: it could be a colleague's. `unfinished` names one from before.
 */
export function useChannelCreation(
  type: string,
  send: (form: UnknownRecord) => Promise<unknown>,
  unfinished?: string,
) {
  let last: (Created & { content?: string }) | undefined = unfinished
    ? { id: unfinished, answer: true }
    : undefined

  const create = createOnce(
    async (form: UnknownRecord) => {
      const answer = await send(form)
      const id = readId(answer)
      if (!id) throw incompleteAnswer()
      return { ...(isRecord(answer) && answer), id }
    },
    async () => (await listChannelsOfKind(type)).map(describe),
  )

  /** The form of a channel, as far as it is shown. */
  function describe(row: Channel) {
    const emailAddress = type === 'email' && channelAccountLabel(row)
    const { id, name, description } = row
    return { id, name, description: firstText(description), ...(emailAddress && { emailAddress }) }
  }

  async function clearAway(id: string) {
    const row = (await listChannelsOfKind(type)).find((one) => one.id === id)
    if (row && classifyChannelStatus(row).key !== 'active')
      await channelApi.deleteChannel({ channelId: id }, { showMsg: false })
  }

  return useWrite(
    async (form: UnknownRecord): Promise<Created> => {
      const content = JSON.stringify(form)
      // The keys of an API channel are told only once.
      if (last?.content === content && type !== 'api') return last
      if (last?.answer) await clearAway(last.id)
      last = undefined
      last = { ...(await create(form)), content }
      return last
    },
    { menu: 'channels' },
  )
}
