import { shallowReactive } from 'vue'

/** What the pages were told, the newest last. It outlives them. */
export const hookLog = shallowReactive<string[]>([])
