import type { Page } from '@/navigation'

const MS = 300

/** The browser's own smooth scrolling takes far longer over a long page. */
export function scrollToTop({ scroller }: Page) {
  if (!scroller) return
  const from = scroller.scrollTop, begin = performance.now()
  const step = (now: number) => {
    const left = Math.max(0, 1 - (now - begin) / MS)
    scroller.scrollTop = from * left ** 3
    if (left > 0) requestAnimationFrame(step)
  }
  requestAnimationFrame(step)
}
