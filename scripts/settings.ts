import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

const origin = String.raw`(https://[a-z\d.-]+|http://(localhost|127\.0\.0\.1))(:\d{1,5})?`
const optional = (form: string) => `(${form})?`

/** Regular expressions for the settings that would break the app, or a part of it, if they were wrong. */
const forms: Readonly<Record<string, string>> = {
  VITE_API_BASE: `/|${origin}/?`,
  VITE_WS_BASE: optional(String.raw`wss://\S+|ws://(localhost|127\.0\.0\.1)\b\S*`),
  VITE_KNOWLEDGE_BASE: optional(String.raw`${origin}(/\S*)?`),
  VITE_BRAND_CODE: 'Qorvik|Marvane',
  VITE_CONSOLE_BASE: optional(`${origin}/?`),
  VITE_WIDGET_BASE: optional(`${origin}/?`),
  VITE_SHARE_BASE: optional(String.raw`${origin}(/[^\s?#]*)?`),
  VITE_CHECKOUT_BASE: optional(`${origin}/?`),
  VITE_PICTURE_BASE: String.raw`https://\S+/ruror_ide/?`,
  VITE_CAPTCHA_SCRIPT: optional(String.raw`(https:/)?/\S+`),
}

/** Checks the settings when the app is built. Otherwise, a wrong setting would be noticed only by the app's users. */
export function settings(): Plugin {
  return {
    name: 'settings',
    apply: 'build',
    configResolved({ env, logger }) {
      const known = readFileSync(new URL('../.env', import.meta.url), 'utf8')
      for (const [name, value] of Object.entries(env as Record<string, unknown>)) {
        if (!name.startsWith('VITE_')) continue
        const text = String(value).trim()
        const form = forms[name]
        if (form && !new RegExp(`^(${form})$`).test(text))
          throw new Error(`${name} can't be "${text}"; .env tells what it may be`)
        if (!known.includes(`\n${name}=`))
          logger.warn(`${name} is no setting of the app; .env lists them all`)
        else if (/\.example\b|^203\.0\.113\./.test(text))
          logger.warn(`${name} still names an example: ${text}`)
      }
      if (env.VITE_CAPTCHA_PREFIX && !env.VITE_CAPTCHA_SCRIPT)
        throw new Error('VITE_CAPTCHA_PREFIX needs VITE_CAPTCHA_SCRIPT')
    },
  }
}
