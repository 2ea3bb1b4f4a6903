import { nextTick, onMounted, onScopeDispose, type Ref, ref, watch } from 'vue'
import type { AssistantMessage } from './records'

export const rowId = ({ anchor, messageId }: AssistantMessage) => `assistant-message-${anchor ?? messageId}`

/**
 * Moves the view to a new last row, and otherwise leaves it to the reader: it doesn't follow a reply that grows, and
 * stays where it is when earlier messages come in above. `end` stands after the last row.
 */
export function useConversationScroll(
  scroller: Readonly<Ref<HTMLElement | null>>,
  end: Readonly<Ref<HTMLElement | null>>,
  messages: () => readonly AssistantMessage[],
) {
  /** The reply that gets an empty screen to grow into, so that it begins at the top and is read without scrolling. */
  const growingId = ref('')
  const idOf = (message: AssistantMessage | undefined) => (message ? rowId(message) : '')
  const showRow = (id: string) => document.getElementById(id)?.scrollIntoView({ block: 'start' })

  onMounted(() => showRow(idOf(messages().at(-1))))
  watch([() => idOf(messages()[0]), () => idOf(messages().at(-1))], async ([, last], [, lastBefore]) => {
    const view = scroller.value
    if (!view) return
    if (last !== lastBefore) {
      growingId.value = messages().at(-1)?.status === 'streaming' ? last : ''
      await nextTick()
      showRow(last)
    } else {
      const fromEnd = view.scrollHeight - view.scrollTop
      await nextTick()
      view.scrollTop = view.scrollHeight - fromEnd
    }
  })

  /** The keyboard takes its room from below. Who saw the end of the conversation still sees it then. */
  let height = 0
  const observer = new ResizeObserver(() => {
    if (!scroller.value || !end.value) return
    const { clientHeight, scrollTop } = scroller.value
    const endsAt = end.value.offsetTop - scrollTop
    if (endsAt <= height && endsAt > clientHeight) scroller.value.scrollTop += endsAt - clientHeight
    height = clientHeight
  })
  onMounted(() => scroller.value && observer.observe(scroller.value))
  onScopeDispose(() => observer.disconnect())

  return { growingId }
}
