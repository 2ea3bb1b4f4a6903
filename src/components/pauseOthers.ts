import { onTopPageChange } from '@/platform/pages'

/**
 * Only one voice message or film sounds at a time, none while somebody records, and none under another page, where nobody
 * could stop it. Whatever shows some imports this module.
 */
export function pauseOthers(playing?: EventTarget | null): void {
  for (const one of document.querySelectorAll<HTMLMediaElement>('audio, video'))
    if (one !== playing) one.pause()
}
globalThis.document?.addEventListener('play', ({ target }) => pauseOthers(target), true)
onTopPageChange(() => pauseOthers())

/** A film's address. iPhones draw a picture of one that isn't played yet only if it begins after its start. */
export const withPicture = (film: string): string => `${film}#t=0.001`
