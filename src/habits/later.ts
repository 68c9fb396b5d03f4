import { topPage, usePage, type Page } from '@/navigation'
import { cover as coverAll } from '@/platform/feedback'

/**
 * "1.5 s later go back": runs only while its page is on top. What falls due under another page waits until the member
 * is back, and all ends with the page. Call `useLater` in setup; results and records are settled before, only the
 * navigation waits.
 */
export function useLater(page: Page = usePage()) {
  const { show, unload } = page.handlers
  return (ms: number, run: () => unknown) => {
    function due() {
      if (topPage.value !== page) return void show.add(due)
      show.delete(due)
      unload.delete(end)
      run()
    }
    function end() {
      clearTimeout(timer)
      show.delete(due)
    }
    const timer = setTimeout(due, ms)
    unload.add(end)
  }
}

/** A loading cover that belongs to the page and ends with it. */
export function useCover(page: Page = usePage()) {
  return (text?: string) => coverAll(text, page.key)
}

/** Runs again and again while the page lives, and ends with it; answers how to stop it earlier. */
export function useTicker(page: Page = usePage()) {
  return (ms: number, run: () => void) => {
    const timer = setInterval(run, ms)
    const stop = () => {
      clearInterval(timer)
      page.handlers.unload.delete(stop)
    }
    page.handlers.unload.add(stop)
    return stop
  }
}
