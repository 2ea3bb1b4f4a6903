import { computed, inject, type InjectionKey, onBeforeUnmount, provide, reactive, toRefs, watch } from 'vue'
import { getIdentityScope } from '@/core/identityScope'
import { firstText, recordOf } from '@/core/records'
import { useTask } from '@/core/useTask'
import { onPageCover } from '@/platform/pages'
import { assistantFailureKey } from './failures'
import { launcherText } from './launcher.texts'
import { platformAssistantApi } from './platformAssistantApi'
import { useConversation } from './useConversation'
import { usePastConversations } from './usePastConversations'

/**
 * The names that the server sends for an assistant without a name of its own. They aren't always in the user's
 * language, so the app shows its own text instead.
 */
const defaultNames = ['平台智能助手', '平台智慧助手', 'Platform Assistant']

/**
 * The assistant of one page. The conversation exists as long as the page. Closing the panel ends the arriving reply and
 * keeps everything else.
 */
function createAssistant(pageTitle: () => string) {
  const panel = reactive({ panelOpen: false, enabled: false, historyEnabled: false, assistantName: '' })
  const talk = useConversation(pageTitle)
  const past = usePastConversations(talk)
  const { conversation, streaming } = talk
  const { history, messagesLoading } = past

  const bootstrap = useTask(async () => {
    const answer = await platformAssistantApi.bootstrap()
    return recordOf(answer)
  })
  const bootstrapping = computed(() => bootstrap.busy)
  const occupied = computed(() => streaming.value || messagesLoading.value)
  /** Whether switching to another conversation would interrupt something. */
  const busy = computed(() => occupied.value || Boolean(conversation.pendingApproval))
  const canType = computed(() => panel.enabled && !bootstrapping.value && !occupied.value)
  /** While the assistant waits for the user's approval, the user can type the next question but not send it. */
  const canAsk = computed(() => canType.value && !conversation.pendingApproval)
  const panelTitle = computed(() => {
    const { assistantName } = panel
    const isChosen = assistantName && !defaultNames.includes(assistantName)
    return isChosen ? assistantName : launcherText('assistantTitle')
  })

  /** Called each time the panel opens: the assistant may have been switched on or off meanwhile. */
  async function connect() {
    conversation.panelError = undefined
    try {
      const answer = await bootstrap.run()
      if (!answer) return
      panel.enabled = answer.enabled === true
      panel.historyEnabled = answer.historyEnabled === true
      panel.assistantName = firstText(answer.assistantName)
    } catch (error) {
      panel.enabled = false
      conversation.panelError = assistantFailureKey(error)
    }
  }

  async function openAssistantPanel() {
    if (panel.panelOpen) return
    panel.panelOpen = true
    conversation.showPrompts = true
    await connect()
  }

  function closeAssistantPanel() {
    void talk.stopAssistantReply()
    talk.closeStreams()
    bootstrap.cancel()
    past.closeAssistantHistory()
    panel.panelOpen = false
  }

  async function sendAssistantQuery(text: string) {
    const question = text.trim()
    if (question) conversation.showPrompts = false
    if (question && canAsk.value) await talk.ask(question)
  }

  function startNewAssistantChat() {
    if (busy.value) return
    past.closeAssistantHistory()
    talk.replaceConversation()
  }

  // When another user signs in, clear everything at once (`sync`), before a response for the previous user can arrive.
  watch(
    getIdentityScope,
    () => {
      talk.replaceConversation()
      closeAssistantPanel()
      Object.assign(panel, { enabled: false, historyEnabled: false, assistantName: '' })
      Object.assign(history, { sessions: [], sessionsTotal: 0, historyPage: 0 })
    },
    { flush: 'sync' },
  )
  onPageCover(closeAssistantPanel)
  onBeforeUnmount(closeAssistantPanel)

  return reactive({
    ...toRefs(panel),
    ...talk,
    ...past,
    panelTitle,
    bootstrapping,
    busy,
    canType,
    canAsk,
    connect,
    openAssistantPanel,
    closeAssistantPanel,
    sendAssistantQuery,
    startNewAssistantChat,
  })
}

export type PlatformAssistant = ReturnType<typeof createAssistant>

const assistantKey: InjectionKey<PlatformAssistant> = Symbol('assistant')

export function providePlatformAssistant(pageTitle: () => string): PlatformAssistant {
  const assistant = createAssistant(pageTitle)
  provide(assistantKey, assistant)
  return assistant
}

/** Returns the assistant of the surrounding panel. */
export function usePlatformAssistant(): PlatformAssistant {
  const assistant = inject(assistantKey)
  if (!assistant) throw new Error('There is no assistant around this component')
  return assistant
}
