import { type Component, reactive, ref, shallowRef } from 'vue'
import { onPageCover, useInFront } from '@/platform/pages'

/** A sheet whose code is loaded when the user first opens it. The sheet is open while `mode` is set. */
export function useLateSheet<Mode extends string>(
  load: () => Promise<{ default: Component }>,
  fail: (key: string) => void,
) {
  const isInFront = useInFront()
  const mode = ref<Mode>()
  const component = shallowRef<Component>()

  async function open(wanted: Mode): Promise<void> {
    try {
      component.value ??= (await load()).default
    } catch {
      return fail('mobile.networkError')
    }
    if (isInFront()) mode.value = wanted
  }

  const close = () => (mode.value = undefined)
  onPageCover(close)

  return reactive({ mode, component, open, close })
}
