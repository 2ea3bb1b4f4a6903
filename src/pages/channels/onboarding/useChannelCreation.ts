import { channelApi } from '@/api/channels'
import { type Created, createOnce } from '@/core/createOnce'
import { firstGiven, isRecord, isSame, readId, recordOf, type UnknownRecord } from '@/core/records'
import { incompleteAnswer } from '@/core/requestError'
import { useWrite } from '@/core/useWrite'
import { loadChannel } from '@/domain/channels/load'
import type { Channel } from '@/domain/channels/record'
import { listChannelsOfKind } from '@/domain/channels/snapshot'
import { localizeNewWidget } from '../detail/website/widget'
import { profileOf } from './forms'
import { giveStaffing, readStaffing, type Staffing } from './succession'
import { setupKey } from './texts'
import { isAccepted } from './verification'

/** Finds the id of a channel, which the server returns under different names and at different depths. */
function findId(answer: unknown): string {
  const data = isRecord(answer) && isRecord(answer.data) ? answer.data : answer
  const { channelId, channel_id, id, ID, channel } = recordOf(data)
  const found = firstGiven(channelId, channel_id, id, ID)
  if (found === undefined) return isRecord(channel) ? findId(channel) : ''
  return String(readId(found) || '')
}

/** Turns off the toast after each successful request: the wizard itself shows the result. */
const quiet = { showMsg: false }

/**
 * Creates the channel of a setup wizard. The user can go back to the form and submit it again:
 *
 * - If only the name or the description has changed, the wizard continues with the same channel.
 * - If the user has entered another account or password, the wizard creates a new channel, because the account and the
 *   password of a channel can't be changed. It deletes the old channel only if the provider has clearly refused it.
 * - If the provider now accepts a mailbox that it refused before, the wizard continues with the same channel. A second
 *   one would answer each e-mail twice.
 *
 * `unfinished` is the id of an existing channel whose setup was interrupted.
 */
export function useChannelCreation(
  type: string,
  send: (form: UnknownRecord) => Promise<unknown>,
  unfinished?: string,
) {
  interface Made extends Created {
    profile?: ReturnType<typeof profileOf>
    keys?: UnknownRecord
  }
  let last: Made | undefined = unfinished ? { id: unfinished, answer: true } : undefined
  /** The staff, bot and hours of a deleted channel, until they are saved for the new one. */
  let staffing: Staffing | undefined

  const create = createOnce(
    async (form: UnknownRecord) => {
      const answer = await send(form)
      const id = findId(answer)
      if (!id) throw incompleteAnswer()
      return { ...(isRecord(answer) && answer), id }
    },
    async () => (await listChannelsOfKind(type)).map(describe),
  )

  /**
   * Renames the fields of a listed channel to those of the form. `createOnce` compares the result with the form to find
   * the new channel after a lost response.
   */
  const describe = ({ id, name, description, account }: Channel) => ({
    id,
    name,
    description,
    ...(type === 'email' && account && { emailAddress: account }),
  })

  async function make(form: UnknownRecord): Promise<Created> {
    const { name: _, description: __, ...keys } = form
    const profile = profileOf(form)
    const goOnWith = async (made: Made) => {
      if (!isSame(made.profile, profile))
        await channelApi.updateChannelProfile({ id: Number(made.id), ...profile }, quiet)
      return (last = { ...made, profile, keys })
    }
    // Always create a new API channel. The server sends the access keys of a channel only once. If that response was
    // lost, the wizard couldn't show them.
    const isUnchanged = last?.keys && type !== 'api' && isSame(last.keys, keys)
    if (last && isUnchanged && (last.answer || isSame(last.profile, profile))) return goOnWith(last)
    // `loadChannel` throws if the channel no longer exists. In this case, a colleague has replaced it, and a new channel
    // would connect the same account twice.
    if (last?.answer && !staffing) await loadChannel(last.id)
    // Without `answer`, the channel was only found after a lost response. It could be a colleague's, so don't change or
    // delete it.
    const accepted = last?.answer ? await isAccepted(type, last.id) : undefined
    if (last && accepted === false) {
      // Keep `staffing` if an earlier try couldn't save it: the channel to delete now doesn't have it.
      staffing ??= await readStaffing(last.id)
      await channelApi.deleteChannel({ channelId: last.id }, quiet)
    }
    if (last && accepted && type === 'email') {
      const old = (await listChannelsOfKind(type)).find(({ id }) => id === last?.id)
      if (isSame(old?.account, keys.emailAddress)) return goOnWith(last)
    }
    last = undefined
    last = { ...(await create(form)), profile, keys }
    return last
  }

  return useWrite(
    async (form: UnknownRecord) => {
      const made = await make(form)
      if (staffing) await giveStaffing(made.id, staffing)
      staffing = undefined
      // Translate the default texts of the website's chat window. Ignore a failure: the user can still change the
      // texts. Don't touch a channel that was only found after a lost response, because it could be a colleague's.
      if (type === 'web' && made.answer) await localizeNewWidget(made.id).catch(() => {})
      return made
    },
    { menu: 'channels', unconfirmedText: setupKey('unconfirmed') },
  )
}
