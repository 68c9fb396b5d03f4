/**
 * Another app, such as WeChat, sends its result only if the user leaves it with its own buttons. If the user returns
 * with the phone's task switcher instead, no result arrives, and this app must stop waiting.
 */

import { onForegroundChange } from './appState'

/** The result may arrive a moment after the user has returned. */
const RESULT_TIMEOUT_MS = 3000

/**
 * Calls the listener each time the user has been back in this app for `timeoutMs`. Remove the listener, with the
 * returned function, as soon as the result arrives.
 */
export function onReturnWithoutResult(listener: () => void, timeoutMs = RESULT_TIMEOUT_MS): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  const stopListening = onForegroundChange((isInForeground) => {
    clearTimeout(timer)
    if (isInForeground) timer = setTimeout(listener, timeoutMs)
  })
  return () => {
    clearTimeout(timer)
    stopListening()
  }
}

/** Resolves with the other app's result, or with the fallback if the user has returned without one. */
export function resultOrFallback<T>(result: Promise<T>, fallback: T, timeoutMs?: number): Promise<T> {
  let stopListening = () => {}
  const returnedWithoutResult = new Promise<T>((resolve) => {
    stopListening = onReturnWithoutResult(() => resolve(fallback), timeoutMs)
  })
  return Promise.race([result, returnedWithoutResult]).finally(stopListening)
}
