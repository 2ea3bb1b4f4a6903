import { ref } from 'vue'
import { onPageScroll } from '@/platform/pages'

/** Whether the page has left its top. */
export function useScrolled() {
  const scrolled = ref(false)
  onPageScroll((scrollTop) => (scrolled.value = scrollTop > 0))
  return scrolled
}
