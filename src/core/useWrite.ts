import { computed, nextTick, onScopeDispose, reactive, ref, shallowReactive, shallowRef, watch } from 'vue'
import { commonText } from '@/i18n/firstTexts'
import { translate, withColon } from '@/i18n/translate'
import { readPageAnew } from '@/platform/pages'
import { DismissedError, showToast } from '@/platform/prompts'
import { errorText } from './answers'
import { getIdentityScope } from './identityScope'
import { hasNoAnswer, isLost, isUnconfirmed, RequestError } from './requestError'
import { sessionStore } from './session'
import { type Answer, mayEnter, type TaskOptions } from './useTask'

export interface WriteOptions<Arguments extends unknown[], Result extends Answer> extends TaskOptions {
  /**
   * After a lost answer, finds out on the server whether the write was carried out. Returns its result, or undefined if
   * it wasn't. Called right after the failure and again before the next try, which writes only if nothing was found.
   * Needed for everything that must not happen twice.
   */
  findLost?: (...values: Arguments) => Promise<Result | undefined>
  /**
   * The text, or its key, to show while it is unknown whether the write was carried out. By default, this is the
   * server's message if there is one and `findLost` isn't given, else a general text.
   */
  unconfirmedText?: string
  /**
   * True if the write needs a code that works only once. If the server refuses a second try, the reason can be that the
   * first try succeeded and used up the code.
   */
  takesCode?: boolean
  /** Whether a failure after the user has left the page is shown in a toast ("tell", the default) or ignored. */
  lateFailure?: 'tell' | 'drop'
  /** Returns the name of the record. If the write fails after the user has left the page, the toast shows this name. */
  about?: () => string | undefined
  /**
   * The record that the write changes; a new record has an empty id. Needed if the user can leave the page during the
   * write: until the write has ended, no other write to the same record can start. Otherwise the older request could
   * arrive last and undo the newer change.
   */
  record?: () => readonly [kind: string, id: string | number]
}

/**
 * Shows a failure in a toast after the user has left its page. The toast stays longer than usual, because the user is
 * busy with something else. `scope` is the identity scope in which the user began the action: if another user has
 * signed in since, the failure isn't shown.
 */
export function tellLate(text: string, scope: number, about = ''): void {
  if (sessionStore.token && getIdentityScope() !== scope) return
  showToast(about ? withColon(about, text) : text, 5000)
}

/**
 * Each function returns the name of a record that is being saved, such as "customer 801", also if the user has left the
 * page. For a new record it returns undefined until the server has created it.
 */
const underWay = shallowReactive(new Set<() => string | undefined>())

export interface Write<Arguments extends unknown[], Result extends Answer> {
  readonly busy: boolean
  /** The text to show if the latest try failed, else empty. Components can clear it. */
  error: string
  /** Whether the latest try failed although the server may have carried it out. */
  readonly unconfirmed: boolean
  /**
   * Returns the result of a successful write. Returns undefined if the write failed, if the page was closed or another
   * user has signed in meanwhile, or if another run is in progress. Never throws.
   */
  run: (...values: Arguments) => Promise<Result | undefined>
  /** Stops waiting for the run in progress: its result is dropped, and another run can start. */
  drop: () => void
}

/**
 * For every request that changes something on the server. Only one run at a time is possible. A run is never aborted,
 * because that wouldn't undo what the server has done, and never repeated automatically.
 *
 *   const rename = useWrite(async (id: string, name: string) => {
 *     await userApi.updateUser({ ID: id, name })
 *     return true
 *   })
 *   if (await rename.run(id, name)) closeSheet()
 *
 *   <p v-if="rename.error" class="field-error" role="alert">{{ rename.error }}</p>
 *
 * Anything that must happen even if the page was closed meanwhile, such as deleting a draft, belongs inside the write.
 * Use `DoneSteps` for a write in several steps, `useEdit` to change a record and `createOnce` to create one.
 */
