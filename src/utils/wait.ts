export const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))

/** Runs when the browser has nothing else to do; not every browser says so. */
export const whenIdle = (run: () => void) => {
  ;(window.requestIdleCallback ?? ((later: () => void) => setTimeout(later, 300)))(run)
}

/** Settles like `work`, or fails with `late` when the time has passed first. The work itself goes on. */
export function withTimeout<T>(work: Promise<T>, ms: number, late: Error): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(reject, ms, late)
    work.then(resolve, reject).finally(() => clearTimeout(timer))
  })
}

/** For an answer that one can do without. */
export const orNothing = <T>(answer: Promise<T>) => answer.catch(() => undefined)
