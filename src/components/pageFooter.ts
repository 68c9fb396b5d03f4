import { onMounted, onScopeDispose, shallowReactive, shallowRef, type ShallowRef } from 'vue'
import { usePage, type Page } from '@/navigation'

/**
 * What covers the bottom of a page: a fixed bar, such as one with a pay button, and above it the mini player for audio.
 * Floating buttons must not cover them, and a focused text field is scrolled out from under the bar.
 */
interface PageFooter {
  /** In px. `useFooterBar` keeps it up to date. */
  barHeight: number
  /**
   * The height up to the upper edge of the mini player, as a CSS length. It includes the bar. The mini player
   * (`GlobalAudio`) sets it, and it is missing while there is no player.
   */
  playerClearance?: string
}

const footers = new WeakMap<Page, PageFooter>()

/** Returns the footer of the page that contains the calling component. */
export const usePageFooter = () => getPageFooter(usePage())

export function getPageFooter(page: Page): PageFooter {
  const existing = footers.get(page)
  if (existing) return existing
  const footer: PageFooter = shallowReactive({ barHeight: 0 })
  footers.set(page, footer)
  return footer
}

/**
 * Registers an element as the fixed bar of its page until it is unmounted. Returns its height in px. A page can have
 * only one such bar at a time.
 */
export function useFooterBar(bar: Readonly<ShallowRef<HTMLElement | null>>) {
  const height = shallowRef(0)
  const footer = usePageFooter()
  const observer = new ResizeObserver(() => {
    const measuredHeight = bar.value?.offsetHeight
    // While another page covers this one, the bar measures 0. Using that would move the page's scroll position.
    if (!measuredHeight) return
    height.value = measuredHeight
    footer.barHeight = measuredHeight
  })
  onMounted(() => observer.observe(bar.value!, { box: 'border-box' }))
  onScopeDispose(() => {
    observer.disconnect()
    footer.barHeight = 0
  })
  return height
}

/**
 * Returns the CSS `bottom` of a floating button. `distanceRpx` is its distance from the bottom of the screen, including
 * the fixed bar. The button moves up if the mini player would cover it, and it always stays above the home indicator.
 */
export function getFloatingButtonBottom({ playerClearance = '0px' }: PageFooter, distanceRpx: number): string {
  const distanceRem = distanceRpx / 100
  return `max(${distanceRem}rem + var(--bottom-inset), ${playerClearance})`
}