export function useWrite<Arguments extends unknown[], Result extends Answer>(
  write: (...values: Arguments) => Promise<Result>,
  options: WriteOptions<Arguments, Result> = {},
): Write<Arguments, Result> {
  const { menu, within, findLost, unconfirmedText, takesCode = false, lateFailure = 'tell', about } = options
  const running = shallowRef<symbol>()
  const error = ref('')
  const unconfirmed = ref(false)
  /** Whether the latest run failed. */
  let failed = false
  let gone = false
  onScopeDispose(() => {
    gone = true
    // If the user closes a sheet after a failed write, reload the page behind it, to show what the server has saved.
    if (failed) void nextTick(readPageAnew)
  })
  const forget = () => {
    error.value = ''
    unconfirmed.value = false
  }
  if (within !== 'page') watch(getIdentityScope, forget, { flush: 'sync' })

  /** Returns the result of the previous try if the server has carried it out after all. Otherwise writes. */
  async function writeOnce(values: Arguments): Promise<Result> {
    const wasInDoubt = unconfirmed.value
    try {
      const found = wasInDoubt ? await findLost?.(...values) : undefined
      if (found) return found
      unconfirmed.value = false
      return await write(...values)
    } catch (failure) {
      const mayBeDone = isUnconfirmed(failure)
      // If this try got no answer, or was refused because its code is used up, the previous try is still in doubt.
      unconfirmed.value = mayBeDone || (wasInDoubt && (hasNoAnswer(failure) || takesCode))
      if (!unconfirmed.value) throw failure
      // If `findLost` fails, too, it is called again before the next try.
      const late = mayBeDone ? await findLost?.(...values).catch(() => undefined) : undefined
      if (late) return late
      throw describeDoubt(failure, wasInDoubt)
    }
  }

  function describeDoubt(failure: unknown, wasInDoubt: boolean): unknown {
    if (!(failure instanceof RequestError)) return failure
    const text = unconfirmedText ?? 'mobile.writeUnconfirmed'
    if (wasInDoubt && takesCode && !hasNoAnswer(failure))
      return new Error(`${errorText(failure)} ${translate(text)}`, { cause: failure })
    return hasNoAnswer(failure) || unconfirmedText || findLost ? new Error(text, { cause: failure }) : failure
  }

  function nameRecord(): string | undefined {
    const [kind, id] = options.record?.() ?? []
    return id ? `${kind} ${id}` : undefined
  }

  async function run(...values: Arguments): Promise<Result | undefined> {
    if (busy.value) return undefined
    const started = nameRecord()
    const record = () => started ?? nameRecord()
    underWay.add(record)
    const own = Symbol()
    running.value = own
    error.value = ''
    const scope = getIdentityScope()
    const isSame = () => within === 'page' || getIdentityScope() === scope
    const isLast = () => running.value === own && isSame()
    const wanted = () => !gone && isLast()
    try {
      // This checks `isLast`, not `wanted`: if the page was closed meanwhile, the write still goes on, as the user
      // expects.
      if (menu !== undefined && !((await mayEnter(menu)) && isLast())) return undefined
      const result = await writeOnce(values)
      if (!wanted()) return undefined
      unconfirmed.value = failed = false
      return result
    } catch (failure) {
      if (failure instanceof DismissedError) return undefined
      failed = true
      if (wanted()) error.value = errorText(failure)
      else if (lateFailure === 'tell') tellLate(errorText(failure), scope, about?.())
      return undefined
    } finally {
      if (running.value === own) running.value = undefined
      underWay.delete(record)
      // If the user has left the page, reload the page that is in front now: it may show the record.
      if (gone && getIdentityScope() === scope) readPageAnew()
    }
  }

  const isUnderWay = (wanted = nameRecord()) =>
    wanted !== undefined && [...underWay].some((record) => record() === wanted)
  const busy = computed(() => running.value !== undefined || isUnderWay())
  const drop = () => (running.value = undefined)
  return reactive({ busy, error, unconfirmed, run, drop })
}

/** The text for one failed step of a write, to be shown beside the results of the other steps. */
export const stepText = (failure: unknown): string =>
  isLost(failure) ? commonText('writeUnconfirmed') : errorText(failure)
