import {
  inject,
  onBeforeMount,
  onScopeDispose,
  provide,
  reactive,
  shallowReactive,
  type Component,
  type InjectionKey,
} from 'vue'
import type { PageOptions } from './pageTable'
import type { Route } from './route'

/** The events of a page, with the value that each passes to its handlers. */
interface PageEvents {
  show: undefined
  ready: undefined
  hide: undefined
  unload: undefined
  scroll: { scrollTop: number }
  reachBottom: undefined
  pullDown: undefined
  /** Index of the tapped button. */
  titleButton: number
}
type EventHandler<T> = (detail: T) => unknown
type EventHandlers = { [K in keyof PageEvents]: Set<EventHandler<PageEvents[K]>> }

/**
 * What the user would lose if the app reloaded now, in words for the user, such as "已选的图片不会保留".
 * Returns nothing while there is nothing to lose.
 */
export type GetReloadWarning = () => string | undefined | false

export interface Page extends Route {
  key: number
  /** A copy of the options in the page table. The title bar follows every change. */
  options: PageOptions
  view: {
    component?: Component
    /**
     * `failed`: the page's code could not be loaded. `missing`: the app has no code for this route.
     * `broken`: the page threw an error while it was rendered.
     */
    state: 'loading' | 'ready' | 'failed' | 'missing' | 'broken'
    /** The slide animation: the page enters, leaves, or doesn't move. */
    motion: 'in' | 'out' | 'rest'
    /** The page is on top, and the app is in the foreground. */
    isVisible: boolean
    isMounted: boolean
    /** The page has left the stack. Its component stays until the slide animation ends. */
    isClosed: boolean
    /** Draws the page without colors, except for its tab bar. */
    isGray: boolean
  }
  /** The element in which the page's content scrolls. */
  scroller?: HTMLElement
  /** What the page's component exposes, for the page above it. */
  exposed?: Record<string, unknown>
  handlers: EventHandlers
  /** Called in reverse order on a back press, until one returns true: then the page stays. */
  backHandlers: Array<() => boolean | void>
  reloadWarnings: Set<GetReloadWarning>
}

let lastKey = 0

export function createPage(route: Route, options: PageOptions): Page {
  return {
    ...route,
    key: ++lastKey,
    options: reactive({ ...options }),
    view: shallowReactive<Page['view']>({
      state: 'loading',
      motion: 'rest',
      isVisible: false,
      isMounted: false,
      isClosed: false,
      isGray: false,
    }),
    handlers: {
      show: new Set(),
      ready: new Set(),
      hide: new Set(),
      unload: new Set(),
      scroll: new Set(),
      reachBottom: new Set(),
      pullDown: new Set(),
      titleButton: new Set(),
    },
    backHandlers: [],
    reloadWarnings: new Set(),
  }
}

/**
 * Calls the page's handlers for an event, and resolves once all have finished. Errors
 * are logged and stop no other handler.
 */
export function emitPageEvent<K extends keyof PageEvents>(
  page: Page,
  event: K,
  detail: PageEvents[K],
): Promise<unknown> {
  const runs = [...page.handlers[event]].map(async (handler) => handler(detail))
  for (const run of runs) run.catch((error) => console.error(error))
  return Promise.allSettled(runs)
}

/** `PageFrame.vue` sets these two once the page's elements exist. */
export function setScroller(page: Page, scroller: HTMLElement) {
  page.scroller = scroller
}
export function setExposed(page: Page, exposed: Page['exposed']) {
  page.exposed = exposed
}

const PAGE: InjectionKey<Page> = Symbol('page')
export const providePage = (page: Page) => provide(PAGE, page)

/** The page that contains the calling component. */
export function usePage(): Page {
  const page = inject(PAGE)
  if (!page) throw new Error('This works only on a page.')
  return page
}

/** Runs before the page is first rendered. */
export function onLoad(callback: (query: Page['query']) => unknown) {
  const page = usePage()
  onBeforeMount(() => {
    callback(page.query)
  })
}

/** Runs whenever the page becomes visible: when it is opened, and when the user returns to it or to the app. */
export const onShow = (callback: () => unknown) => addHandler('show', callback)

/** Runs on every show except the first: when the user returns to the page or to the app. */
export function onReturn(callback: () => unknown) {
  // A component that is created while the page is visible has missed the first show.
  let isFirstShow = !usePage().view.isVisible
  onShow(() => {
    if (!isFirstShow) callback()
    isFirstShow = false
  })
}

/** Runs once the page is mounted, after its first `onShow`. */
export const onReady = (callback: () => unknown) => addHandler('ready', callback)

/** Runs when another page covers this one, or when the app goes to the background. */
export const onHide = (callback: () => unknown) => addHandler('hide', callback)

/** Runs when the page is closed. `onHide` doesn't run before it. */
export function onUnload(callback: () => unknown) {
  // The handler stays when its component is unmounted, because it may have to clean up after that component.
  usePage().handlers.unload.add(callback)
}

export const onPageScroll = (callback: (position: { scrollTop: number }) => unknown) => addHandler('scroll', callback)
export const onReachBottom = (callback: () => unknown) => addHandler('reachBottom', callback)

/** The loading indicator of the pull-down stays until the returned promise settles. */
export const onPullDownRefresh = (callback: () => unknown) => addHandler('pullDown', callback)

/** Runs on a tap on one of the buttons at the right of the title bar, with the button's index. */
export const onTitleButton = (callback: (index: number) => unknown) => addHandler('titleButton', callback)

/**
 * Runs on the phone's back key, the title bar's back button and the browser's back. Return true to stay on the page.
 */
export function onBackPress(callback: () => boolean | void) {
  const { backHandlers } = usePage()
  backHandlers.push(callback)
  onScopeDispose(() => {
    backHandlers.splice(backHandlers.indexOf(callback), 1)
  })
}

/** While `warning` returns a text, the app asks the user before it reloads. */
export function warnBeforeReload(warning: GetReloadWarning) {
  const { reloadWarnings } = usePage()
  reloadWarnings.add(warning)
  onScopeDispose(() => reloadWarnings.delete(warning))
}

function addHandler<K extends keyof PageEvents>(event: K, handler: EventHandler<PageEvents[K]>) {
  const handlers = usePage().handlers[event]
  handlers.add(handler)
  onScopeDispose(() => handlers.delete(handler))
}
