import { computed, nextTick, onScopeDispose, reactive, ref, shallowReactive, shallowRef, watch } from 'vue'
import { translate } from '@/i18n/translate'
import { readPageAnew } from '@/platform/pages'
import { DismissedError, showToast } from '@/platform/prompts'
import { errorText } from './answers'
import { getIdentityScope } from './identityScope'
import { RequestError } from './requestError'
import { sessionStore } from './session'
import { type Answer, mayEnter, type TaskOptions } from './useTask'

export interface WriteOptions<Arguments extends unknown[], Result extends Answer> extends TaskOptions {
  /**
   * Looks on the server whether a try whose answer was lost was carried out all the same, and gives its result, or
   * undefined. It is asked at once and again before the next try, which writes only when nothing was found. For
   * whatever must not exist twice.
   */
  findLost?: (...values: Arguments) => Promise<Result | undefined>
  /**
   * What to show while nobody knows whether a try was carried out, as a text or its key. Missing: that it may have been,
   * or the server's own words where it gave some and a second try does no harm.
   */
  unconfirmedText?: string
  /** It takes a code that is good for one try, so the next is refused also when this one was carried out. */
  takesCode?: boolean
  /** A failure that nobody on its page waits for any more is told in a toast, or dropped. */
  lateFailure?: 'tell' | 'drop'
  /** Whom it concerns, which such a toast says as well. */
  about?: () => string | undefined
  /**
   * The record that it changes; without an id it is still to be made. For pages that can be left while they save: until
   * that is done, every other write that names the same record is busy, too, since the late request would undo the newer
   * choice.
   */
  record?: () => readonly [kind: string, id: string | number]
}

/** Tells what failed on a page that was left. Whoever reads it is busy with something else. */
export function tellLate(text: string, about = ''): void {
  showToast([about, text].filter(Boolean).join(': '), 5000)
}

/** The records that are being written, also from pages that were left, such as "customer 801". */
const underWay = shallowReactive(new Set<string>())

export interface Write<Arguments extends unknown[], Result extends Answer> {
  readonly busy: boolean
  /** Why the last try failed, to be shown next to it. Its owner may empty it. */
  error: string
  /** The last try may have been carried out all the same. */
  readonly unconfirmed: boolean
  /**
   * Gives the result once it is certain; undefined when it failed, when its page or user has gone, and while another
   * run is under way. Never fails.
   */
  run: (...values: Arguments) => Promise<Result | undefined>
  /** Nobody waits for the run in progress any more: what comes of it is dropped, and another one may begin. */
  drop: () => void
}

/**
 * For everything that changes something on the server. It runs once at a time and is never aborted, which would not
 * undo what the server did, and nothing is ever sent again by itself.
 *
 *   const rename = useWrite(async (id: string, name: string) => {
 *     await userApi.updateUser({ ID: id, name })
 *     return true
 *   })
 *   if (await rename.run(id, name)) closeSheet()
 *
 *   <p v-if="rename.error" class="field-error" role="alert">{{ rename.error }}</p>
 *
 * What must happen also after the page has gone (dropping a draft, say) belongs inside the write. A write in several
 * steps remembers what is done (`DoneSteps`). A record is changed by `useEdit` and made by `createOnce`.
 */
