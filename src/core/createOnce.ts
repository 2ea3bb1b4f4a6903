import { commonText } from '@/i18n/firstTexts'
import { randomUuid } from '@/platform/randomUuid'
import { assertIdentityScope, getIdentityScope } from './identityScope'
import { firstText, isSame, recordOf } from './records'
import { isCutOff, isUnconfirmed } from './requestError'

export interface Created {
  /** Empty if the server didn't return the id. */
  id: string
  /** The server's answer. Undefined if the answer was lost and the new record was found in the list. */
  answer?: unknown
}

interface Try<Sent> {
  sent: Sent
  /** Some servers recognise a repeated request by this key. */
  key: string
  /** The ids of the records with the same values that existed before the request; undefined if they are unknown. */
  before: readonly string[] | undefined
}

/** Whether a record has all the values that were sent. Fields that the server doesn't return are ignored. */
function holds(record: object, sent: object): boolean {
  const shown = new Map(Object.entries(record))
  return Object.entries(sent).every(([name, value]) => !shown.has(name) || isSame(shown.get(name), value))
}

/**
 * Returns a function that creates a record on the server. If the answer is lost and the user tries again, the function
 * doesn't create a second record.
 *
 *   const create = createOnce((team: TeamBody) => teamApi.createTeam(team), loadTeams)
 *   const creating = useWrite(() => create({ name, enable: 1 }), { menu: 'team' })
 *
 * After a lost answer, the function looks in `list` for a record that has all the values that were sent and didn't
 * exist before. These records must have the same field names as the sent values. Leave `list` out if the server
 * recognises a repeated request by its key.
 *
 * The record found could still be a colleague's, so the function never changes or deletes it. If the user has entered
 * other values before trying again, an error first tells the user that the earlier record exists. The next try then
 * creates a new one.
 */
export function createOnce<Sent extends object>(
  send: (sent: Sent, key: string) => Promise<unknown>,
  list: (sent: Sent) => Promise<readonly { id: string | number }[]> = () => Promise.resolve([]),
): (sent: Sent) => Promise<Created> {
  const findLike = async (sent: Sent) =>
    (await list(sent)).filter((one) => holds(one, sent)).map(({ id }) => String(id))

  /** The list is only needed if the answer gets lost. So the record can be created even if the list can't be read. */
  async function findEarlier(sent: Sent) {
    try {
      return await findLike(sent)
    } catch (failure) {
      if (isCutOff(failure)) throw failure
      return undefined
    }
  }
  async function findLost({ sent, before }: Try<Sent>) {
    const alike = await (before ? findLike(sent) : findEarlier(sent))
    return alike?.find((id) => !before?.includes(id))
  }

  /** The previous try, if it is unknown whether the server has carried it out. */
  let doubtful: Try<Sent> | undefined

  return async (given) => {
    const scope = getIdentityScope()
    const sent = { ...given }
    const again = isSame(doubtful?.sent, sent) ? doubtful : undefined
    const lost = doubtful && (await findLost(doubtful))
    if (lost) {
      doubtful = undefined
      // Without `before`, the record may have existed before, so let the user check it.
      if (again?.before) return { id: lost }
      throw new Error('mobile.savedBefore')
    }
    const current = again ?? { sent, key: randomUuid(), before: await findEarlier(sent) }
    assertIdentityScope(scope)
    const earlier = doubtful
    doubtful = undefined
    try {
      const answer = await send(sent, current.key)
      const { id, ID } = recordOf(answer)
      return { id: firstText(id, ID), answer }
    } catch (failure) {
      if (!isUnconfirmed(failure)) {
        // The server may have refused this try because it has carried out the earlier one. So remember the earlier try.
        doubtful = earlier
        throw failure
      }
      const found = current.before && (await findLost(current).catch(() => undefined))
      if (found) return { id: found }
      doubtful = current
      failure.message = commonText('writeUnconfirmed')
      throw failure
    }
  }
}
