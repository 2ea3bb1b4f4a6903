import { readPart } from './fields'

/** The values that the user enters in WeChat's console to connect an official account. */
export interface OfficialCallbackConfig {
  app_id: string
  callback_url: string
  token: string
  encoding_aes_key: string
}

/** Reads a channel's `extra`, which is a record or its JSON text. Missing values become empty. */
export function parseOfficialCallbackConfig(extra: unknown): OfficialCallbackConfig {
  const fields = readPart(extra)
  const read = (name: keyof OfficialCallbackConfig) => {
    const value = fields[name]
    return typeof value === 'string' && value.trim() ? value : ''
  }
  return {
    app_id: read('app_id'),
    callback_url: read('callback_url'),
    token: read('token'),
    encoding_aes_key: read('encoding_aes_key'),
  }
}
