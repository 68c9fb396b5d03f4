import { watch } from 'vue'
import { pages, pressBack, topPage } from './stack'
import { parseRoute, routeText, type Route } from './route'

/** The page that the address bar names, if any. */
export function routeInAddress(): Route | undefined {
  const text = location.hash.replace(/^#/, '')
  return text.startsWith('/') && text.length > 1 ? parseRoute(text) : undefined
}

/**
 * Keeps the browser's history as deep as the page stack, and its address on the top page.
 * A step back by the browser counts as the back key; where a page holds it, the history is put right again.
 */
export function mirrorAddress() {
  let depth = 0, moving = false

  const follow = () => {
    const page = topPage.value
    if (moving || !page) return
    const wanted = pages().length - 1, address = `#${routeText(page)}`
    if (wanted < depth) {
      moving = true
      history.go(wanted - depth)
      return
    }
    if (wanted === depth) history.replaceState({ depth }, '', address)
    while (depth < wanted) history.pushState({ depth: ++depth }, '', address)
  }

  addEventListener('popstate', (event) => {
    const reached = (event.state as { depth?: number } | null)?.depth
    if (reached === undefined) {
      // Somebody typed another address: start there.
      location.reload()
      return
    }
    const steps = depth - reached
    depth = reached
    if (!moving && steps > 0) pressBack(steps)
    moving = false
    follow()
  })
  history.replaceState({ depth: 0 }, '')
  watch(topPage, follow, { flush: 'post', immediate: true })
}
