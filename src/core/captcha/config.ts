import { isNativeShell } from '@/platform/shell'
import { installation } from '../installation'

/** Identifies a captcha to its vendor. */
export interface CaptchaConfig {
  /** The app's account at the vendor. */
  prefix: string
  region: 'cn'
  sceneId: string
}

const { prefix, browserScene, nativeScene } = installation.captcha

const configFor = (shellScene: string): CaptchaConfig => ({
  prefix,
  region: 'cn',
  sceneId: isNativeShell() ? shellScene : browserScene,
})

export const smsLoginCaptchaConfig = configFor(nativeScene)

/**
 * For registering and for resetting a password. The native phone app has no captcha for these, so it offers neither.
 */
export const accountCaptchaConfig = configFor('')

const identifier = /^[\w-]+$/

export const isCaptchaConfigComplete = (config: CaptchaConfig): boolean =>
  identifier.test(config.prefix) && identifier.test(config.sceneId) && typeof document !== 'undefined'

export const isSmsLoginAvailable = (): boolean => isCaptchaConfigComplete(smsLoginCaptchaConfig)
