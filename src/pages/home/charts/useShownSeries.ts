import { computed, type ComputedRef, ref } from 'vue'
import { showToast } from '@/platform/prompts'
import { reportPageText } from '../report/texts'
import type { ChartSeries } from './series'

/** Which series of a chart are shown. The user can hide all but one. */
export function useShownSeries(series: ComputedRef<readonly ChartSeries[]>, onChange: () => void) {
  const hidden = ref<readonly string[]>([])
  const shown = computed(() => series.value.filter(({ id }) => !hidden.value.includes(id)))

  function toggle(id: string) {
    const isHidden = hidden.value.includes(id)
    if (!isHidden && shown.value.length === 1) return showToast(reportPageText('reportKeepSeries'))
    hidden.value = isHidden ? hidden.value.filter((one) => one !== id) : [...hidden.value, id]
    onChange()
  }

  return { shown, toggle }
}
