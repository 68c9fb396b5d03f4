import { watch } from 'vue'
import { parseRoute, formatRoute, type Route } from './route'
import { getOpenPages, pressBack, topPage } from './stack'

/** Browsers drop the oldest of about fifty history entries. Pages beyond this number share the last entry. */
const MAX_ENTRIES = 40

/** The route in the address bar, if there is one. */
export function getRouteFromAddressBar(): Route | undefined {
  const text = location.hash.replace(/^#/, '')
  return text.startsWith('/') && text.length > 1 ? parseRoute(text) : undefined
}

/**
 * Keeps one history entry for each open page, so that the browser's back works like the phone's back key, and shows the
 * top page's route in the address bar. One more entry lies below the first page: it lets that page intercept the back,
 * too. Each entry stores how many entries lie below it.
 */
export function syncBrowserHistory() {
  let depth = getDepth(history.state) ?? 0
  // After a reload, the entries of the pages that were open before are still there, but the pages aren't.
  const firstPageDepth = Math.max(1, depth)
  /** `history.go` was called, and its `popstate` event hasn't arrived yet. */
  let isRemovingEntries = false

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

  addEventListener('popstate', (event) => {
    const newDepth = getDepth(event.state)
    if (newDepth === undefined) {
      // The user has typed another address, and the app starts there.
      history.replaceState({ depth: depth + 1 }, '')
      location.reload()
      return
    }
    const steps = depth - newDepth
    const isBackByUser = !isRemovingEntries && steps > 0
    depth = newDepth
    isRemovingEntries = false
    if (!isBackByUser || pressBack(steps)) {
      updateHistory() // also adds the entry again if the page has stayed
      return
    }
    // The first page is on top. Below it lies a page from before a reload, or whatever was open before the app.
    if (newDepth > 0) location.reload()
    else history.back()
  })
  history.replaceState({ depth }, '')
  watch(topPage, updateHistory, { flush: 'post', immediate: true })
}

const getDepth = (state: unknown) => (state as { depth?: number } | null)?.depth
