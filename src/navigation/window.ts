import { defaultPageOptions } from './appConfig'
import type { Page } from './page'
import { topPage } from './stack'

/** How long smooth scrolling takes. */
const SCROLL_MS = 300

/** Changes the title in a page's title bar. */
export function setTitle(title: string, page: Page | undefined = topPage.value) {
  if (page) page.options.navigationBarTitleText = title
}

export const getPageTitle = (page: Page) =>
  page.options.navigationBarTitleText ?? defaultPageOptions.navigationBarTitleText!

/** Scrolls a page to an offset in px, or until an element is at the top. */
export function scrollPageTo({ scroller }: Pick<Page, 'scroller'>, target: number | Element, isSmooth = true) {
  if (!scroller) return
  const offset = typeof target === 'number' ? target : getOffset(target, scroller)
  if (isSmooth) scrollSmoothly(scroller, offset)
  else scroller.scrollTop = offset
}

/** How far the scroller has to be scrolled until the element is at its top. */
const getOffset = (element: Element, scroller: HTMLElement) =>
  scroller.scrollTop + element.getBoundingClientRect().top - scroller.getBoundingClientRect().top

/**
 * Scrolls with an animation. The browser's own smooth scrolling isn't used, because it takes far longer on a long page.
 */
function scrollSmoothly(scroller: HTMLElement, offset: number) {
  const distance = scroller.scrollTop - offset
  const startedAt = performance.now()
  const step = (now: number) => {
    const remaining = Math.max(0, 1 - (now - startedAt) / SCROLL_MS)
    scroller.scrollTop = offset + distance * remaining ** 3 // slows down towards the end
    if (remaining > 0) requestAnimationFrame(step)
  }
  requestAnimationFrame(step)
}
