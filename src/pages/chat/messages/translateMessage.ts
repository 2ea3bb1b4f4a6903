import { shallowReactive } from 'vue'
import { inboxApi } from '@/api/inbox'
import { getIdentityScope } from '@/core/identityScope'
import { recordOf } from '@/core/records'
import type { ChatMessage } from './message'

/**
 * All translations since the app was started. A promise is a request that has no answer yet. They are kept because each
 * translation costs money: the user may leave a chat and return to it, or change its language and change it back.
 */
const translations = shallowReactive(new Map<string, string | Promise<string>>())

/** Contains the text, because it's removed when the message is recalled. Its translation must not be shown then, either. */
const keyOf = ({ id, text }: ChatMessage, language: string) =>
  [getIdentityScope(), id, language, text].join(':')

/** The translation of a message if the server has stored it or the app has requested it before, else empty. */
export function knownTranslation(message: ChatMessage, language: string): string {
  if (message.translateContent && message.translateLanguage === language) return message.translateContent
  const known = translations.get(keyOf(message, language))
  return typeof known === 'string' ? known : ''
}

export async function translateMessage(message: ChatMessage, language: string): Promise<string> {
  const key = keyOf(message, language)
  const known = knownTranslation(message, language) || translations.get(key)
  if (known) return known
  // Remember the translation that came with the message, too: the server stores only one, and may replace it now.
  const { translateContent, translateLanguage = '' } = message
  if (translateContent) translations.set(keyOf(message, translateLanguage), translateContent)
  const request = ask(message.id, language)
  translations.set(key, request)
  try {
    const text = await request
    translations.set(key, text)
    return text
  } catch (failure) {
    translations.delete(key)
    throw failure
  }
}

async function ask(msgId: number, targetLanguage: string): Promise<string> {
  const { translation } = recordOf(await inboxApi.getMsgTranslate({ msgId, targetLanguage }))
  const text = typeof translation === 'string' ? translation.trim() : ''
  if (!text) throw new Error('mobile.emptyResponse')
  return text
}
