import { onScopeDispose, readonly, type Ref, ref } from 'vue'
import { onPageHide, onPageShow, useVisible } from '@/platform/pages'

/** Whether the user is looking at this page. False while another page, app or window is in front. */
export function useAttention(): Readonly<Ref<boolean>> {
  const isVisible = useVisible()
  const attentive = ref(false)
  const look = () => (attentive.value = isVisible() && document.hasFocus())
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
