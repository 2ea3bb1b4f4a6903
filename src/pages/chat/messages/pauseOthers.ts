/** Only one voice message or film sounds at a time, and none while somebody records. */
export function pauseOthers(playing?: EventTarget | null): void {
  for (const one of document.querySelectorAll<HTMLMediaElement>('audio, video'))
    if (one !== playing) one.pause()
}
