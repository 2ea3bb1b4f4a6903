import { readonly, shallowRef } from 'vue'

const revision = shallowRef(0)

/** Rises whenever a channel may have changed: a list of the channels that was read before is out of date. Reactive. */
export const channelsRevision = readonly(revision)

/** The writes below do it themselves. It is for what happens elsewhere, such as the scan of a code. */
export function invalidateChannelSnapshot(): void {
  revision.value++
}

/** A write of channels. One that failed may have been carried out all the same. */
export const changing = <Answer>(write: Promise<Answer>): Promise<Answer> =>
  write.finally(invalidateChannelSnapshot)
