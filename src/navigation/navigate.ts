import { cancelTopMockApp } from '@/platform/browser/mockApps'
import { closeLoadingOverlaysOfPage, cancelDialogOrActionSheet } from '@/platform/feedback'
import type { CheckedPath } from './checkedPath'
import { fail, SUCCESS, type NavigationResult } from './navigationResult'
import { createPage, emitPageEvent, type Page } from './page'
import { getLoadedComponent } from './pageCode'
import { endLoading, loadPage } from './pageLoading'
import { getPageOptions } from './pageTable'
import { parseRoute, type Params, type Route } from './route'
import { appBackHandlers, renderedPages, revealedPage, stack, tabPages, topPage, updateVisiblePage } from './stack'

/** How long the slide animation takes. `PageFrame.vue` contains its styles. */
const SLIDE_MS = 280

/** Opens a page on top of the others. */
export async function push<P extends string>(path: CheckedPath<P>, params?: Params): Promise<NavigationResult> {
  const route = parseRoute(path, params)
  const error = findRouteError(route)
  if (error) return fail(error)
  // While a page slides in, the user can still tap the button that has opened it. A double tap must not open it twice.
  const isSlidingIn = topPage.value?.view.motion === 'in'
  if (isSlidingIn && isSameRoute(topPage.value!, route)) return SUCCESS
  const page = addPage(route)
  slideIn(page, stack.at(-1))
  stack.push(page)
  updateVisiblePage()
  return loadPage(page)
}

/** Opens a page in place of the top one. */
export async function replace<P extends string>(path: CheckedPath<P>, params?: Params): Promise<NavigationResult> {
  const route = parseRoute(path, params)
  const error = findRouteError(route)
  if (error) return fail(error)
  const replacedPage = stack.at(-1)
  const page = addPage(route)
  const slideMs = slideIn(page, replacedPage)
  stack.splice(-1, 1, page)
  if (replacedPage) {
    if (replacedPage.options.isTabBar) tabPages.delete(replacedPage.path)
    closePage(replacedPage, slideMs)
  }
  updateVisiblePage()
  return loadPage(page)
}

/**
 * Closes all pages and opens this one. If the route doesn't exist, this fails. With `allowUnknown`, a notice opens
 * instead.
 */
export async function relaunch<P extends string>(
  path: CheckedPath<P>,
  params?: Params,
  { allowUnknown = false } = {},
): Promise<NavigationResult> {
  const route = parseRoute(path, params)
  if (!allowUnknown && !getPageOptions(route.path)) return fail(getUnknownPageError(route))
  const previousPages = renderedPages.filter(({ view }) => !view.isClosed)
  tabPages.clear()
  const page = addPage(route)
  if (page.options.isTabBar) tabPages.set(page.path, page)
  stack.splice(0, stack.length, page)
  previousPages.forEach((previousPage) => closePage(previousPage))
  updateVisiblePage()
  return loadPage(page)
}

/** Shows a tab page and closes the pages above the tabs. Tab pages get no query, so a query in `path` is ignored. */
export async function switchTab(path: string): Promise<NavigationResult> {
  const route = parseRoute(path)
  if (!getPageOptions(route.path)?.isTabBar) return fail(`不是标签页：${route.path}`)
  const existingPage = tabPages.get(route.path)
  const page = existingPage ?? addPage({ path: route.path, query: {} })
  const pagesAboveTabs = stack.filter(({ options }) => !options.isTabBar)
  tabPages.set(route.path, page)
  stack.splice(0, stack.length, page)
  pagesAboveTabs.forEach((pageAbove) => closePage(pageAbove))
  updateVisiblePage()
  // If the page's code could not be loaded before, the network may work by now.
  const mustLoad = !existingPage || existingPage.view.state === 'failed'
  return mustLoad ? loadPage(page) : SUCCESS
}

/**
 * Opens any path that a link contains: switches to a tab, or pushes another page. Only the other pages get `params`.
 */
