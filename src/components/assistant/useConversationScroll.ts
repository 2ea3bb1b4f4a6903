import { nextTick, onMounted, onScopeDispose, type Ref, ref, watch } from 'vue'
import type { AssistantMessage } from './records'
import { isStreaming } from './replyEvents'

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

  async function showLastRow() {
    const last = messages().at(-1)
    growingId.value = isStreaming(last) ? idOf(last) : ''
    await nextTick()
    const view = scroller.value
    const row = document.getElementById(idOf(last))
    if (!view || !row) return
    // With the question above it, but for the beginning of a long one.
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
