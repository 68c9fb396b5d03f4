export const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))

/** For Safari, which can't tell when it is idle. */
const SAFARI_IDLE_DELAY_MS = 300

/** Runs the task when the browser has nothing else to do. */
export function runWhenIdle(task: () => void) {
  if (window.requestIdleCallback) window.requestIdleCallback(task)
  else setTimeout(task, SAFARI_IDLE_DELAY_MS)
}

/** Settles like the promise, or rejects with `timeoutError` if that takes too long. */
export function withTimeout<T>(promise: Promise<T>, ms: number, timeoutError: Error): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(reject, ms, timeoutError)
    promise.then(resolve, reject).finally(() => clearTimeout(timer))
  })
}

/** Resolves like the promise, or with `undefined` if it rejects. For requests whose failure doesn't matter. */
export const undefinedOnError = <T>(promise: Promise<T>) => promise.catch(() => undefined)