export function useWrite<Arguments extends unknown[], Result extends Answer>(
  write: (...values: Arguments) => Promise<Result>,
  options: WriteOptions<Arguments, Result> = {},
): Write<Arguments, Result> {
  const { menu, within, findLost, unconfirmedText, takesCode = false, lateFailure = 'tell', about } = options
  const running = shallowRef<symbol>()
  const error = ref('')
  const unconfirmed = ref(false)
  /** How the last run ended. */
  let failed = false
  let gone = false
  onScopeDispose(() => {
    gone = true
    // Whoever closes a sheet to look what came of it, or what a colleague did, finds the page behind as it is now.
    if (failed) void nextTick(readPageAnew)
  })
  const forget = () => {
    error.value = ''
    unconfirmed.value = false
  }
  if (within !== 'page') watch(getIdentityScope, forget, { flush: 'sync' })

  /** The result of the try before, if that was carried out, else of a new one. */
  async function writeOnce(values: Arguments): Promise<Result> {
    const wasInDoubt = unconfirmed.value
    try {
      const found = wasInDoubt ? await findLost?.(...values) : undefined
      if (found) return found
      unconfirmed.value = false
      return await write(...values)
    } catch (failure) {
      const mayBeDone = isUnconfirmed(failure)
      // Without an answer, or refused for a spent code, it tells nothing of the try before.
      unconfirmed.value = mayBeDone || (wasInDoubt && (hasNoAnswer(failure) || takesCode))
      if (!unconfirmed.value) throw failure
      // Out of reach, the server is asked again before the next try.
      const late = mayBeDone ? await findLost?.(...values).catch(() => undefined) : undefined
      if (late) return late
      throw tellDoubt(failure, wasInDoubt)
    }
  }

  function tellDoubt(failure: unknown, ofTwo: boolean): unknown {
    if (!(failure instanceof RequestError)) return failure
    const text = unconfirmedText ?? 'mobile.writeUnconfirmed'
    if (ofTwo && takesCode && !hasNoAnswer(failure))
      return new Error(`${errorText(failure)} ${translate(text)}`, { cause: failure })
    return hasNoAnswer(failure) || unconfirmedText || findLost ? new Error(text, { cause: failure }) : failure
  }

  function nameRecord(): string | undefined {
    const [kind, id] = options.record?.() ?? []
    return id ? `${kind} ${id}` : undefined
  }

  async function run(...values: Arguments): Promise<Result | undefined> {
    if (busy.value) return undefined
    const record = nameRecord()
    if (record) underWay.add(record)
    const own = Symbol()
    running.value = own
    error.value = ''
    const scope = getIdentityScope()
    const isSame = () => within === 'page' || getIdentityScope() === scope
    const isLast = () => running.value === own && isSame()
    const wanted = () => !gone && isLast()
    try {
      // Whoever has left was told that it is under way.
      if (menu !== undefined && !((await mayEnter(menu)) && isLast())) return undefined
      const result = await writeOnce(values)
      if (!wanted()) return undefined
      unconfirmed.value = failed = false
      return result
    } catch (failure) {
      if (failure instanceof DismissedError) return undefined
      failed = true
      if (wanted()) error.value = errorText(failure)
      // Whoever has the phone by now isn't told what another did.
      else if (lateFailure === 'tell' && (isSame() || !sessionStore.token))
        tellLate(errorText(failure), about?.())
      return undefined
    } finally {
      if (running.value === own) running.value = undefined
      if (record) underWay.delete(record)
      // Whoever didn't wait for it sees on the page in front what came of it.
      if (gone && isSame()) readPageAnew()
    }
  }

  const busy = computed(() => running.value !== undefined || underWay.has(nameRecord() ?? ''))
  const drop = () => (running.value = undefined)
  return reactive({ busy, error, unconfirmed, run, drop })
}

/** Whether something may have been changed on the server, although it failed. What is only read changes nothing. */
export const isUnconfirmed = (failure: unknown): failure is RequestError =>
  failure instanceof RequestError && failure.isUnconfirmed && !failure.isRead

const hasNoAnswer = (failure: unknown) => failure instanceof RequestError && failure.code !== undefined

/** The server may have changed something, and said nothing at all. */
export const isLost = (failure: unknown): boolean => isUnconfirmed(failure) && hasNoAnswer(failure)

/** What became of one step of a write, to be told beside what else was done. */
export const stepText = (failure: unknown): string =>
  isLost(failure) ? translate('mobile.writeUnconfirmed') : errorText(failure)
