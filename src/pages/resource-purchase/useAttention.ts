import { onScopeDispose, readonly, type Ref, ref } from 'vue'
import { onPageHide, onPageShow, useInFront } from '@/platform/pages'

/** Whether the user is looking at this page. False while another page, app or window is in front. */
export function useAttention(): Readonly<Ref<boolean>> {
  const isInFront = useInFront()
  const attentive = ref(false)
  const look = () => (attentive.value = isInFront() && !document.hidden && document.hasFocus())
  look()
  onPageShow(look)
  onPageHide(look)
  const events = ['focus', 'blur']
  for (const event of events) window.addEventListener(event, look)
  onScopeDispose(() => {
    for (const event of events) window.removeEventListener(event, look)
    attentive.value = false
  })
  return readonly(attentive)
}
