import { shallowReactive, shallowRef } from 'vue'
import { isAppInForeground, onForegroundChange } from '@/platform/appState'
import { closeLoadingOverlaysOfPage, dismissCurrentDialog } from '@/platform/feedback'
import { cancelTopMockApp } from '@/platform/browser/mockApps'
import { createPage, emitPageEvent, type Page } from './page'
import { getLoadedComponent, loadComponent } from './pageCode'
import { getPageOptions, type CheckedPath } from './pageTable'
import { confirmReload, isAppReachable } from './reload'
import { parseRoute, type Params, type Route } from './route'

/** Every navigation resolves with this. It never rejects. */
export interface NavigationResult {
  ok: boolean
  /** Why the navigation failed. */
  reason?: string
}
const SUCCESS: NavigationResult = { ok: true }

/**
 * The stack of open pages. The user sees the page on top; the pages below keep their state. A new page slides in over
 * the others, which is why pages are removed from the document later than from the stack.
 */

/** How long the slide animation in `PageFrame.vue` takes. */
const SLIDE_MS = 280

/** The open pages from the bottom to the top. The last one is on screen. */
const stack = shallowReactive<Page[]>([])
/** The tab pages opened so far, by path. They stay alive while another tab is shown. */
const tabPages = new Map<string, Page>()
/** All pages that are in the document: the stack, the other tab pages, and closed pages that are still sliding out. */
export const renderedPages = shallowReactive<Page[]>([])
export const topPage = shallowRef<Page>()
/**
 * The page that shows from below while the top page slides in, or follows the finger on
 * iOS, where `EdgeSwipe.vue` sets it.
 */
export const visiblePageBelow = shallowRef<Page>()

export const getOpenPages = (): readonly Page[] => stack
export const getCurrentRoute = () => topPage.value?.path ?? ''
export const getPageBelow = (page: Page): Page | undefined => stack[stack.indexOf(page) - 1]

onForegroundChange(updateVisibility)

/** Opens a page on top of the others. */
export async function push<P extends string>(path: CheckedPath<P>, params?: Params): Promise<NavigationResult> {
  const route = parseRoute(path, params)
  const error = findRouteError(route)
  if (error) return fail(error)
  // A double tap must not open the page twice.
  if (topPage.value?.view.motion === 'in' && isSameRoute(topPage.value, route)) return SUCCESS
  const page = addPage(route)
  slideIn(page)
  stack.push(page)
  updateVisibility()
  return loadPage(page)
}

/** Opens a page in place of the top one. */
export async function replace<P extends string>(path: CheckedPath<P>, params?: Params): Promise<NavigationResult> {
  const route = parseRoute(path, params)
  const error = findRouteError(route)
  if (error) return fail(error)
  const replacedPage = stack.at(-1)
  const page = addPage(route)
  const slideMs = slideIn(page)
  stack.splice(Math.max(0, stack.length - 1), 1, page)
  if (replacedPage) {
    if (replacedPage.options.isTabBar) tabPages.delete(replacedPage.path)
    closePage(replacedPage, slideMs)
  }
  updateVisibility()
  return loadPage(page)
}

/**
 * Closes all pages and opens this one. With `allowUnknown`, a route that doesn't
 * exist opens a notice instead of failing.
 */
export async function relaunch<P extends string>(
  path: CheckedPath<P>,
  params?: Params,
  { allowUnknown = false } = {},
): Promise<NavigationResult> {
  const route = parseRoute(path, params)
  if (!allowUnknown && !getPageOptions(route.path)) return fail(`页面不存在：${route.path}`)
  const previousPages = renderedPages.filter(({ view }) => !view.isClosed)
  tabPages.clear()
  const page = addPage(route)
  if (page.options.isTabBar) tabPages.set(page.path, page)
  stack.splice(0, stack.length, page)
  previousPages.forEach((previous) => closePage(previous))
  updateVisibility()
  return loadPage(page)
}

/** Shows a tab page and closes the pages above the tabs. */
export async function switchTab(path: string): Promise<NavigationResult> {
  const route = parseRoute(path)
  if (!getPageOptions(route.path)?.isTabBar) return fail(`不是标签页：${route.path}`)
  const existingPage = tabPages.get(route.path)
  const page = existingPage ?? addPage({ path: route.path, query: {} })
  const pagesAbove = stack.filter((other) => other !== page && !other.options.isTabBar)
  tabPages.set(route.path, page)
  stack.splice(0, stack.length, page)
  pagesAbove.forEach((other) => closePage(other))
  updateVisibility()
  return existingPage && page.view.state !== 'failed' ? SUCCESS : loadPage(page)
}

/** Opens any path that a link contains: switches to a tab, or pushes another page. */
export function openPath(path: string, params?: Params): Promise<NavigationResult> {
  const isTab = getPageOptions(parseRoute(path).path)?.isTabBar
  return isTab ? switchTab(path) : push(path, params)
}

/** Closes the top `count` pages, but never the first page. Fails if only that one is open. */
export async function back(count = 1): Promise<NavigationResult> {
  if (stack.length < 2) return fail('已经是第一个页面')
  const closingPages = stack.splice(Math.max(1, stack.length - count))
  const slideMs = prefersReducedMotion() ? 0 : SLIDE_MS
  const top = closingPages.pop()!
  closingPages.forEach((page) => closePage(page))
  top.view.motion = 'out'
  closePage(top, slideMs)
  updateVisibility()
  return SUCCESS
}

