import { topPage, usePage, type Page } from '@/navigation'
import { cover as coverAll } from '@/platform/feedback'

/**
 * "1.5 s later go back": runs only if its page is still on top, and ends with its page.
 * Call `useLater` in setup; results and records are settled before, only the navigation waits.
 */
export function useLater(page: Page = usePage()) {
  return (ms: number, run: () => unknown) => {
    const end = () => clearTimeout(timer)
    const timer = setTimeout(() => {
      page.handlers.unload.delete(end)
      if (topPage.value === page && !page.view.gone) run()
    }, ms)
    page.handlers.unload.add(end)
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
