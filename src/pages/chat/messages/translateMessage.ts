import { inboxApi } from '@/api/inbox'
import { recordOf } from '@/core/records'

/**
 * The requests without an answer yet, by message and language. Each request costs money, so a message that leaves the
 * screen and returns meanwhile shares its first request.
 */
const running = new Map<string, Promise<string>>()

export function translateMessage(msgId: number, targetLanguage: string): Promise<string> {
  const key = `${msgId}:${targetLanguage}`
  const request = running.get(key) ?? ask(msgId, targetLanguage).finally(() => running.delete(key))
  running.set(key, request)
  return request
}

async function ask(msgId: number, targetLanguage: string): Promise<string> {
  const { translation } = recordOf(await inboxApi.getMsgTranslate({ msgId, targetLanguage }))
  const text = typeof translation === 'string' ? translation.trim() : ''
  if (!text) throw new Error('mobile.emptyResponse')
  return text
}