/** Closes the pages between the tab page and the top page. If `candidates` are given, all others stay open. */
export function closePagesBelowTop(closablePages: readonly Page[] = stack) {
  const closingPages = stack.slice(0, -1).filter((page) => !page.options.isTabBar && closablePages.includes(page))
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

/** Closes an open dialog, or asks the page's back handlers. Returns true if the page must stay for now. */
export function interceptBack(): boolean {
  if (cancelTopMockApp() || dismissCurrentDialog()) return true
  const handlers = [...(topPage.value?.backHandlers ?? [])].reverse()
  return handlers.some((handler) => handler() === true)
}

/** For each page that is being rendered, the function that ends the wait in `loadPage`. */
const pendingRenders = new Map<Page, () => void>()

/**
 * Loads the page's code if necessary, and resolves once the page is mounted. After a failure, call it again to retry.
 */
export async function loadPage(page: Page): Promise<NavigationResult> {
  const { view } = page
  if (!view.component) {
    const isRetry = view.state === 'failed'
    view.state = 'loading'
    try {
      view.component = await loadComponent(page.path)
    } catch (error) {
      console.error(error)
      if (isRetry && (await isAppReachable())) return offerReload(page)
      view.state = 'failed'
      return fail('页面加载失败')
    }
  }
  if (!view.component) {
    view.state = 'missing'
    return SUCCESS
  }
  if (view.isClosed || view.isMounted) return SUCCESS
  const rendered = new Promise<void>((resolve) => pendingRenders.set(page, resolve))
  view.state = 'ready'
  await rendered
  return SUCCESS
}

/**
 * Called if the page's code fails to load although the server can be reached. Then only a reload of the app helps: most
 * browsers never request a module again after a failure, and an update of the app may have renamed the file.
 */
async function offerReload(page: Page): Promise<NavigationResult> {
  const isOnTop = topPage.value === page
  if (isOnTop && (await confirmReload(renderedPages))) location.reload()
  else page.view.state = 'failed'
  return SUCCESS // After a failure, the caller would blame the network.
}

/** `PageFrame.vue` calls this once the page's component is mounted. */
export function markPageMounted(page: Page) {
  if (page.view.state === 'broken') return
  page.view.isMounted = true
  finishRender(page)
  updateVisibility()
  void emitPageEvent(page, 'ready', undefined)
}

/**
 * `PageFrame.vue` calls this when the page threw an error while it was rendered. `loadPage` can render the page again.
 */
export function markPageBroken(page: Page) {
  const { view } = page
  if (view.isClosed || view.state === 'broken') return
  view.state = 'broken'
  view.isMounted = false
  view.isVisible = false
  finishRender(page)
  closeLoadingOverlaysOfPage(page.key)
  void emitPageEvent(page, 'unload', undefined)
  page.handlers.unload.clear()
}

function finishRender(page: Page) {
  pendingRenders.get(page)?.()
  pendingRenders.delete(page)
}

function addPage(route: Route): Page {
  const page = createPage(route, getPageOptions(route.path) ?? {})
  page.view.component = getLoadedComponent(route.path)
  renderedPages.push(page)
  return page
}

/**
 * Closes a page that has left the stack. The page stays in the document for `removalDelayMs`,
 * while it slides out or gets covered.
 */
function closePage(page: Page, removalDelayMs = 0) {
  if (page.view.isClosed) return
  page.view.isClosed = true
  page.view.isVisible = false
  finishRender(page)
  closeLoadingOverlaysOfPage(page.key)
  void emitPageEvent(page, 'unload', undefined)
  const remove = () => {
    renderedPages.splice(renderedPages.indexOf(page), 1)
  }
  if (removalDelayMs) setTimeout(remove, removalDelayMs)
  else remove()
}

/** Updates the top page, and tells every page whose visibility has changed. */
function updateVisibility() {
  topPage.value = stack.at(-1)
  for (const page of renderedPages) {
    const { view } = page
    if (view.isClosed || !view.isMounted) continue
    const isVisible = page === topPage.value && isAppInForeground()
    if (isVisible === view.isVisible) continue
    view.isVisible = isVisible
    void emitPageEvent(page, isVisible ? 'show' : 'hide', undefined)
  }
}

/** Lets a new page slide over the current top page. Returns how long that takes, in ms. */
function slideIn(page: Page): number {
  const pageUnderneath = stack.at(-1)
  if (prefersReducedMotion() || !pageUnderneath) return 0
  page.view.motion = 'in'
  visiblePageBelow.value = pageUnderneath
  setTimeout(() => {
    page.view.motion = 'rest'
    if (visiblePageBelow.value === pageUnderneath) visiblePageBelow.value = undefined
  }, SLIDE_MS)
  return SLIDE_MS
}

const prefersReducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches

const isSameRoute = (page: Page, route: Route) =>
  page.path === route.path && JSON.stringify(page.query) === JSON.stringify(route.query)

/** Returns why `push` and `replace` can't open a route, or `undefined` if they can. */
function findRouteError(route: Route): string | undefined {
  const options = getPageOptions(route.path)
  if (!options) return `页面不存在：${route.path}`
  if (options.isTabBar) return `不能这样打开标签页：${route.path}`
}

/** Most callers ignore the result, so the reason is logged as well. */
function fail(reason: string): NavigationResult {
  console.warn(reason)
  return { ok: false, reason }
}
