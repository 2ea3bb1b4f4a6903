/** The vendor's captcha widget: what the app and the bridge page tell it, and what it calls back. */

export interface CaptchaWidget {
  show: () => void
  destroyCaptcha?: () => void
  destroy?: () => void
}

interface CaptchaWidgetOptions {
  SceneId: string
  mode: 'popup'
  /** Selectors of the element that hosts the widget, and of the button that it puts its trigger on. */
  element: string
  button: string
  language: string
  getInstance: (instance: CaptchaWidget) => void
  /** With it the widget waits for the app's word before it closes; without it, `success` brings the proof. */
  captchaVerifyCallback?: (proof: unknown) => Promise<{ captchaResult: boolean; bizResult: boolean }>
  onBizResultCallback?: (passed: unknown) => void
  success: (proof: unknown) => void
  fail: () => void
  onError: () => void
  onClose: (reason: unknown) => void
}

interface CaptchaGlobals {
  AliyunCaptchaConfig?: { region: string; prefix: string }
  initAliyunCaptcha?: (options: CaptchaWidgetOptions) => unknown
}

/** The vendor's script reads its account from the window and leaves its function there. */
export const captchaGlobals = globalThis as CaptchaGlobals
