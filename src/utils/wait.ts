export const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))

/** Runs when the browser has nothing else to do; not every browser says so. */
export const whenIdle = (run: () => void) => {
  ;(window.requestIdleCallback ?? ((later: () => void) => setTimeout(later, 300)))(run)
}
