import { watch } from 'vue'
import { pressBack } from './navigate'
import { formatRoute, parseRoute, type Route } from './route'
import { getOpenPages, topPage } from './stack'

/**
 * The highest number of history entries that the app adds. Browsers drop the oldest entries once there are about fifty.
 * Pages beyond this number share the last entry.
 */
export const MAX_HISTORY_ENTRIES = 40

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
  /** Whether `history.go` was called, and its `popstate` event hasn't arrived yet. */
  let isRemovingEntries = false

  /** Adds or removes entries until there is one for each open page. */
  function updateHistory() {
    const pages = getOpenPages()
    const pageOnTop = pages.at(-1)
    if (isRemovingEntries || !pageOnTop) return
    const targetDepth = Math.min(firstPageDepth + pages.length - 1, MAX_HISTORY_ENTRIES)
    if (targetDepth < depth) {
      isRemovingEntries = true
      history.go(targetDepth - depth) // `handlePopState` runs once the browser has moved.
      return
    }
    while (depth < targetDepth) {
      depth++
      // After a reload, the user can jump back to below the entry of the first page. Such entries have no page.
      const page = pages[depth - firstPageDepth] ?? pages[0]
      history.pushState({ depth }, '', getAddress(page))
    }
    history.replaceState({ depth }, '', getAddress(pageOnTop))
  }

  /**
   * Runs when the browser has moved to another entry: because of `history.go`, or because the user has gone back or
   * forward.
   */
  function handlePopState({ state }: PopStateEvent) {
    const newDepth = getDepth(state)
    if (newDepth === undefined) {
      startAtTypedRoute()
      return
    }
    const steps = depth - newDepth
    const isBackByUser = !isRemovingEntries && steps > 0
    depth = newDepth
    isRemovingEntries = false
    if (isBackByUser) {
      const wasHandled = pressBack(steps)
      if (!wasHandled) {
        leaveFirstPage()
        return
      }
    }
    // If the page has stayed open, this adds its entry again. After a step forward, this returns to the top page's entry.
    updateHistory()
  }

  /**
   * Reloads the app at a route that the user has typed into the address bar. This has added an entry above the current
   * one.
   */
  function startAtTypedRoute() {
    history.replaceState({ depth: depth + 1 }, '') // `syncBrowserHistory` reads this depth after the reload.
    location.reload()
  }

  /**
   * Goes back from the first page. The entry below belongs to a page from before a reload, or it is the extra entry.
   */
  function leaveFirstPage() {
    if (depth > 0) location.reload()
    else history.back()
  }

  history.replaceState({ depth }, '') // An entry without a depth would count as a typed route.
  addEventListener('popstate', handlePopState)
  // A page below the top page may close, too.
  watch([topPage, () => getOpenPages().length], updateHistory, { flush: 'post', immediate: true })
}

const getAddress = (route: Route) => `#${formatRoute(route)}`

const getDepth = (state: unknown) => (state as { depth?: number } | null)?.depth
