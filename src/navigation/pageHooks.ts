/**
 * Lifecycle and event hooks for the components of a page. Call them during setup. When a component is unmounted, its
 * handlers are removed, except for those of `onUnload`.
 */

import { inject, onBeforeMount, onScopeDispose, provide, type InjectionKey } from 'vue'
import type { EventHandler, GetReloadWarning, Page, PageEvents } from './page'

const PAGE: InjectionKey<Page> = Symbol('page')
export const providePage = (page: Page) => provide(PAGE, page)

/** The page that contains the calling component. */
export function usePage(): Page {
  const page = inject(PAGE)
  if (!page) throw new Error('usePage() was called outside of a page.')
  return page
}

/** Runs once, before the calling component is rendered, with the query of its page. */
export function onLoad(callback: (query: Page['query']) => unknown) {
  const page = usePage()
  // The callback must not run immediately, because it may use variables that the component's setup declares further
  // down.
  onBeforeMount(() => {
    callback(page.query)
  })
}

/** Runs whenever the page becomes visible: when it is opened, and when the user returns to it or to the app. */
export const onShow = (callback: () => unknown) => addHandler('show', callback)

/** Runs when the user returns to the page or to the app, but not when the page is opened. */
export function onReturn(callback: () => unknown) {
  // The first `show` event of a new page is its opening, not a return. A component that is added to a page later has
  // already missed that event.
  let isPageOpening = !usePage().view.isMounted
  onShow(() => {
    if (!isPageOpening) callback()
    isPageOpening = false
  })
}

/** Runs once the page is mounted, after its first `onShow`. */
export const onReady = (callback: () => unknown) => addHandler('ready', callback)

/** Runs when another page covers this one, or when the app goes to the background. */
export const onHide = (callback: () => unknown) => addHandler('hide', callback)

/** Runs when the page is closed. `onHide` doesn't run before it. */
export function onUnload(callback: () => unknown) {
  // The handler stays when its component is unmounted, because it may have to clean up after that component. If the
  // page mounts a component twice, the handlers of both run.
  usePage().handlers.unload.add(callback)
}

export const onPageScroll = (callback: (position: { scrollTop: number }) => unknown) => addHandler('scroll', callback)

/** Runs when the user has scrolled almost to the end of the page. */
export const onReachBottom = (callback: () => unknown) => addHandler('reachBottom', callback)

/** Runs when the user pulls the page down. The loading indicator stays until the returned promise settles. */
export const onPullDownRefresh = (callback: () => unknown) => addHandler('pullDown', callback)

/** Runs on a tap on one of the buttons at the right of the title bar, with the button's index. */
export const onTitleButton = (callback: (index: number) => unknown) => addHandler('titleButton', callback)

/**
 * Runs on the phone's back key, the title bar's back button and the browser's back button. Return true to stay on the
 * page. The handler that was added last runs first. If it returns true, the others don't run.
 */
export function onBackPress(callback: () => boolean | void) {
  const { backHandlers } = usePage()
  backHandlers.add(callback)
  onScopeDispose(() => backHandlers.delete(callback))
}

/** Warns the user before the app reloads, if `getWarning` returns a warning, and lets them cancel. */
export function warnBeforeReload(getWarning: GetReloadWarning) {
  const { reloadWarnings } = usePage()
  reloadWarnings.add(getWarning)
  onScopeDispose(() => reloadWarnings.delete(getWarning))
}

function addHandler<K extends keyof PageEvents>(event: K, handler: EventHandler<PageEvents[K]>) {
  const handlers = usePage().handlers[event]
  handlers.add(handler)
  onScopeDispose(() => handlers.delete(handler))
}
