import { computed, onScopeDispose, reactive, ref } from 'vue'
import { pauseOthers } from '@/components/pauseOthers'
import { errorText } from '@/core/answers'
import { onPageHide } from '@/platform/pages'
import { startBrowserVoiceCapture, type VoiceCapture } from './voiceCapture'

/** How far up the finger moves to cancel, in pixels. */
const cancelDistance = 70
/**
 * In milliseconds. If the microphone takes longer to start, the browser has asked for permission, and the user has
 * lifted the finger to answer. Then nothing is recorded.
 */
const questionTime = 800
/** Whether the microphone has started before, in any chat. */
let hasStarted = false

/**
 * Records a voice message while the user holds the button. With a keyboard or a screen reader, the first press starts
 * the recording, and the second press ends it.
 */
export function useVoiceHold(onRecorded: (file: File) => void) {
  const holding = ref(false)
  const cancelling = ref(false)
  const error = ref('')
  let startHeight = 0
  /**
   * Identifies the current recording. Undefined after the user has let go of the button: if the microphone is ready
   * only then, `start` turns it off at once.
   */
  let current: symbol | undefined
  let capture: VoiceCapture | undefined

  function hold(event: PointerEvent) {
    if (holding.value || !event.isPrimary || event.button) return
    ;(event.currentTarget as Element).setPointerCapture(event.pointerId)
    startHeight = event.clientY
    void start()
  }

  async function start() {
    const own = (current = Symbol())
    pauseOthers()
    holding.value = true
    cancelling.value = false
    error.value = ''
    try {
      const wasAllowed = await isAllowed()
      const asked = performance.now()
      const started = await startBrowserVoiceCapture()
      const isLate = !wasAllowed && performance.now() - asked > questionTime
      hasStarted = true
      if (own !== current || isLate) {
        void started.stop(true)
        if (own === current) end()
      } else capture = started
    } catch (failure) {
      if (own !== current) return
      end()
      error.value = errorText(failure)
    }
  }

  function end() {
    current = undefined
    holding.value = false
  }

  async function finish(cancel = false) {
    if (!holding.value) return
    const running = capture
    const isCancelled = cancel || cancelling.value
    capture = undefined
    end()
    try {
      const file = await running?.stop(isCancelled)
      // A recording that reached its maximum length has ended already. If the user cancels now, don't send it.
      if (file && !isCancelled) onRecorded(file)
    } catch (failure) {
      error.value = errorText(failure)
    }
  }
  const drop = () => void finish(true)
  onPageHide(drop)
  onScopeDispose(drop)

  return reactive({
    holding,
    cancelling: computed(() => holding.value && cancelling.value),
    error,
    drop,
    /** For `v-on` on the button. */
    listeners: {
      pointerdown: hold,
      pointermove: ({ clientY }: PointerEvent) => {
        cancelling.value = startHeight - clientY > cancelDistance
      },
      pointerup: () => void finish(),
      pointercancel: drop,
      // `detail` is 0 for clicks by keyboard or screen reader.
      click: ({ detail }: MouseEvent) => {
        if (detail === 0) void (holding.value ? finish() : start())
      },
      keydown: ({ key }: KeyboardEvent) => {
        if (key === 'Escape') drop()
      },
      contextmenu: (event: Event) => event.preventDefault(),
    },
  })
}

async function isAllowed(): Promise<boolean> {
  try {
    const { state } = await navigator.permissions.query({ name: 'microphone' })
    return state === 'granted'
  } catch {
    // Some browsers can't tell whether the permission was given. It was if the microphone has started before.
    return hasStarted
  }
}
