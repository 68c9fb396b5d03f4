import { closeLoadingOverlaysOfPage } from '@/platform/feedback'
import { fail, SUCCESS, type NavigationResult } from './navigationResult'
import { emitPageEvent, type Page } from './page'
import { loadComponent } from './pageCode'
import { confirmReload, isAppReachable } from './reload'
import { renderedPages, topPage, updateVisiblePage } from './stack'

/** The functions that end the wait in `loadPage`, by the page that is being loaded or rendered. */
const pendingPages = new Map<Page, () => void>()

/**
 * Loads the page's code if necessary, and resolves once the page is mounted or closed. After a failure, call it again
 * to retry.
 */
export async function loadPage(page: Page): Promise<NavigationResult> {
  const { view } = page
  const mountedOrClosed = new Promise<void>((resolve) => pendingPages.set(page, resolve))
  if (!view.component) {
    const isRetry = view.state === 'failed'
    view.state = 'loading'
    try {
      const componentLoaded = loadComponent(page.path).then((component) => {
        view.component = component
      })
      // If the user goes back meanwhile, the button that has opened the page must work again immediately.
      await Promise.race([componentLoaded, mountedOrClosed])
    } catch (error) {
      console.error(error)
      if (isRetry && (await isAppReachable())) return offerReload(page)
      view.state = 'failed'
      return fail('页面加载失败')
    }
    if (view.isClosed) return SUCCESS
    const isMissing = view.component === undefined
    if (isMissing) {
      view.state = 'missing'
      return SUCCESS // The page is open, with a notice in place of its content.
    }
  }
  if (view.isClosed || view.isMounted) return SUCCESS
  view.state = 'loaded' // Now `PageFrame.vue` renders the page.
  await mountedOrClosed
  return SUCCESS
}

/**
 * Called if the page's code fails to load although the server can be reached. Then only a reload of the app helps: most
 * browsers never request a module again after a failure, and an update of the app may have renamed the file.
 */
async function offerReload(page: Page): Promise<NavigationResult> {
  const isOnTop = topPage.value === page
  const shouldReload = isOnTop && (await confirmReload(renderedPages))
  if (shouldReload) location.reload()
  else page.view.state = 'failed'
  // This isn't reported as a failure, because the caller would tell the user to check the network, which works.
  return SUCCESS
}

/** Ends the loading of a page. `PageFrame.vue` calls this once the page's component is mounted. */
export function markPageMounted(page: Page) {
  if (page.view.state === 'broken') return // Vue also mounts components whose rendering threw an error.
  page.view.isMounted = true
  endLoading(page)
  updateVisiblePage()
  void emitPageEvent(page, 'ready')
}

/**
 * Shows an error notice in place of a page. `PageFrame.vue` calls this when the page threw an error while it was
 * rendered. `loadPage` can render the page again.
 */
export function markPageBroken(page: Page) {
  const { view } = page
  if (view.isClosed || view.state === 'broken') return
  view.state = 'broken'
  view.isMounted = false
  view.isVisible = false
  endLoading(page)
  closeLoadingOverlaysOfPage(page.key)
  void emitPageEvent(page, 'unload')
  page.handlers.unload.clear() // The handlers must not run again when the page closes.
}

/** Ends the wait in `loadPage`, also if the page was closed or broke before it was mounted. */
export function endLoading(page: Page) {
  pendingPages.get(page)?.()
  pendingPages.delete(page)
}
