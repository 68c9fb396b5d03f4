import { topPage, usePage, type Page } from '@/navigation'
import { showLoadingOverlay } from '@/platform/feedback'

/**
 * A timeout for navigation, such as "go back after 1.5 s". If another page covers this one when the time is up, the
 * callback runs once the user is back. If this page closes before, the callback never runs. Call it during setup:
 *
 *     const runLater = usePageTimeout()
 *     runLater(1500, () => back())
 */
export function usePageTimeout(page: Page = usePage()) {
  const { show: showHandlers, unload: unloadHandlers } = page.handlers

  return (ms: number, callback: () => unknown) => {
    function runWhenOnTop() {
      if (topPage.value !== page) {
        showHandlers.add(runWhenOnTop)
        return
      }
      showHandlers.delete(runWhenOnTop)
      unloadHandlers.delete(cancel)
      callback()
    }
    function cancel() {
      clearTimeout(timer)
      showHandlers.delete(runWhenOnTop)
    }
    const timer = setTimeout(runWhenOnTop, ms)
    unloadHandlers.add(cancel)
  }
}

/**
 * An interval that ends with the page, or earlier if you stop it:
 *
 *     const startInterval = usePageInterval()
 *     const stopInterval = startInterval(1000, updateClock)
 */
export function usePageInterval(page: Page = usePage()) {
  const { unload: unloadHandlers } = page.handlers

  return (ms: number, callback: () => void) => {
    const timer = setInterval(callback, ms)
    function stop() {
      clearInterval(timer)
      unloadHandlers.delete(stop)
    }
    unloadHandlers.add(stop)
    return stop
  }
}

/**
 * Covers the page with a loading sign, so that the user can't tap anything until some work is done. The overlay also
 * disappears if the page closes.
 *
 *     const showOverlay = useLoadingOverlay()
 *     const hideOverlay = showOverlay('上传中...')
 */
export function useLoadingOverlay(page: Page = usePage()) {
  return (text?: string) => showLoadingOverlay(text, page.key)
}
