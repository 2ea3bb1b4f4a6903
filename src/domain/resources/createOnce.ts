import { firstText, isRecord } from '@/core/records'
import { readFirst } from '@/core/useWrite'

interface Created {
  /** Empty when the server didn't name it. */
  id: string
}

/**
 * Both halves of a `useWrite` that makes a record at most once. When the answer gets lost, the record is one that looks
 * like it and wasn't there before.
 */
export function createOnce<Form>(
  create: (form: Form) => Promise<unknown>,
  findLike: (form: Form) => Promise<readonly { id: string | number }[]>,
) {
  let tried: { form: Form; before: ReadonlySet<string> } | undefined
  const idsLike = async (form: Form) => (await findLike(form)).map(({ id }) => String(id))

  async function write(form: Form): Promise<Created> {
    const before = await readFirst(idsLike(form))
    tried = { form, before: new Set(before) }
    const answer = await create(form)
    return { id: isRecord(answer) ? firstText(answer.id, answer.ID) : '' }
  }

  async function findLost(): Promise<Created | undefined> {
    if (!tried) return undefined
    const { form, before } = tried
    const id = (await idsLike(form)).find((one) => !before.has(one))
    return id === undefined ? undefined : { id }
  }

  return { write, findLost }
}
