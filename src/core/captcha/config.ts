import { isNativeShell } from '@/platform/shell'
import { installation } from '../installation'
import './texts'

/** Identifies a captcha to its vendor. */
export interface CaptchaConfig {
  /** The account that the captcha belongs to. */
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

/** Registration and lost passwords have no scene in the native shell, so they are not offered there. */
export const accountCaptchaConfig = configFor('')

const identifier = /^[\w-]+$/

export const isCaptchaConfigComplete = (config: CaptchaConfig): boolean =>
  identifier.test(config.prefix) && identifier.test(config.sceneId) && typeof document !== 'undefined'

export const isSmsLoginAvailable = (): boolean => isCaptchaConfigComplete(smsLoginCaptchaConfig)
