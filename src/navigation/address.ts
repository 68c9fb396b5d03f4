import { watch } from 'vue'
import { pages, pressBack, topPage } from './stack'
import { parseRoute, routeText, type Route } from './route'

/** The page that the address bar names, if any. */
export function routeInAddress(): Route | undefined {
  const text = location.hash.replace(/^#/, '')
  return text.startsWith('/') && text.length > 1 ? parseRoute(text) : undefined
}

const depthOf = (state: unknown) => (state as { depth?: number } | null)?.depth

/** A browser forgets its oldest entries after some fifty, and would find nothing to go back to. Later pages share the last one. */
const MOST_ENTRIES = 40

/**
 * Keeps the browser's history as deep as the page stack, and its address on the top page.
 * A step back by the browser counts as the back key; where a page holds it, the history is put right again.
 * One more entry lies below the first page, so that this one can hold it, too.
 */
export function mirrorAddress() {
  // After a reload the pages below are still in the history, though no longer in the stack.
  let depth = depthOf(history.state) ?? 0
  let moving = false
  const first = Math.max(1, depth)

  const follow = () => {
    const page = topPage.value
    if (moving || !page) return
    const wanted = Math.min(first + pages().length - 1, MOST_ENTRIES)
    const address = `#${routeText(page)}`
    if (wanted < depth) {
      moving = true
      history.go(wanted - depth)
      return
    }
    if (wanted === depth) history.replaceState({ depth }, '', address)
    while (depth < wanted) history.pushState({ depth: ++depth }, '', address)
  }

  addEventListener('popstate', (event) => {
    const reached = depthOf(event.state)
    if (reached === undefined) {
      // Somebody typed another address: start there.
      history.replaceState({ depth: depth + 1 }, '')
      location.reload()
      return
    }
    const steps = depth - reached
    const asked = !moving && steps > 0
    depth = reached
    moving = false
    if (!asked || pressBack(steps)) follow()
    else if (reached)
      location.reload() // a page from before a reload
    else history.back()
  })
  history.replaceState({ depth }, '')
  watch(topPage, follow, { flush: 'post', immediate: true })
}