export function openPath(path: string, params?: Params): Promise<NavigationResult> {
  const isTab = getPageOptions(parseRoute(path).path)?.isTabBar
  return isTab ? switchTab(path) : push(path, params)
}

/**
 * Closes the top `count` pages, but never the first page. Fails if only that one is open. The stack changes before this
 * function returns its promise: `EdgeSwipe.vue` and `browserHistory.ts` rely on that.
 */
export async function back(count = 1): Promise<NavigationResult> {
  if (stack.length < 2) return fail('已经是第一个页面')
  const closingPages = stack.splice(Math.max(1, stack.length - count))
  const slidingPage = closingPages.pop()!
  closingPages.forEach((page) => closePage(page))
  slidingPage.view.motion = 'out'
  closePage(slidingPage, prefersReducedMotion() ? 0 : SLIDE_MS)
  updateVisiblePage()
  return SUCCESS
}

/** Closes the pages below the top page, except for tab pages. With `candidates`, it closes only those. */
export function closePagesBelowTop(candidates: readonly Page[] = stack) {
  const closingPages = stack.slice(0, -1).filter((page) => !page.options.isTabBar && candidates.includes(page))
  for (const page of closingPages) {
    stack.splice(stack.indexOf(page), 1)
    closePage(page)
  }
}

/**
 * Handles the phone's back key, the title bar's back button and the browser's back button. Returns false if there was
 * neither a dialog to close nor a page to go back to.
 */
export function pressBack(count = 1): boolean {
  if (interceptBack()) return true
  if (stack.length < 2) return false
  void back(count)
  return true
}

/**
 * Closes an open dialog, or asks the back handlers of the app and then those of the page. Returns true if the page must
 * stay for now.
 */
export function interceptBack(): boolean {
  if (cancelTopMockApp() || cancelDialogOrActionSheet()) return true
  const lastHandlersFirst = [...(topPage.value?.backHandlers ?? []), ...appBackHandlers].reverse()
  for (const handler of lastHandlersFirst) {
    if (handler() === true) return true
  }
  return false
}

function addPage(route: Route): Page {
  const page = createPage(route, getPageOptions(route.path) ?? {})
  page.view.component = getLoadedComponent(route.path)
  renderedPages.push(page)
  return page
}

/**
 * Closes a page that has left the stack. The page stays in the document for `removalDelayMs`, while it slides out or
 * gets covered.
 */
function closePage(page: Page, removalDelayMs = 0) {
  if (page.view.isClosed) return
  page.view.isClosed = true
  page.view.isVisible = false
  endLoading(page)
  closeLoadingOverlaysOfPage(page.key)
  void emitPageEvent(page, 'unload')
  const removeFromDocument = () => {
    renderedPages.splice(renderedPages.indexOf(page), 1)
  }
  if (removalDelayMs) setTimeout(removeFromDocument, removalDelayMs)
  else removeFromDocument()
}

/** Lets a new page slide over `pageBelow`, if there is one. Returns how long that takes, in ms. */
function slideIn(page: Page, pageBelow?: Page): number {
  if (prefersReducedMotion() || !pageBelow) return 0
  page.view.motion = 'in'
  revealedPage.value = pageBelow
  setTimeout(() => {
    // If the user has gone back in the meantime, the page is sliding out.
    if (page.view.motion === 'in') page.view.motion = 'rest'
    if (revealedPage.value === pageBelow) revealedPage.value = undefined
  }, SLIDE_MS)
  return SLIDE_MS
}

const prefersReducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches

const isSameRoute = (page: Page, route: Route) =>
  page.path === route.path && JSON.stringify(page.query) === JSON.stringify(route.query)

const getUnknownPageError = ({ path }: Route) => `页面不存在：${path}`

/** Returns why `push` and `replace` can't open a route, or `undefined` if they can. */
function findRouteError(route: Route): string | undefined {
  const options = getPageOptions(route.path)
  if (!options) return getUnknownPageError(route)
  if (options.isTabBar) return `不能这样打开标签页：${route.path}`
}
