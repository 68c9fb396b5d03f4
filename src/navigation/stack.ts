import { shallowReactive, shallowRef, type Component } from 'vue'
import { appShown, onAppState } from '@/platform/appState'
import { dismiss, dropCovers } from '@/platform/feedback'
import { leaveStandIn } from '@/platform/standIn'
import { createPage, tell, type Page } from './page'
import { pageOptions, type Written } from './pageTable'
import { canRestart, mayRestart } from './restart'
import { parseRoute, type Params, type Route } from './route'

/** Every way to another page answers when it is done, or says why it failed. */
export interface Outcome {
  ok: boolean
  why?: string
}
const done: Outcome = { ok: true }
/** Callers seldom look at the answer, so the log has it too. */
function failed(why: string): Outcome {
  console.warn(why)
  return { ok: false, why }
}

/** From the bottom to the top; the last one is on screen. */
const stack = shallowReactive<Page[]>([])
/** Every page that is drawn: the stack, tab pages that wait, and pages that are sliding away. */
export const living = shallowReactive<Page[]>([])
export const topPage = shallowRef<Page>()
/** The page that a new one is sliding over. */
export const coveredPage = shallowRef<Page>()

export const pages = (): readonly Page[] => stack
export const currentRoute = () => topPage.value?.path ?? ''
export const pageBelow = (page: Page): Page | undefined => stack[stack.indexOf(page) - 1]

type Loader = () => Promise<{ default: Component } | undefined>
let loaderOf: (path: string) => Loader | undefined = () => undefined
/** The app hands over where pages come from; an unbuilt page has no loader. */
export function setPageLoader(find: typeof loaderOf) {
  loaderOf = find
  loaded.clear()
}

/** Pages whose code is here: they are drawn together with their frame. */
const loaded = new Map<string, Component>()
async function loadCode(path: string): Promise<Component | undefined> {
  const code = (await loaderOf(path)?.())?.default
  if (code) loaded.set(path, code)
  return code
}
/** Fetches a page's code ahead of the tap. */
export const preload = (path: string) => {
  loadCode(path).catch(() => undefined)
}

const MOTION_MS = 280
const still = () => matchMedia('(prefers-reduced-motion: reduce)').matches

const drawn = new Map<Page, () => void>()
/** The frame says that its page stands. */
export function pageMounted(page: Page) {
  if (page.view.state === 'broken') return
  page.view.mounted = true
  drawn.get(page)?.()
  drawn.delete(page)
  settle()
  void tell(page, 'ready', undefined)
}

/** The frame says that its page threw while it was drawn. It ends as if it had left, and `loadView` starts it anew. */
export function pageBroke(page: Page) {
  if (page.view.gone || page.view.state === 'broken') return
  Object.assign(page.view, { state: 'broken', mounted: false, shown: false })
  drawn.get(page)?.()
  drawn.delete(page)
  dropCovers(page.key)
  void tell(page, 'unload', undefined)
  page.handlers.unload.clear()
}

/** Draws a page as soon as its code is here. */
export async function loadView(page: Page): Promise<Outcome> {
  const { view } = page
  if (!view.component) {
    const again = view.state === 'failed'
    view.state = 'loading'
    try {
      view.component = await loadCode(page.path)
    } catch (error) {
      console.error(error)
      // Most browsers never ask again for a module that once didn't come, and after an update its file has another name.
      if (again && (await canRestart())) {
        const waitsHere = topPage.value === page
        if (waitsHere && (await mayRestart(living))) location.reload()
        else view.state = 'failed'
        return done // no word of a bad network to whoever said no, or has left the page
      }
      view.state = 'failed'
      return failed('页面加载失败')
    }
  }
  if (!view.component) {
    view.state = 'missing'
    return done
  }
  if (view.gone || view.mounted) return done
  const mounted = new Promise<void>((resolve) => drawn.set(page, resolve))
  view.state = 'ready'
  await mounted
  return done
}

/** Shows the top page and hides the others, as far as they don't know it yet. */
function settle() {
  topPage.value = stack.at(-1)
  for (const page of living) {
    const { view } = page
    if (view.gone || !view.mounted) continue
    const shown = page === topPage.value && appShown()
    if (shown === view.shown) continue
    view.shown = shown
    void tell(page, shown ? 'show' : 'hide', undefined)
  }
}

function open(route: Route): Page {
  const page = createPage(route, pageOptions(route.path) ?? {})
  page.view.component = loaded.get(route.path)
  living.push(page)
  return page
}

