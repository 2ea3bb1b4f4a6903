import { onTopPageChange } from '@/platform/pages'

/**
 * Pauses all voice messages and videos except `playing`. Called when another one starts, when the user records a
 * message, and when another page appears, because the user couldn't stop the sound from there. Each component that
 * shows audio or video must import this module: the import adds the listeners below.
 */
export function pauseOthers(playing?: EventTarget | null): void {
  for (const one of document.querySelectorAll<HTMLMediaElement>('audio, video'))
    if (one !== playing) one.pause()
}
globalThis.document?.addEventListener('play', ({ target }) => pauseOthers(target), true)
onTopPageChange(() => pauseOthers())

/** The address of a video. The added start time makes iPhones show a picture before the video is played. */
export const withPicture = (film: string): string => `${film}#t=0.001`
