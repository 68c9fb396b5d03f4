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

/** What happens to a page, with what its handlers are told. */
interface Happenings {
  show: undefined
  ready: undefined
  hide: undefined
  unload: undefined
  scroll: { scrollTop: number }
  reachBottom: undefined
  pullDown: undefined
  titleButton: number
}
type Handler<T> = (detail: T) => unknown
type Handlers = { [K in keyof Happenings]: Set<Handler<Happenings[K]>> }

export interface Page extends Route {
  key: number
  /** The window's options; changing one changes the title bar at once. */
  options: PageOptions
  view: {
    component?: Component
    /** `failed`: its code didn't come. `missing`: it has none. `broken`: it threw while it was drawn. */
    state: 'loading' | 'ready' | 'failed' | 'missing' | 'broken'
    /** How it stands on the screen: on its way in or out, or at rest. */
    motion: 'in' | 'out' | 'rest'
    shown: boolean
    mounted: boolean
    gone: boolean
    /** A grey day: the whole frame loses its colours, and the tab bar keeps them. */
    grey: boolean
  }
  scroller?: HTMLElement
  /** What the page offers to the page above it. */
  offers?: Record<string, unknown>
  handlers: Handlers
  /** The last one to come is asked first; true holds the page. */
  backPress: Array<() => boolean | void>
  losses: Set<Loss>
}

/** What would be lost with the page, in words for the member: "已选的图片不会保留". Nothing where it loses nothing. */
export type Loss = () => string | undefined | false

let last = 0
export function createPage(route: Route, options: PageOptions): Page {
  return {
    ...route,
    key: ++last,
    options: reactive({ ...options }),
    view: shallowReactive({
      state: 'loading',
      motion: 'rest',
      shown: false,
      mounted: false,
      gone: false,
      grey: false,
    }) as Page['view'],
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
    backPress: [],
    losses: new Set(),
  }
}

/** Tells a page's handlers; one that fails doesn't keep the others from hearing it. */
export function tell<K extends keyof Happenings>(page: Page, what: K, detail: Happenings[K]): Promise<unknown> {
  const runs = [...page.handlers[what]].map(async (heard) => heard(detail))
  for (const run of runs) run.catch((error) => console.error(error))
  return Promise.allSettled(runs)
}

const PAGE: InjectionKey<Page> = Symbol('page')
export const providePage = (page: Page) => provide(PAGE, page)

/** The page that a component stands on. */
export function usePage(): Page {
  const page = inject(PAGE)
  if (!page) throw new Error('This works only on a page.')
  return page
}

function on<K extends keyof Happenings>(what: K, heard: Handler<Happenings[K]>) {
  const page = usePage()
  page.handlers[what].add(heard)
  onScopeDispose(() => page.handlers[what].delete(heard))
}

/** Runs before the page is first drawn. */
export function onLoad(run: (query: Page['query']) => unknown) {
  const page = usePage()
  onBeforeMount(() => {
    run(page.query)
  })
}
export const onShow = (run: () => unknown) => on('show', run)
/** Every show but the first: the member comes back to the page, or to the app. */
export function onReturn(run: () => unknown) {
  let first = !usePage().view.shown // a part that is drawn later has missed the first
  onShow(() => {
    if (!first) run()
    first = false
  })
}
export const onReady = (run: () => unknown) => on('ready', run)
export const onHide = (run: () => unknown) => on('hide', run)
/** The page leaves for good; it gets no `onHide` before. */
export const onUnload = (run: () => unknown) => {
  const page = usePage()
  page.handlers.unload.add(run) // stays: the page's components end only after it has slid away
}
export const onPageScroll = (run: (at: { scrollTop: number }) => unknown) => on('scroll', run)
export const onReachBottom = (run: () => unknown) => on('reachBottom', run)
/** The pull-down's indicator stays until the returned promise settles. */
export const onPullDownRefresh = (run: () => unknown) => on('pullDown', run)
/** A tap on one of the title bar's right-hand buttons, by index. */
export const onTitleButton = (run: (index: number) => unknown) => on('titleButton', run)

/** Holds the phone's back key, the bar's back button and the browser's back while `run` answers true. */
export function onBackPress(run: () => boolean | void) {
  const page = usePage()
  page.backPress.push(run)
  onScopeDispose(() => {
    page.backPress.splice(page.backPress.indexOf(run), 1)
  })
}

/** A new start of the app asks first while `loss` answers something. */
export function mayLose(loss: Loss) {
  const { losses } = usePage()
  losses.add(loss)
  onScopeDispose(() => losses.delete(loss))
}

/** The frame tells its page what it scrolls in, and what the page exposes to the page above it. */
export const attachScroller = (page: Page, box: HTMLElement) => {
  page.scroller = box
}
export const attachOffers = (page: Page, offers: Page['offers']) => {
  page.offers = offers
}
