/** Changes to a page that wait until the user sees it, so that nobody is taken away from another page. */

import { topPage, type Page } from '@/navigation'

/**
 * Waits for `delayMs`. Then runs `callback`: immediately if the page is on top, or else as soon as the user comes back
 * to it.
 */
export function runWhenOnTop(page: Page, delayMs: number | undefined, callback: () => unknown) {
  const runNowOrLater = () => {
    if (page.view.isClosed) return
    if (topPage.value === page) callback()
    else onNextShow(page, callback)
  }
  if (delayMs) setTimeout(runNowOrLater, delayMs)
  else runNowOrLater()
}

/** Runs `callback` once, when the user comes back to the page. */
export function onNextShow(page: Page, callback: () => unknown) {
  const runOnce = () => {
    page.handlers.show.delete(runOnce)
    callback()
  }
  page.handlers.show.add(runOnce)
}
