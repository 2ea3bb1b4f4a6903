import { computed, reactive, watch } from 'vue'
import type { UnknownRecord } from '@/core/records'
import { useLoad } from '@/core/useLoad'
import { completeChannel, loadChannel } from '@/domain/channels/load'

/** One channel: first what its own record says, then what takes longer to find out. */
export function useChannel(id: string) {
  const detail = useLoad((signal) => loadChannel(id, signal), { menu: 'channels' })
  const whole = useLoad((_, record: UnknownRecord) => completeChannel(record).catch(() => record), {
    keepsOthers: true,
  })
  watch(
    () => detail.answer,
    (record) => record && whole.load(record),
  )
  return reactive({
    record: computed(() => whole.answer ?? detail.answer),
    loading: computed(() => detail.loading && !detail.answer),
    error: computed(() => detail.error),
    load: detail.load,
  })
}
