import { onScopeDispose, readonly, type Ref, ref } from 'vue'
import { onPageHide, onPageShow, useInFront } from '@/platform/pages'

/** Whether somebody looks at the page: no other page, app or window has come in front of it. */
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
