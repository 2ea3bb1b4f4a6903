import { shallowReactive } from 'vue'

/** The page hooks that were called, the newest last. All pages share this log, and it stays when they close. */
export const hookLog = shallowReactive<string[]>([])
