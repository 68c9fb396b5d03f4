/**
 * The stack of open pages. The user sees the page on top, and the pages below keep their state. `navigate.ts` opens and
 * closes the pages.
 */

import { shallowReactive, shallowRef } from 'vue'
import { isAppInForeground, onForegroundChange } from '@/platform/appState'
import { emitPageEvent, type Page } from './page'

/** From the bottom to the top. Only `navigate.ts` changes it, and calls `updateVisiblePage` afterwards. */
export const stack = shallowReactive<Page[]>([])

/** The tab pages opened so far, by path. They stay alive while another tab is shown. */
export const tabPages = new Map<string, Page>()

/**
 * All pages that are in the document: the stack, the other tab pages, and closed pages. A closed page leaves the stack
 * immediately, but stays in the document until its slide animation has ended.
 */
export const renderedPages = shallowReactive<Page[]>([])
export const topPage = shallowRef<Page>()

/**
 * The page that the user sees behind the top page while the top page moves. `navigate.ts` sets it while the top page
 * slides in, and `EdgeSwipe.vue` while the top page follows the user's finger on iOS.
 */
export const revealedPage = shallowRef<Page>()

/**
 * Called on a back press before the handlers of the page on top. For a layer that covers whatever page is open. Like the
 * handlers of a page, they return true if the page must stay.
 */
export const appBackHandlers: Page['backHandlers'] = new Set()

export const getOpenPages = (): readonly Page[] => stack

/** The path of the top page, without its query. Empty before the first page opens. */
export const getCurrentPath = () => topPage.value?.path ?? ''
export const getPageBelow = (page: Page): Page | undefined => stack[stack.indexOf(page) - 1]

/**
 * Updates `topPage`, and sends `show` or `hide` to every page whose visibility has changed. Only the top page counts as
 * visible, and only while the app is in the foreground.
 */
export function updateVisiblePage() {
  topPage.value = stack.at(-1)
  for (const page of renderedPages) {
    const { view } = page
    if (view.isClosed || !view.isMounted) continue
    const isVisible = page === topPage.value && isAppInForeground()
    if (isVisible === view.isVisible) continue
    view.isVisible = isVisible
    void emitPageEvent(page, isVisible ? 'show' : 'hide')
  }
}
onForegroundChange(updateVisiblePage)
