import { readonly, shallowRef } from 'vue'
import { isNotFound } from '@/core/requestError'

const revision = shallowRef(0)

/** Rises whenever a channel may have changed. Pages that show channels then read them again. Reactive. */
export const channelsRevision = readonly(revision)

/** Call this when a channel changes without a write by the app, for example when the user has scanned a code. */
export function invalidateChannelSnapshot(): void {
  revision.value++
}

/** Wraps a write to channels and raises `channelsRevision`, even if it fails: the server may have carried it out. */
export const changing = <Answer>(write: Promise<Answer>): Promise<Answer> =>
  write.finally(invalidateChannelSnapshot)

/** Wraps the read of one channel. If a colleague has deleted the channel, raises `channelsRevision`. */
export const noticeDeletion = <Answer>(read: Promise<Answer>): Promise<Answer> =>
  read.catch((failure: unknown) => {
    if (isNotFound(failure)) invalidateChannelSnapshot()
    throw failure
  })
