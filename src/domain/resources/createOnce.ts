import { firstText, isRecord } from '@/core/records'
import { readFirst } from '@/core/useWrite'

interface Created {
  /** Empty when the server didn't name it. */
  id: string
}

interface Try<Form> {
  form: Form
  /** The records like it that were there already. */
  before: ReadonlySet<string>
  /** Of the lost record, once it was found. */
  id?: string | undefined
  /** Somebody tried to correct it, so nobody knows what it holds. */
  mayDiffer?: boolean
}

/**
 * Both halves of a `useWrite` that makes a record at most once. When the answer gets lost, the record is one that looks
 * like it and wasn't there before. `correct` brings it in line with a form that was changed before the next try.
 */
export function createOnce<Form>(
  create: (form: Form) => Promise<unknown>,
  findLike: (form: Form) => Promise<readonly { id: string | number }[]>,
  correct?: (id: string, form: Form) => unknown,
) {
  let tried: Try<Form> | undefined
  const idsLike = async (form: Form) => (await findLike(form)).map(({ id }) => String(id))

  async function write(form: Form): Promise<Created> {
    const before = await readFirst(idsLike(form))
    tried = { form, before: new Set(before) }
    const answer = await create(form)
    return { id: isRecord(answer) ? firstText(answer.id, answer.ID) : '' }
  }

  async function findLost(form?: Form): Promise<Created | undefined> {
    if (!tried) return undefined
    const { form: sent, before } = tried
    tried.id ??= (await idsLike(sent)).find((one) => !before.has(one))
    if (tried.id === undefined) return undefined
    tried.mayDiffer ||= form !== undefined && JSON.stringify(form) !== JSON.stringify(sent)
    if (tried.mayDiffer) await correct?.(tried.id, form ?? sent)
    return { id: tried.id }
  }

  return { write, findLost }
}
