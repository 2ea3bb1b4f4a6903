import { ref } from 'vue'
import { onPageScroll } from '@/platform/pages'

/** Whether the page is scrolled down. */
export function useScrolled() {
  const scrolled = ref(false)
  onPageScroll((scrollTop) => (scrolled.value = scrollTop > 0))
  return scrolled
}
