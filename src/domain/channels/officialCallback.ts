import { readPart } from './fields'

/** What WeChat's console has to be told about an official account. */
export interface OfficialCallbackConfig {
  app_id: string
  callback_url: string
  token: string
  encoding_aes_key: string
}

/** From a channel's `extra`, a record or its JSON. Whatever is missing is empty. */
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
