import { onScopeDispose, shallowRef } from 'vue'
import { ensurePageAccess } from './access'
import { getIdentityScope } from './identityScope'
import { sessionStore } from './session'

/** The result of a task is never falsy. So undefined always means that there is no result. */
export type Answer = object | true

export interface TaskOptions {
  /**
   * The menu that the user must have access to; "" for every signed-in user. Without a session, the login page opens
   * and no request is sent. By default, nothing is checked.
   */
  menu?: string
  /** By default, an answer is dropped if the user, tenant or server has changed meanwhile. "page" turns that off. */
  within?: 'page'
}

export interface Task<Arguments extends unknown[], Result extends Answer> {
  /** Reactive, but only if it is read as `task.busy`: don't destructure the task. */
  readonly busy: boolean
  /**
   * Returns undefined if the answer came too late, or if there is no session. Throws if the task fails, but ignores
   * failures that come too late.
   */
  run: (...values: Arguments) => Promise<Result | undefined>
  /** Aborts the run in progress. */
  cancel: () => void
}

/** Whether the task may start. Throws if the user has no access to the menu. */
export async function mayEnter(menu: string): Promise<boolean> {
  if (await ensurePageAccess(menu)) return true
  // There is no session, or it has just ended, so another page is already opening.
  if (!sessionStore.token || !sessionStore.permissionsLoaded) return false
  throw new Error('mobile.noPermission')
}

/**
 * Runs `read`, and drops the answer if it comes too late: after the page was closed, a newer run was started or the
 * user has changed. A new run aborts the previous one. Most pages need `useLoad`, which also holds the answer.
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
