import { windowDefaults } from './appConfig'
import type { Page } from './page'
import { topPage } from './stack'

/** Replaces a page's title; without a page the top one's. */
export function setTitle(title: string, page: Page | undefined = topPage.value) {
  if (page) page.options.navigationBarTitleText = title
}

export const titleOf = (page: Page) => page.options.navigationBarTitleText ?? windowDefaults.navigationBarTitleText!

/** Scrolls a page to a height, or until an element stands at its top. */
export function scrollPageTo({ scroller: box }: Pick<Page, 'scroller'>, to: number | Element, smooth = true) {
  if (!box) return
  const top =
    typeof to === 'number' ? to : box.scrollTop + to.getBoundingClientRect().top - box.getBoundingClientRect().top
  if (smooth) glide(box, top)
  else box.scrollTop = top
}

const GLIDE_MS = 300
/** The browser's own smooth scrolling takes far longer over a long page. */
function glide(box: HTMLElement, top: number) {
  const way = box.scrollTop - top
  const begin = performance.now()
  const step = (now: number) => {
    const left = Math.max(0, 1 - (now - begin) / GLIDE_MS)
    box.scrollTop = top + way * left ** 3
    if (left > 0) requestAnimationFrame(step)
  }
  requestAnimationFrame(step)
}
