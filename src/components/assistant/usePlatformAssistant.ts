import { computed, inject, type InjectionKey, onBeforeUnmount, provide, reactive, watch } from 'vue'
import { getIdentityScope } from '@/core/identityScope'
import { isRecord } from '@/core/records'
import { useTask } from '@/core/useTask'
import { translate } from '@/i18n/translate'
import { onPageHide } from '@/platform/pages'
import { assistantFailureKey } from './failures'
import { platformAssistantApi } from './platformAssistantApi'
import { useConversation } from './useConversation'
import { usePastConversations } from './usePastConversations'

/** Names that the server gives where nobody chose one. They are in its language, not in the user's. */
const defaultNames = ['平台智能助手', '平台智慧助手', 'Platform Assistant']

/**
 * The assistant's panel on one page. Its conversation lives as long as the page: closing the panel ends the reply
 * that arrives and keeps everything else.
 */
function createAssistant(pageTitle: () => string) {
  const panel = reactive({ open: false, enabled: false, historyEnabled: false, name: '' })
  const talk = useConversation(pageTitle)
  const past = usePastConversations(talk)
  const { conversation } = talk

  const bootstrap = useTask(
    async () => {
      const answer = await platformAssistantApi.bootstrap()
      return isRecord(answer) ? answer : {}
    },
    { within: 'identity' },
  )
  const bootstrapping = computed(() => bootstrap.busy)
  const occupied = computed(() => talk.streaming.value || past.messagesLoading.value)
  /** Something is under way that another conversation would break off. */
  const busy = computed(() => occupied.value || Boolean(conversation.pendingApproval))
  const canType = computed(() => panel.enabled && !bootstrapping.value && !occupied.value)
  /** An approval that waits holds back the next question, but not the typing. */
  const canAsk = computed(() => canType.value && !conversation.pendingApproval)
  const title = computed(() =>
    !panel.name || defaultNames.includes(panel.name) ? translate('mobile.assistantTitle') : panel.name,
  )

  async function open() {
    if (panel.open) return
    panel.open = true
    Object.assign(conversation, { error: undefined, showPrompts: true })
    try {
      const answer = await bootstrap.run()
      if (!answer) return
      panel.enabled = answer.enabled === true
      panel.historyEnabled = answer.historyEnabled === true
      panel.name = typeof answer.assistantName === 'string' ? answer.assistantName : ''
    } catch (error) {
      panel.enabled = false
      conversation.error = assistantFailureKey(error)
    }
  }

  function close() {
    void talk.stop()
    talk.closeStreams()
    bootstrap.cancel()
    past.closeHistory()
    panel.open = false
  }

  async function send(text: string) {
    const question = text.trim()
    if (question) conversation.showPrompts = false
    if (question && canAsk.value) await talk.ask(question)
  }

  function startNewChat() {
    if (busy.value) return
    past.closeHistory()
    talk.replace()
  }

  // At once, before an answer for the one who was signed in can arrive.
  watch(
    getIdentityScope,
    () => {
      talk.replace()
      close()
      Object.assign(panel, { enabled: false, historyEnabled: false, name: '' })
      Object.assign(past.history, { sessions: [], total: 0, page: 0 })
    },
    { flush: 'sync' },
  )
  onPageHide(close)
  onBeforeUnmount(close)

  return reactive({
    panel,
    title,
    bootstrapping,
    busy,
    canType,
    canAsk,
    open,
    close,
    send,
    startNewChat,
    ...talk,
    ...past,
  })
}

export type PlatformAssistant = ReturnType<typeof createAssistant>

const assistantKey: InjectionKey<PlatformAssistant> = Symbol('assistant')

export function providePlatformAssistant(pageTitle: () => string): PlatformAssistant {
  const assistant = createAssistant(pageTitle)
  provide(assistantKey, assistant)
  return assistant
}

/** The assistant around one of its own views. */
export function usePlatformAssistant(): PlatformAssistant {
  const assistant = inject(assistantKey)
  if (!assistant) throw new Error('There is no assistant around this component')
  return assistant
}
