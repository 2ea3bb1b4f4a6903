import { onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import { errorText } from './answers'
import { getIdentityScope } from './identityScope'
import { type Answer, type TaskOptions, useTask } from './useTask'

export interface Load<Arguments extends unknown[], Result extends Answer> {
  /**
   * The last answer. It stays while it is read anew, and when that fails. The answer for other values than those asked
   * for now goes after a moment.
   */
  readonly answer: Result | undefined
  readonly loading: boolean
  /** Why the last read failed, to be shown. */
  readonly error: string
  /** Reads anew; an older read that still runs is given up. Never fails. */
  load: (...values: Arguments) => Promise<void>
  /** Repeats the last read, for the same values. */
  retry: () => Promise<void>
}

interface LoadOptions extends TaskOptions {
  /** Also the answer for other values stays until the next one has come: for the pages of one list. */
  keepsOthers?: boolean
}

/** Milliseconds. Most answers come sooner, and nothing flashes on the way from one to the next. */
export const patience = 300

/**
 * What a page shows of one read. All fields are reactive; another user, tenant or server empties them.
 *
 *   const bills = useLoad((signal, month: string) => readBills(month, signal), { menu: 'bills' })
 *   onPageShow(() => bills.load('2026-12'))
 *
 *   <BusyState :loading="bills.loading && !bills.answer" :error="bills.error" @retry="bills.retry" />
 *   <BillList v-if="bills.answer" :bills="bills.answer" />
 */
export function useLoad<Arguments extends unknown[], Result extends Answer>(
  read: (signal: AbortSignal, ...values: Arguments) => Promise<Result>,
  options?: LoadOptions,
): Load<Arguments, Result> {
  const task = useTask(read, options)
  const answer = shallowRef<Result>()
  const loading = ref(false)
  const error = ref('')
  let last: Arguments | undefined
  /** What the answer was given for. */
  let answered = ''
  let losingPatience: ReturnType<typeof setTimeout> | undefined

  async function load(...values: Arguments): Promise<void> {
    const question = JSON.stringify(values)
    const isOther = question !== answered && !options?.keepsOthers
    last = values
    loading.value = true
    error.value = ''
    clearTimeout(losingPatience)
    if (isOther) losingPatience = setTimeout(drop, patience)
    try {
      const newest = await task.run(...values)
      if (newest) {
        answer.value = newest
        answered = question
      }
    } catch (failure) {
      if (isOther) drop()
      error.value = errorText(failure)
    }
    // A newer read is still under way.
    if (task.busy) return
    clearTimeout(losingPatience)
    loading.value = false
  }

  function drop() {
    answer.value = undefined
    answered = ''
  }

  function forget() {
    task.cancel()
    clearTimeout(losingPatience)
    drop()
    loading.value = false
    error.value = ''
  }
  onScopeDispose(() => clearTimeout(losingPatience))
  if (options?.within !== 'page') watch(getIdentityScope, forget, { flush: 'sync' })

  const retry = async () => {
    if (last) await load(...last)
  }
  return reactive({ answer, loading, error, load, retry })
}
