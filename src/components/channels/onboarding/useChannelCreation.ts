import { channelApi } from '@/api/channels'
import { type Created, createOnce } from '@/core/createOnce'
import { firstGiven, isRecord, isSame, readId, recordOf, type UnknownRecord } from '@/core/records'
import { incompleteAnswer } from '@/core/requestError'
import { useWrite } from '@/core/useWrite'
import { loadChannel } from '@/domain/channels/load'
import type { Channel } from '@/domain/channels/record'
import { listChannelsOfKind } from '@/domain/channels/snapshot'
import { localizeNewWidget } from '@/domain/channels/widget'
import { profileOf } from './forms'
import { giveStaffing, readStaffing, type Staffing } from './succession'
import { setupKey } from './texts'
import { isRefused } from './verification'

/** The id stands under many names, and at several depths. */
function findId(answer: unknown): string {
  const data = isRecord(answer) && isRecord(answer.data) ? answer.data : answer
  const { channelId, channel_id, id, ID, channel } = recordOf(data)
  const found = firstGiven(channelId, channel_id, id, ID)
  if (found === undefined) return isRecord(channel) ? findId(channel) : ''
  return String(readId(found) || '')
}

/** "Done" is told once the provider has let the channel in. */
const quiet = { showMsg: false }

/**
 * Makes the channel of a wizard. Whoever comes back to the form and leaves the keys as they were goes on with the same one.
 * Keys can't be changed, so others make a new channel. The one before goes only when its provider plainly refuses it. It
 * stays while nobody knows, and when it was only found after a lost answer, since it could be a colleague's. `unfinished`
 * names one from before.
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
  /** That of a channel that was deleted, until the one in its place has it. */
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

  /** The form of a channel, as far as it is shown. */
  const describe = ({ id, name, description, account }: Channel) => ({
    id,
    name,
    description,
    ...(type === 'email' && account && { emailAddress: account }),
  })

  async function make(form: UnknownRecord): Promise<Created> {
    const { name: _, description: __, ...keys } = form
    const profile = profileOf(form)
    // The keys of an API channel are told only once.
    if (last?.keys && type !== 'api' && isSame(last.keys, keys)) {
      if (isSame(last.profile, profile)) return last
      if (last.answer) {
        await channelApi.updateChannelProfile({ id: Number(last.id), ...profile }, quiet)
        last.profile = profile
        return last
      }
    }
    // Fails when a colleague has replaced the one from before: another would connect the same account twice.
    if (last && !last.keys && !staffing) await loadChannel(last.id)
    if (last?.answer && (await isRefused(type, last.id))) {
      staffing = await readStaffing(last.id)
      await channelApi.deleteChannel({ channelId: last.id }, quiet)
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
      // Where it fails, the website is there all the same, and its editor shows what it says. One that was only found
      // could be a colleague's, and greet visitors already.
      if (type === 'web' && made.answer) await localizeNewWidget(made.id).catch(() => {})
      return made
    },
    { menu: 'channels', unconfirmedText: setupKey('unconfirmed') },
  )
}
