import { inject, type InjectionKey, provide, shallowReactive } from 'vue'

/**
 * The translations that were paid for on this page, by message and language: a row that leaves the screen and comes back
 * finds its own again.
 */
type Translations = Map<string, string>

const translationsKey: InjectionKey<Translations> = Symbol('translations')

export const provideTranslations = (): void => provide(translationsKey, shallowReactive(new Map()))

export const useTranslations = (): Translations => inject(translationsKey, () => new Map(), true)

export const normalLanguage = (language: string | undefined): string =>
  (language ?? '').trim().toLowerCase().replaceAll('-', '_')
