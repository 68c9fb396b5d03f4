import { watch } from 'vue'
import { pressBack } from './navigate'
import { formatRoute, parseRoute, type Route } from './route'
import { getOpenPages, topPage } from './stack'

/**
 * The highest number of history entries that the app adds. Browsers drop the oldest entries once there are about fifty.
 * Pages beyond this number share the last entry.
 */
export const MAX_ENTRIES = 40

/** The route in the address bar, if there is one. */
export function getRouteFromAddressBar(): Route | undefined {
  const link = location.hash.replace(/^#/, '')
  const hasRoute = link.startsWith('/') && link.length > 1
  return hasRoute ? parseRoute(link) : undefined
}

/**
 * Makes the browser's back button work like the phone's back key, and shows the top page's route in the address bar.
 *
 * Each open page has a history entry. There is an extra entry below that of the first page: without it, the back button
 * would leave the app before the first page could intercept it.
 */
export function syncBrowserHistory() {
  /** How many of the app's entries lie below the current one. Each entry stores its own depth. */
  let depth = getDepth(history.state) ?? 0
  // After a reload, the entries of the pages that were open before are still there, but the pages aren't.
  const firstPageDepth = Math.max(1, depth)
  /** `history.go` was called, and its `popstate` event hasn't arrived yet. */
  let isRemovingEntries = false

  /** Adds or removes entries until there is one for each open page. */
  function updateHistory() {
    const page = topPage.value
    if (isRemovingEntries || !page) return
    const newDepth = Math.min(firstPageDepth + getOpenPages().length - 1, MAX_ENTRIES)
    if (newDepth < depth) {
      isRemovingEntries = true
      history.go(newDepth - depth)
      return
    }
    const address = `#${formatRoute(page)}`
    if (newDepth === depth) history.replaceState({ depth }, '', address)
    while (depth < newDepth) {
      depth++
      history.pushState({ depth }, '', address)
    }
  }

  /** The browser has moved to another entry: because of `history.go`, or because the user has gone back or forward. */
  function handlePopState({ state }: PopStateEvent) {
    const newDepth = getDepth(state)
    if (newDepth === undefined) {
      // The user has typed another route into the address bar. The app starts there.
      history.replaceState({ depth: depth + 1 }, '')
      location.reload()
      return
    }
    const steps = depth - newDepth
    const isBackByUser = !isRemovingEntries && steps > 0
    depth = newDepth
    isRemovingEntries = false
    if (!isBackByUser) {
      updateHistory()
      return
    }
    const wasHandled = pressBack(steps)
    if (wasHandled) {
      updateHistory() // adds the entry again if the page has stayed open
      return
    }
    // Only the first page is open. The entry below it belongs to a page from before a reload, or it is the extra entry.
    if (newDepth > 0) location.reload()
    else history.back()
  }

  history.replaceState({ depth }, '')
  addEventListener('popstate', handlePopState)
  // A page below the top page may close, too.
  watch([topPage, () => getOpenPages().length], updateHistory, { flush: 'post', immediate: true })
}

const getDepth = (state: unknown) => (state as { depth?: number } | null)?.depth
