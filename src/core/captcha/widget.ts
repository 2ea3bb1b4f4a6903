/** The interface of the vendor's captcha widget. The app and the page for mini programs use it. */

export interface CaptchaWidget {
  show: () => void
  destroyCaptcha?: () => void
  destroy?: () => void
}

interface CaptchaWidgetOptions {
  SceneId: string
  mode: 'popup'
  /** CSS selectors of the element that holds the widget, and of the button that opens it. */
  element: string
  button: string
  language: string
  getInstance: (instance: CaptchaWidget) => void
  /** If it is given, the widget passes the proof to it and waits for the result. Otherwise `success` gets the proof. */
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

/** The vendor's script reads its settings from the window object, and adds its function there. */
export const captchaGlobals = globalThis as CaptchaGlobals
