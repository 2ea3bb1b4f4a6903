import { inboxApi } from '@/api/inbox'
import { recordOf } from '@/core/records'

export async function translateMessage(msgId: number, targetLanguage: string): Promise<string> {
  const { translation } = recordOf(await inboxApi.getMsgTranslate({ msgId, targetLanguage }))
  const text = typeof translation === 'string' ? translation.trim() : ''
  if (!text) throw new Error('mobile.emptyResponse')
  return text
}
