import { inject, type InjectionKey, provide, shallowReactive } from 'vue'
import { inboxApi } from '@/api/inbox'
import { recordOf } from '@/core/records'

/**
 * The translations on this page, by message and language. They are kept because each translation costs money: a message
 * that the user scrolls out of the screen and back must not be translated again.
 */
type Translations = Map<string, string>

const translationsKey: InjectionKey<Translations> = Symbol('translations')

export const provideTranslations = (): void => provide(translationsKey, shallowReactive(new Map()))

export const useTranslations = (): Translations => inject(translationsKey, () => new Map(), true)

export async function translateMessage(msgId: number, targetLanguage: string): Promise<string> {
  const { translation } = recordOf(await inboxApi.getMsgTranslate({ msgId, targetLanguage }))
  const text = typeof translation === 'string' ? translation.trim() : ''
  if (!text) throw new Error('mobile.emptyResponse')
  return text
}

export const normalLanguage = (language: string | undefined): string =>
  (language ?? '').trim().toLowerCase().replaceAll('-', '_')
