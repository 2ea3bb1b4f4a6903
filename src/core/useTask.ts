import { onScopeDispose, shallowRef } from 'vue'
import { ensurePageAccess } from './access'
import { getIdentityScope } from './identityScope'
import { sessionStore } from './session'

/** What a task gives is never falsy, so that a test for it tells a late answer and nothing else. */
export type Answer = object | true

export interface TaskOptions {
  /**
   * The menu that the user needs for it, "" for any who is signed in. Without a session the login page opens, and
   * nothing is asked. Missing: no check.
   */
  menu?: string
  /** An answer counts only while the same user works for the same tenant, or with "page", as for signing in, always. */
  within?: 'page'
}

export interface Task<Arguments extends unknown[], Result extends Answer> {
  /** Reactive, so read it from the task and don't take it out. */
  readonly busy: boolean
  /** Gives undefined when the answer came too late, and fails like the task itself while someone waits for it. */
  run: (...values: Arguments) => Promise<Result | undefined>
  /** Aborts the run in progress, whose answer is no longer wanted. */
  cancel: () => void
}

/** Whether the task may begin. Fails when the user lacks the menu. */
export async function mayEnter(menu: string): Promise<boolean> {
  if (await ensurePageAccess(menu)) return true
  // Whoever has no session, or lost it meanwhile, is on the way to another page.
  if (!sessionStore.token || !sessionStore.permissionsLoaded) return false
  throw new Error('mobile.noPermission')
}

/**
 * The guard against late answers: one that comes after the page, the question or the user has changed. For reads: a new
 * run takes the place of the one before, which is aborted. Most pages want `useLoad`, which also holds what is shown.
 */
export function useTask<Arguments extends unknown[], Result extends Answer>(
  read: (signal: AbortSignal, ...values: Arguments) => Promise<Result>,
  { menu, within }: TaskOptions = {},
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
      const scope = getIdentityScope()
      const isSame = () => within === 'page' || getIdentityScope() === scope
      const wanted = () => running.value === controller && isSame()
      try {
        if (menu !== undefined && !((await mayEnter(menu)) && wanted())) return undefined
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
