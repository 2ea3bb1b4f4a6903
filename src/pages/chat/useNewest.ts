import { computed, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import { errorText } from '@/core/answers'
import { useTask } from '@/core/useTask'
import { onPageHide, onPageShow } from '@/platform/pages'

/** Milliseconds until the next look at a record that is older than the news about it. */
const delays = [1000, 3000, 10_000]

/**
 * A record of the customer that is kept as new as the news about it. The server tells of a new version before all of it
 * can be read, so an older answer is no answer, and the record is read again.
 */
export function useNewest<Value extends object>(
  customerId: () => number,
  read: (customerId: number) => Promise<Value>,
  versionOf: (value: Value) => number,
) {
  const value = shallowRef<Value>()
  const error = ref('')
  const task = useTask((_signal, id: number) => read(id))
  /** The newest version that anybody told of. */
  let announced = 0
  let tries = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  const held = () => (value.value ? versionOf(value.value) : 0)

  async function load(): Promise<void> {
    clearTimeout(timer)
    const id = customerId()
    if (!id) return
    const wanted = announced
    try {
      const newest = await task.run(id)
      if (!newest) return
      if (versionOf(newest) < Math.max(wanted, held())) throw new Error('mobile.requestFailed')
      value.value = newest
      error.value = ''
    } catch (failure) {
      error.value = errorText(failure)
    }
    if (announced > wanted) return load()
    const delay = held() < announced ? delays[tries++] : undefined
    if (delay) timer = setTimeout(() => void load(), delay)
  }

  /** The server has this version. */
  function hear(version: number): void {
    if (version <= Math.max(announced, held())) return
    announced = version
    tries = 0
    if (!task.busy) void load()
  }

  const stop = () => clearTimeout(timer)
  onPageHide(() => {
    stop()
    // It is read anew on return, and an answer that the phone has slept through may never come.
    task.cancel()
  })
  onScopeDispose(stop)
  watch(
    customerId,
    () => {
      task.cancel()
      stop()
      ;[announced, tries] = [0, 0]
      value.value = undefined
      error.value = ''
      void load()
    },
    { immediate: true },
  )

  const resume = () => {
    tries = 0
    return load()
  }
  // Nobody listened while the page was covered, perhaps by the very page that changes the record.
  onPageShow(() => void (task.busy || resume()))
  return reactive({ value, error, loading: computed(() => task.busy), hear, load: resume })
}
