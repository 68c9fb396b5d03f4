import { vi } from 'vitest'

interface NativeOptions {
  os?: 'android' | 'ios'
  /**
   * The result of each native function, by its name. A function is called with the argument, and returns the result. An
   * error rejects the call. To change a result during the test, change this object.
   */
  results?: Record<string, unknown>
}

/** Simulates the native part of the packaged app. At the end of the test, Vitest removes it (`unstubGlobals`). */
export function stubNativeBridge({ os = 'android', results = {} }: NativeOptions = {}) {
  const calls: Array<[name: string, argument: unknown]> = []
  const listeners: Array<{ event: string; listener(detail: unknown): void }> = []
  vi.stubGlobal('velmoraBridge', {
    os,
    async call(name: string, argument: unknown) {
      calls.push([name, argument])
      const result = results[name]
      if (result instanceof Error) throw result
      return typeof result === 'function' ? result(argument) : result
    },
    on(event: string, listener: (detail: unknown) => void) {
      const entry = { event, listener }
      listeners.push(entry)
      return () => {
        const index = listeners.indexOf(entry)
        if (index !== -1) listeners.splice(index, 1)
      }
    },
  })
  return {
    /** All calls of native functions so far. */
    calls,
    /** Returns the argument of each call of one native function. */
    getArguments: (name: string) => calls.filter(([calledName]) => calledName === name).map(([, argument]) => argument),
    /** The listeners that the app has added and not removed yet. */
    listeners,
    /** Simulates an event of the native part. */
    sendEvent(name: string, detail?: unknown) {
      listeners.filter(({ event }) => event === name).forEach(({ listener }) => listener(detail))
    },
  }
}
