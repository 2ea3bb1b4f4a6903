import { reactive, ref, shallowRef, watch } from 'vue'
import { errorText } from './answers'
import { sessionStore } from './session'
import { type TaskOptions, useTask } from './useTask'

/**
 * What a page shows of one read: the last answer, whether the next is awaited, and why it failed. All three are
 * reactive and change together; a change of session forgets them.
 */
export function useLoad<Answer extends object, Arguments extends unknown[]>(
  read: (signal: AbortSignal, ...values: Arguments) => Promise<Answer>,
  options?: TaskOptions,
) {
  const task = useTask(read, options)
  const answer = shallowRef<Answer>()
  const loading = ref(false)
  const error = ref('')

  async function load(...values: Arguments): Promise<void> {
    loading.value = true
    error.value = ''
    try {
      const newest = await task.run(...values)
      if (!newest) return
      answer.value = newest
    } catch (failure) {
      error.value = errorText(failure)
    }
    loading.value = false
  }

  function forget() {
    task.cancel()
    answer.value = undefined
    loading.value = false
    error.value = ''
  }
  watch(() => sessionStore.authRevision, forget, { flush: 'sync' })

  return reactive({ answer, loading, error, load, forget })
}
