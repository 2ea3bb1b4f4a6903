import { computed, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import { errorText } from '@/core/answers'
import { useTask } from '@/core/useTask'
import { onPageHide, onPageShow } from '@/platform/pages'

/** Milliseconds until the next read, if the server still answers with an old version. */
const delays = [1000, 3000, 10_000]

/**
 * A record about the customer, such as the contact details, kept up to date. The server can announce a new version
 * while its answers still contain the old one. So an answer with an old version is ignored, and the record is read
 * again.
 */
export function useNewest<Value extends object>(
  customerId: () => number,
  read: (customerId: number) => Promise<Value>,
  versionOf: (value: Value) => number,
) {
  const value = shallowRef<Value>()
  const error = ref('')
  const task = useTask((_signal, id: number) => read(id))
  /** The newest version that was announced. */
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

  /** Call this when the server announces a version. */
  function hear(version: number): void {
    if (version <= Math.max(announced, held())) return
    announced = version
    tries = 0
    if (!task.busy) void load()
  }

  const stop = () => clearTimeout(timer)
  onPageHide(() => {
    stop()
    // If the phone sleeps, the answer may never come. The record is read again when the page is shown.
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
  // While another page covers this page, no news arrives here. The other page may have changed the record, too.
  onPageShow(() => void (task.busy || resume()))
  return reactive({ value, error, loading: computed(() => task.busy), hear, load: resume })
}
