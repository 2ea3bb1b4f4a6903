import { computed, reactive } from 'vue'
import { useLoad } from '@/core/useLoad'
import { completeChannel, loadChannelOfType } from '@/domain/channels/load'
import type { Channel } from '@/domain/channels/record'

/**
 * One channel. First its own record is loaded, and then the data that takes longer. `type` is empty if it isn't known
 * yet.
 */
export function useChannel(id: string, type = '') {
  const detail = useLoad((signal) => loadChannelOfType({ id, type }, signal), { menu: 'channels' })
  const whole = useLoad((_, record: Channel) => completeChannel(record).catch(() => record), {
    keepsOthers: true,
  })
  const record = computed(() => whole.answer ?? detail.answer)

  async function load() {
    await detail.load()
    if (detail.answer && !detail.error) await whole.load(detail.answer)
  }

  return reactive({
    record,
    loading: computed(() => detail.loading && !record.value),
    error: computed(() => detail.error),
    load,
  })
}
