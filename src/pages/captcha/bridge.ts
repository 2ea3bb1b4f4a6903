/**
 * The captcha for mini programs. It is a separate page (captcha-bridge.html), which the mini program shows in a web
 * view. It sends the captcha's proof to the mini program and stores nothing.
 */
import { loadScript } from '@/core/captcha/loadScript'
import { type CaptchaProofMessage, isCaptchaProof } from '@/core/captcha/proof'
import { captchaGlobals } from '@/core/captcha/widget'
import { isValidBridgeQuery, readBridgeQuery } from './bridgeQuery'
import './bridge.css'

/** The global variables that the mini program's script sets. */
interface HostGlobals {
  wx?: {
    miniProgram?: {
      /** The mini program receives the message only when this page goes back. */
      postMessage: (message: { data: CaptchaProofMessage }) => void
      navigateBack: () => void
    }
  }
}

const texts = {
  cn: { lang: 'zh-CN', status: '请完成安全验证', cancel: '取消', failure: '验证未完成，请返回重试' },
  tw: { lang: 'zh-TW', status: '請完成安全驗證', cancel: '取消', failure: '驗證未完成，請返回重試' },
  en: {
    lang: 'en',
    status: 'Complete the security check',
    cancel: 'Cancel',
    failure: 'Verification did not complete. Go back and try again.',
  },
}

const element = (id: string) => document.getElementById(id) as HTMLElement
const miniProgram = () => (globalThis as HostGlobals).wx?.miniProgram

const query = readBridgeQuery(location.search)
const text = Object.hasOwn(texts, query.language) ? texts[query.language as keyof typeof texts] : texts.en
let sent = false

const fail = () => {
  element('status').textContent = text.failure
}

function leave() {
  const host = miniProgram()
  if (host) host.navigateBack()
  else fail()
}

function sendProof(proof: unknown) {
  if (sent || !isCaptchaProof(proof)) return
  sent = true
  const data = { type: 'vizozedar-captcha-proof', nonce: query.nonce, captchaVerifyParam: proof } as const
  miniProgram()?.postMessage({ data })
  leave()
}

async function start() {
  const { region, prefix, sceneId, language } = query
  captchaGlobals.AliyunCaptchaConfig = { region, prefix }
  await Promise.all([
    loadScript(import.meta.env.VITE_CAPTCHA_SCRIPT as string),
    loadScript(import.meta.env.VITE_MINI_PROGRAM_SCRIPT as string),
  ])
  if (!miniProgram() || !captchaGlobals.initAliyunCaptcha) return fail()
  await captchaGlobals.initAliyunCaptcha({
    SceneId: sceneId,
    mode: 'popup',
    element: '#captcha-element',
    button: '#captcha-trigger',
    language,
    getInstance: (instance) =>
      setTimeout(() => {
        try {
          instance.show()
        } catch {
          fail()
        }
      }),
    success: sendProof,
    onClose: (reason) => {
      if (!sent && reason === 'userDismiss') leave()
    },
    onError: fail,
    fail: () => {},
  })
}

document.documentElement.lang = text.lang
element('status').textContent = text.status
element('cancel').textContent = text.cancel
element('cancel').addEventListener('click', leave)

if (isValidBridgeQuery(query)) start().catch(fail)
else fail()
