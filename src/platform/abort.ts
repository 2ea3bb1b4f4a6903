/** Abort signals for web views that were made before they existed. */

type Listener = (event: Event) => void

class Signal {
  aborted = false
  reason: unknown = undefined
  onabort: Listener | null = null
  private readonly listeners = new Set<Listener>()

  addEventListener(type: string, listener: Listener): void {
    if (type === 'abort') this.listeners.add(listener)
  }

  removeEventListener(type: string, listener: Listener): void {
    if (type === 'abort') this.listeners.delete(listener)
  }

  throwIfAborted(): void {
    if (this.aborted) throw this.reason
  }

  /** Called by the controller, once. */
  raise(reason: unknown): void {
    if (this.aborted) return
    this.aborted = true
    this.reason = reason ?? Object.assign(new Error('The operation was aborted'), { name: 'AbortError' })
    const event = { type: 'abort', target: this } as unknown as Event
    this.onabort?.(event)
    for (const listener of [...this.listeners]) listener(event)
  }
}

class Controller {
  readonly signal = new Signal()

  abort(reason?: unknown): void {
    this.signal.raise(reason)
  }
}

/** Gives both types to a web view that lacks one of them. */
export function installAbort(target: object): void {
  Object.assign(target, { AbortController: Controller, AbortSignal: Signal })
}