function close(page: Page, after = 0) {
  if (page.view.gone) return
  page.view.gone = true
  page.view.shown = false
  drawn.get(page)?.()
  dropCovers(page.key)
  void tell(page, 'unload', undefined)
  const remove = () => {
    living.splice(living.indexOf(page), 1)
  }
  if (after) setTimeout(remove, after)
  else remove()
}

function slideIn(page: Page): number {
  const under = stack.at(-1)
  if (still() || !under) return 0
  page.view.motion = 'in'
  coveredPage.value = under
  setTimeout(() => {
    page.view.motion = 'rest'
    if (coveredPage.value === under) coveredPage.value = undefined
  }, MOTION_MS)
  return MOTION_MS
}

const same = (page: Page | undefined, route: Route) =>
  page?.path === route.path && JSON.stringify(page.query) === JSON.stringify(route.query)

function refusal(route: Route): string | undefined {
  const options = pageOptions(route.path)
  if (!options) return `页面不存在：${route.path}`
  if (options.isTabBar) return `不能这样打开标签页：${route.path}`
}

export async function push<P extends string>(path: Written<P>, params?: Params): Promise<Outcome> {
  const route = parseRoute(path, params)
  const why = refusal(route)
  if (why) return failed(why)
  // The second tap of a fast finger.
  if (topPage.value?.view.motion === 'in' && same(topPage.value, route)) return done
  const page = open(route)
  slideIn(page)
  stack.push(page)
  settle()
  return loadView(page)
}

export async function replace<P extends string>(path: Written<P>, params?: Params): Promise<Outcome> {
  const route = parseRoute(path, params)
  const why = refusal(route)
  if (why) return failed(why)
  const old = stack.at(-1)
  const page = open(route)
  const ms = slideIn(page)
  stack.splice(Math.max(0, stack.length - 1), 1, page)
  if (old) {
    if (old.options.isTabBar) tabs.delete(old.path)
    close(old, ms)
  }
  settle()
  return loadView(page)
}

const tabs = new Map<string, Page>()

/** Ends every page and opens this one. An unknown address is refused; `force` opens it all the same, with the notice. */
export async function relaunch<P extends string>(path: Written<P>, params?: Params, force = false): Promise<Outcome> {
  const route = parseRoute(path, params)
  if (!force && !pageOptions(route.path)) return failed(`页面不存在：${route.path}`)
  const old = living.filter((page) => !page.view.gone)
  tabs.clear()
  const page = open(route)
  if (page.options.isTabBar) tabs.set(page.path, page)
  stack.splice(0, stack.length, page)
  old.forEach((one) => close(one))
  settle()
  return loadView(page)
}

export async function switchTab(path: string): Promise<Outcome> {
  const route = parseRoute(path)
  if (!pageOptions(route.path)?.isTabBar) return failed(`不是标签页：${route.path}`)
  const known = tabs.get(route.path)
  const page = known ?? open({ path: route.path, query: {} })
  const above = stack.filter((one) => one !== page && !one.options.isTabBar)
  tabs.set(route.path, page)
  stack.splice(0, stack.length, page)
  above.forEach((one) => close(one))
  settle()
  return known && page.view.state !== 'failed' ? done : loadView(page)
}

/** Goes back `count` pages; at the bottom it stays and says so. */
export async function back(count = 1): Promise<Outcome> {
  if (stack.length < 2) return failed('已经是第一个页面')
  const leaving = stack.splice(Math.max(1, stack.length - count))
  const ms = still() ? 0 : MOTION_MS
  const top = leaving.pop()!
  leaving.forEach((one) => close(one))
  top.view.motion = 'out'
  close(top, ms)
  settle()
  return done
}

/** Ends the pages between the tab and the top page, or those of them that are `among` these. */
export function closeCovered(among: readonly Page[] = stack) {
  for (const page of stack.slice(0, -1).filter((one) => !one.options.isTabBar && among.includes(one))) {
    stack.splice(stack.indexOf(page), 1)
    close(page)
  }
}

/** Opens what a link names: a tab by tab switch, any other page on top. */
export const openPath = (path: string, params?: Params): Promise<Outcome> =>
  pageOptions(parseRoute(path).path)?.isTabBar ? switchTab(path) : push(path, params)

/** Whether something keeps the page from going back: what lies above it closes first. */
export const holdsBack = () =>
  leaveStandIn() || dismiss() || [...(topPage.value?.backPress ?? [])].reverse().some((hold) => hold() === true)

/** The phone's back key, the bar's back button and the browser's back. Answers whether the press was used up. */
export function pressBack(count = 1): boolean {
  if (holdsBack()) return true
  if (stack.length < 2) return false
  void back(count)
  return true
}

onAppState(settle)
