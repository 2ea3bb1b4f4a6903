import { nextTick, onMounted, onScopeDispose, type Ref, ref, watch } from 'vue'
import type { AssistantMessage } from './records'
import { isStreaming } from './replyEvents'

export const rowId = ({ anchor, messageId }: AssistantMessage) => `assistant-message-${anchor ?? messageId}`

/**
 * Scrolls to each new message, and to the end when the keyboard opens. The view doesn't follow a growing reply, and
 * keeps its place when earlier messages are added above. `end` is the element after the last message.
 */
export function useConversationScroll(
  scroller: Readonly<Ref<HTMLElement | null>>,
  end: Readonly<Ref<HTMLElement | null>>,
  messages: () => readonly AssistantMessage[],
) {
  /**
   * The element id of the arriving reply. There is empty space below this reply, so that it can be scrolled to the top
   * of the view while it is still short.
   */
  const growingId = ref('')
  const idOf = (message: AssistantMessage | undefined) => (message ? rowId(message) : '')

  async function showLastRow() {
    const last = messages().at(-1)
    growingId.value = isStreaming(last) ? idOf(last) : ''
    await nextTick()
    const view = scroller.value
    const row = document.getElementById(idOf(last))
    if (!view || !row) return
    // Show the question above the reply as well. Of a long question, show only the end.
    const question = row.previousElementSibling?.clientHeight ?? 0
    view.scrollTop = row.offsetTop - Math.min(question, view.clientHeight / 3)
  }

  async function keepPlace() {
    const view = scroller.value
    if (!view) return
    const fromEnd = view.scrollHeight - view.scrollTop
    await nextTick()
    view.scrollTop = view.scrollHeight - fromEnd
  }

  onMounted(showLastRow)
  watch([() => idOf(messages()[0]), () => idOf(messages().at(-1))], ([, last], [, lastBefore]) =>
    last === lastBefore ? keepPlace() : showLastRow(),
  )

  /** The height of the view before it changed, in pixels. */
  let height = 0
  // When the keyboard opens, the view becomes shorter. If the user saw the end of the conversation, scroll so that the
  // end stays visible.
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
