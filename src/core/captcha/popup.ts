import { installation } from '../installation'
import type { Locale } from '../session'
import type { CaptchaConfig } from './config'
import { loadScript } from './loadScript'
import { isCaptchaProof } from './proof'
import { setStage } from './stage'
import './texts'
import { captchaGlobals, type CaptchaWidget } from './widget'

/** In milliseconds. After this time the captcha fails. */
const patience = 300_000

const failed = () => new Error('mobile.captchaFailed')
const cancelled = () => new Error('mobile.cancelled')

const captchaLanguage = (locale: Locale): string => ({ en: 'en', zh_tw: 'tw', zh_cn: 'cn' })[locale]

let loading: Promise<void> | undefined
/** Cancels the popup that was opened last, so that a new one can replace it. */
let endLast: (() => void) | undefined

/** Loads the vendor's widget, unless it is there already. */
async function loadCaptchaScript({ region, prefix }: CaptchaConfig): Promise<void> {
  captchaGlobals.AliyunCaptchaConfig = { region, prefix }
  if (captchaGlobals.initAliyunCaptcha) return
  loading ??= loadScript(installation.captcha.script).finally(() => (loading = undefined))
  await loading.catch(() => {
    throw failed()
  })
}

/**
 * Shows the captcha, and returns its proof after `verify` has accepted it.
 *
 * Some versions of the widget pass the proof to `captchaVerifyCallback` and wait for its result, others only call
 * `success`. The callbacks can come in any order, even after the popup was closed. Only the first result counts, and a
 * proof is verified only once.
 */
export function openCaptchaPopup(
  config: CaptchaConfig,
  locale: Locale,
  signal: AbortSignal | undefined,
  verify: (proof: string) => Promise<void>,
): Promise<string> {
  if (signal?.aborted) return Promise.reject(cancelled())
  return new Promise((resolve, reject) => {
    let finished = false
    let widget: CaptchaWidget | undefined
    let asked = false
    let verification: { proof: string; done: Promise<void> } | undefined

    const finish = (end: () => void) => {
      if (finished) return
      finished = true
      clearTimeout(timeout)
      signal?.removeEventListener('abort', cancel)
      if (widget) destroy(widget)
      stage.clear()
      end()
    }
    const fail = (error: unknown) => finish(() => reject(error instanceof Error ? error : failed()))
    const pass = (proof: string) => finish(() => resolve(proof))
    const cancel = () => fail(cancelled())
    /** Waits a moment, so that the widget's callback can return before the widget is removed. */
    const soon = (run: () => void) => setTimeout(() => finished || run())

    endLast?.()
    endLast = cancel
    const stage = setStage(cancel)
    const timeout = setTimeout(() => fail(failed()), patience)
    signal?.addEventListener('abort', cancel)

    async function verifyOnce(proof: unknown): Promise<string> {
      if (finished) throw cancelled()
      if (!isCaptchaProof(proof) || (verification && verification.proof !== proof)) throw failed()
      verification ??= { proof, done: verify(proof) }
      await verification.done
      if (finished) throw cancelled()
      return proof
    }

    const start = async () => {
      await loadCaptchaScript(config)
      if (finished) return
      if (typeof captchaGlobals.initAliyunCaptcha !== 'function') throw failed()
      await captchaGlobals.initAliyunCaptcha({
        SceneId: config.sceneId,
        mode: 'popup',
        element: stage.element,
        button: stage.button,
        language: captchaLanguage(locale),
        getInstance: (instance) => {
          if (finished) return destroy(instance)
          widget = instance
          soon(() => {
            try {
              stage.raise()
              instance.show()
            } catch {
              fail(failed())
            }
          })
        },
        captchaVerifyCallback: async (proof) => {
          asked = true
          try {
            const verified = await verifyOnce(proof)
            soon(() => pass(verified))
            return { captchaResult: true, bizResult: true }
          } catch (error) {
            soon(() => fail(error))
            return { captchaResult: false, bizResult: false }
          }
        },
        success: async (proof) => {
          if (asked) return
          try {
            const verified = await verifyOnce(proof)
            if (!asked) pass(verified)
          } catch (error) {
            fail(error)
          }
        },
        onBizResultCallback: () => {
          // If `verify` was called, its result closes the popup, with the exact reason for a failure.
          if (!verification) fail(failed())
        },
        onClose: (reason) => {
          const solved = reason === 'verifyComplete' || reason === true
          if (reason === 'userDismiss' || (!solved && !verification)) cancel()
        },
        onError: () => fail(failed()),
        fail: () => {},
      })
    }
    start().catch(() => fail(failed()))
  })
}

function destroy(widget: CaptchaWidget) {
  try {
    if (widget.destroyCaptcha) widget.destroyCaptcha()
    else widget.destroy?.()
  } catch {
    // Ignore a failure: the widget's container is removed anyway.
  }
}
