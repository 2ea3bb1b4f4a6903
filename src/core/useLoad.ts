import { onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import { errorText } from './answers'
import { getIdentityScope } from './identityScope'
import { type Answer, type TaskOptions, useTask } from './useTask'

export interface Load<Arguments extends unknown[], Result extends Answer> {
  /**
   * The newest answer. If `load` is called again with the same values, the answer stays until the next one arrives. If
   * `load` gets other values, the old answer is soon removed, unless `keepsOthers` is set.
   */
  readonly answer: Result | undefined
  readonly loading: boolean
  /** The text to show if the latest read failed, else empty. */
  readonly error: string
  /** Starts a new read, and aborts an older one that is still running. Never throws. */
  load: (...values: Arguments) => Promise<void>
  /** Repeats the latest read, with the same values. */
  retry: () => Promise<void>
}

interface LoadOptions extends TaskOptions {
  /**
   * Keep the old answer until the next one arrives, even if `load` gets other values, such as the next page of a list.
   */
  keepsOthers?: boolean
}

/**
 * How long the old answer stays after `load` was called with other values, in milliseconds. Most new answers arrive
 * sooner and replace the old one directly, so that the page doesn't flicker.
 */
export const patience = 300

/**
 * Reads data for a page, and holds the answer and the error. All fields are reactive. They are emptied when the user,
 * the tenant or the server changes.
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
  /** The values that `answer` belongs to, as JSON. */
  let answered = ''
  let dropTimer: ReturnType<typeof setTimeout> | undefined

  async function load(...values: Arguments): Promise<void> {
    const question = JSON.stringify(values)
    const isOther = question !== answered && !options?.keepsOthers
    last = values
    loading.value = true
    error.value = ''
    clearTimeout(dropTimer)
    if (isOther) dropTimer = setTimeout(drop, patience)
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
    // If a newer read is still running, it sets `loading` to false itself.
    if (task.busy) return
    clearTimeout(dropTimer)
    loading.value = false
  }

  function drop() {
    answer.value = undefined
    answered = ''
  }

  function forget() {
    task.cancel()
    clearTimeout(dropTimer)
    drop()
    loading.value = false
    error.value = ''
  }
  onScopeDispose(() => clearTimeout(dropTimer))
  if (options?.within !== 'page') watch(getIdentityScope, forget, { flush: 'sync' })

  const retry = async () => {
    if (last) await load(...last)
  }
  return reactive({ answer, loading, error, load, retry })
}
