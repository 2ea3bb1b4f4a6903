import { translate } from '@/i18n/translate'
import { randomUuid } from '@/platform/randomUuid'
import { assertIdentityScope, getIdentityScope } from './identityScope'
import { firstText, isSame, recordOf } from './records'
import { isUnconfirmed } from './useWrite'

export interface Created {
  /** Empty when the server didn't name it. */
  id: string
  /** Missing when it got lost, and the record was found all the same. */
  answer?: unknown
}

interface Try<Sent> {
  sent: Sent
  /** By it some servers recognise a repeated request. */
  key: string
  /** The records like it that were there already. */
  before: readonly string[]
}

/** Whether a record says all that was sent, as far as the server shows it. */
function holds(record: object, sent: object): boolean {
  const shown = new Map(Object.entries(record))
  return Object.entries(sent).every(([name, value]) => !shown.has(name) || isSame(shown.get(name), value))
}

/**
 * Gives the function that makes a record, and none twice because an answer was lost.
 *
 *   const create = createOnce((team: TeamBody) => teamApi.createTeam(team), loadTeams)
 *   const creating = useWrite(() => create({ name, enable: 1 }), { menu: 'team' })
 *
 * `list` gives the records among which the new one would stand, their fields named like those that are sent; it is missing
 * where the server knows the key. A lost record is the one that holds all that was sent and wasn't there before. Whatever
 * else is like it belongs to a colleague, and nobody can be quite sure of this one either. So nothing is ever changed or
 * deleted here: who sends something else the next time is told of the lost one before another is made.
 */
export function createOnce<Sent extends object>(
  send: (sent: Sent, key: string) => Promise<unknown>,
  list: (sent: Sent) => Promise<readonly { id: string | number }[]> = () => Promise.resolve([]),
): (sent: Sent) => Promise<Created> {
  const findLike = async (sent: Sent) =>
    (await list(sent)).filter((one) => holds(one, sent)).map(({ id }) => String(id))
  const findLost = async ({ sent, before }: Try<Sent>) =>
    (await findLike(sent)).find((id) => !before.includes(id))

  /** The last try, while nobody knows what came of it. */
  let doubtful: Try<Sent> | undefined

  return async (given) => {
    const scope = getIdentityScope()
    const sent = { ...given }
    const again = isSame(doubtful?.sent, sent) ? doubtful : undefined
    const lost = doubtful && (await findLost(doubtful))
    if (lost) {
      doubtful = undefined
      if (again) return { id: lost }
      throw new Error('mobile.savedBefore')
    }
    const current = again ?? { sent, key: randomUuid(), before: await findLike(sent) }
    assertIdentityScope(scope)
    const earlier = doubtful
    doubtful = undefined
    try {
      const answer = await send(sent, current.key)
      const { id, ID } = recordOf(answer)
      return { id: firstText(id, ID), answer }
    } catch (failure) {
      if (!isUnconfirmed(failure)) {
        // The earlier try may have arrived by now, and be the reason.
        doubtful = earlier
        throw failure
      }
      const found = await findLost(current).catch(() => undefined)
      if (found) return { id: found }
      doubtful = current
      failure.message = translate('mobile.writeUnconfirmed')
      throw failure
    }
  }
}
