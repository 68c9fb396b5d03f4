import { reactive, shallowReactive, type Component } from 'vue'
import type { PageOptions } from './pageTable'
import type { Route } from './route'

/** The events of a page, with the value that each passes to its handlers. */
export interface PageEvents {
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
export type EventHandler<T> = (detail: T) => unknown
type EventHandlers = { [K in keyof PageEvents]: Set<EventHandler<PageEvents[K]>> }

/**
 * Returns a warning about what the user would lose if the app reloaded now, such as "已选的图片不会保留". Returns
 * `undefined` or `false` if there is nothing to lose.
 */
export type GetReloadWarning = () => string | undefined | false

/** A page that is open, or still sliding out. Of its fields, only `options` and `view` are reactive. */
export interface Page extends Route {
  /** Identifies the page among all that were opened. */
  key: number
  /** A copy of the options in the page table. The title bar follows every change. */
  options: PageOptions
  view: {
    component?: Component
    /**
     * - `loading`: the page's code is being loaded.
     * - `loaded`: the page is being rendered, or was rendered.
     * - `missing`: the app has no code for this route.
     * - `failed`: the page's code could not be loaded. The user can retry.
     * - `broken`: the page threw an error while it was rendered. The user can retry.
     */
    state: 'loading' | 'loaded' | 'missing' | 'failed' | 'broken'
    /** The slide animation: the page enters, leaves, or doesn't move. */
    motion: 'in' | 'out' | 'rest'
    /** Whether the page is on top, and the app in the foreground. */
    isVisible: boolean
    /** Whether the page is rendered, and all its `onMounted` hooks have run. */
    isMounted: boolean
    /** Whether the page has left the stack. Its component stays until the slide animation ends. */
    isClosed: boolean
    /** Whether the page is drawn without colors, except for its tab bar. */
    isGray: boolean
  }
  /** The element in which the page's content scrolls. */
  scroller?: HTMLElement
  /** What the page's component exposes with `defineExpose`, for the page above it. */
  exposed?: Record<string, unknown>
  handlers: EventHandlers
  /**
   * Called on a back press, starting with the one that was added last. If one returns true, the page stays and the
   * others aren't called.
   */
  backHandlers: Set<() => boolean | void>
  reloadWarnings: Set<GetReloadWarning>
}

let lastKey = 0

/**
 * Creates a page that isn't in the stack yet. It keeps `options` and may change them, so each page needs its own
 * object.
 */
export function createPage(route: Route, options: PageOptions): Page {
  return {
    ...route,
    key: ++lastKey,
    options: reactive(options),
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
    backHandlers: new Set(),
    reloadWarnings: new Set(),
  }
}

/**
 * Calls the page's handlers for an event, and resolves once all have finished. Their errors are only logged. Most events
 * have no `detail`.
 */
export async function emitPageEvent<K extends keyof PageEvents>(page: Page, event: K, detail?: PageEvents[K]) {
  async function runHandler(handler: EventHandler<PageEvents[K]>) {
    try {
      await handler(detail as PageEvents[K])
    } catch (error) {
      console.error(error)
    }
  }
  await Promise.all([...page.handlers[event]].map(runHandler))
}

/**
 * Stores the element in which the page scrolls. `PageFrame.vue` can't do so itself, because it must not change its
 * props.
 */
export function setScroller(page: Page, scroller: HTMLElement) {
  page.scroller = scroller
}

/** Stores what the page's component exposes. Like `setScroller`, this is a function for `PageFrame.vue`. */
export function setExposed(page: Page, exposed: Page['exposed']) {
  page.exposed = exposed
}
