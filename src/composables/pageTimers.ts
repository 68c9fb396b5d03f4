import { topPage, usePage, type Page } from '@/navigation'

/**
 * Returns a function that starts a timeout for navigation, such as "go back after 1.5 s". If another page covers this
 * one when the time is up, the callback runs once the user is back. If this page closes first, the callback never runs.
 * Call `usePageTimeout` during setup:
 *
 *     const runLater = usePageTimeout()
 *     runLater(1500, () => back())
 */
export function usePageTimeout(page: Page = usePage()) {
  const { show: showHandlers, unload: unloadHandlers } = page.handlers

  return (ms: number, callback: () => unknown) => {
    const timer = setTimeout(runOrWait, ms)
    unloadHandlers.add(cancel)

    function runOrWait() {
      const isCovered = topPage.value !== page
      if (isCovered) {
        showHandlers.add(runOrWait) // Tries again when the user is back.
        return
      }
      showHandlers.delete(runOrWait)
      unloadHandlers.delete(cancel)
      callback()
    }

    function cancel() {
      clearTimeout(timer)
      showHandlers.delete(runOrWait)
    }
  }
}

/**
 * Runs a navigation as soon as this page is on top: right after the current code, or when the user returns to the page.
 * Use it after a request, because the user may have opened another page meanwhile:
 *
 *     const runWhenOnTop = useRunWhenOnTop()
 *     await placeOrder()
 *     runWhenOnTop(() => replace(ORDER_PAGE))
 */
export function useRunWhenOnTop(page: Page = usePage()) {
  const runLater = usePageTimeout(page)
  return (navigate: () => unknown) => runLater(0, navigate)
}

/**
 * Returns a function that starts an interval. The interval ends when the page closes, or earlier if you stop it. Unlike
 * a timeout of `usePageTimeout`, it keeps running while another page covers this one.
 *
 *     const startInterval = usePageInterval()
 *     const stopInterval = startInterval(1000, updateClock)
 */
export function usePageInterval(page: Page = usePage()) {
  const { unload: unloadHandlers } = page.handlers

  return (ms: number, callback: () => void) => {
    const timer = setInterval(callback, ms)
    unloadHandlers.add(stop)

    function stop() {
      clearInterval(timer)
      unloadHandlers.delete(stop)
    }
    return stop
  }
}
