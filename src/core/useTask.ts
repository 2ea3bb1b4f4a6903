/**
 * The guard against late answers: one that comes after the page, the question or the user has changed.
 *
 *   const search = useTask((signal, words: string) => findCustomers(words, signal))
 *   const page = await search.run(query.value)
 *   if (page) rows.value = page.list
 *
 *   const rename = useWrite(async (id: string, name: string) => {
 *     await userApi.updateUser({ ID: id, name })
 *     return true
 *   })
 *   if (await rename.run(id, name)) closeSheet()
 *
 * `run` gives undefined when the answer came too late, and fails like the task itself while someone waits for it.
 * `busy` is reactive, so read it from the task and don't take it out.
 */
import { onScopeDispose, ref, shallowRef } from 'vue'
import { showToast } from '@/platform/prompts'
import { errorText } from './answers'
import { getIdentityScope } from './identityScope'
import { sessionStore } from './session'

/** What a task gives is never falsy, so that a test for it tells a late answer and nothing else. */
type Answer = object | true

export interface TaskOptions {
  /**
   * What has to stay the same until the answer comes. "session" is the usual; "identity" also watches tenant and
   * server, for tenant data; "page" lets the session change, for signing in.
   */
  within?: 'page' | 'session' | 'identity'
}

export interface Write<Arguments extends unknown[], Result extends Answer> {
  readonly busy: boolean
  run: (...values: Arguments) => Promise<Result | undefined>
}

export interface Task<Arguments extends unknown[], Result extends Answer> extends Write<Arguments, Result> {
  /** Aborts the run in progress, whose answer is no longer wanted. */
  cancel: () => void
}

const scopes = {
  page: () => '',
  // Before and after a refused request nobody is signed in, although the revision rose.
  session: () => (sessionStore.token ? String(sessionStore.authRevision) : ''),
  identity: getIdentityScope,
}

/** For reads: a new run takes the place of the one before, which is aborted. */
export function useTask<Arguments extends unknown[], Result extends Answer>(
  read: (signal: AbortSignal, ...values: Arguments) => Promise<Result>,
  { within = 'session' }: TaskOptions = {},
): Task<Arguments, Result> {
  const running = shallowRef<AbortController>()
  let gone = false
  const cancel = () => {
    running.value?.abort()
    running.value = undefined
  }
  onScopeDispose(() => {
    gone = true
    cancel()
  })

  return {
    get busy() {
      return running.value !== undefined
    },
    cancel,
    run: async (...values) => {
      if (gone) return undefined
      cancel()
      const controller = new AbortController()
      running.value = controller
      const scope = scopes[within]()
      const wanted = () => running.value === controller && scopes[within]() === scope
      try {
        const answer = await read(controller.signal, ...values)
        return wanted() ? answer : undefined
      } catch (error) {
        if (wanted()) throw error
        return undefined
      } finally {
        if (running.value === controller) running.value = undefined
      }
    },
  }
}

/**
 * For writes: a second start while one runs does nothing and gives undefined. A write is never aborted, since that
 * would not undo what the server did, and a failure that finds its page gone is told in a toast.
 */
export function useWrite<Arguments extends unknown[], Result extends Answer>(
  write: (...values: Arguments) => Promise<Result>,
  { within = 'session' }: TaskOptions = {},
): Write<Arguments, Result> {
  const busy = ref(false)
  let gone = false
  onScopeDispose(() => {
    gone = true
  })

  return {
    get busy() {
      return busy.value
    },
    run: async (...values) => {
      if (busy.value) return undefined
      busy.value = true
      const scope = scopes[within]()
      const wanted = () => !gone && scopes[within]() === scope
      try {
        const answer = await write(...values)
        return wanted() ? answer : undefined
      } catch (error) {
        if (wanted()) throw error
        if (!isCancellation(error)) showToast(errorText(error))
        return undefined
      } finally {
        busy.value = false
      }
    },
  }
}

/** Leaving a page also closes the pickers and sheets that its writes were waiting for. */
const isCancellation = (error: unknown) =>
  error instanceof Error && ['AbortError', 'DismissedError'].includes(error.name)
