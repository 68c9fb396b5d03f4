import { onMounted, onScopeDispose, shallowReactive, shallowRef, type ShallowRef } from 'vue'
import { usePage, type Page } from '@/navigation'

/** What covers the bottom of a page. Floating buttons stay above it, and a focused text field is scrolled clear of it. */
interface PageFooter {
  /** Height of the page's fixed bar, in px. */
  barHeight: number
  /** Distance of the mini player's upper edge from the bottom, as a CSS length. Missing while there is no player. */
  playerTop?: string
}

const footers = new WeakMap<Page, PageFooter>()

export const usePageFooter = () => getPageFooter(usePage())

export function getPageFooter(page: Page): PageFooter {
  const existing = footers.get(page)
  if (existing) return existing
  const footer: PageFooter = shallowReactive({ barHeight: 0 })
  footers.set(page, footer)
  return footer
}

/** Registers an element as the fixed bar of its page until it is unmounted. Returns its height in px. */
export function useFooterBar(bar: Readonly<ShallowRef<HTMLElement | null>>) {
  const height = shallowRef(0)
  const footer = usePageFooter()
  const observer = new ResizeObserver(() => {
    // While another page covers this one, the bar measures 0. Using that would move the page's scroll position.
    height.value = bar.value?.offsetHeight || height.value
    footer.barHeight = height.value
  })
  onMounted(() => observer.observe(bar.value!, { box: 'border-box' }))
  onScopeDispose(() => {
    observer.disconnect()
    footer.barHeight = 0
  })
  return height
}

/** The CSS `bottom` of a floating button: `rpx` above the home indicator, or higher if the mini player would cover it. */
export function getBottomAbovePlayer({ playerTop = '0px' }: PageFooter, rpx: number): string {
  return `max(${rpx / 100}rem + var(--bottom-inset), ${playerTop})`
}
