/** Named events between two pages. An event without a listener is kept until a listener is added. */
export interface EventChannel {
  emit: (name: string, value?: unknown) => void
  /** Returns a function that removes the listener. */
  on: (name: string, listener: (value: unknown) => void) => () => void
}

export function createEventChannel(): EventChannel {
  const listeners = new Map<string, Set<(value: unknown) => void>>()
  const waiting = new Map<string, unknown[]>()
  return {
    emit: (name, value) => {
      const heard = listeners.get(name)
      if (heard?.size) for (const listener of [...heard]) listener(value)
      else waiting.set(name, [...(waiting.get(name) ?? []), value])
    },
    on: (name, listener) => {
      const heard = listeners.get(name) ?? new Set()
      listeners.set(name, heard.add(listener))
      for (const value of waiting.get(name) ?? []) listener(value)
      waiting.delete(name)
      return () => heard.delete(listener)
    },
  }
}
