import { onMounted, onScopeDispose, shallowReactive, shallowRef, type ShallowRef } from 'vue'
import { usePage, type Page } from '@/navigation'

/** In the app's styles, 1rem is 100rpx. */
const RPX_PER_REM = 100

/**
 * How much of the bottom of a page is covered by a fixed bar, such as one with a pay button, and by the mini player
 * above it. Floating buttons keep clear of both, and a focused text field is scrolled out from under the bar.
 */
interface FooterSize {
  /** `useFixedBarHeight` keeps it up to date. It is 0 without a bar. */
  barHeightPx: number
  /**
   * The height up to the upper edge of the mini player, as a CSS length. It includes the bar. The mini player
   * (`GlobalAudio`) sets it, and it is missing while there is no player.
   */
  playerClearance?: string
}

const footers = new WeakMap<Page, FooterSize>()

/** Returns the measurements for the page that contains the calling component. They are reactive. */
export const useFooterSize = () => getFooterSize(usePage())

export function getFooterSize(page: Page): FooterSize {
  const existing = footers.get(page)
  if (existing) return existing
  const footer: FooterSize = shallowReactive({ barHeightPx: 0 })
  footers.set(page, footer)
  return footer
}

/**
 * Measures the fixed bar of a page until the calling component is unmounted. Returns a ref with the bar's height in px.
 * A page can have only one such bar at a time.
 */
export function useFixedBarHeight(bar: Readonly<ShallowRef<HTMLElement | null>>) {
  const heightPx = shallowRef(0)
  const footer = useFooterSize()
  const observer = new ResizeObserver(() => {
    const measuredHeight = bar.value?.offsetHeight
    // While another page covers this one, the bar measures 0. Using that would move the page's scroll position.
    if (!measuredHeight) return
    heightPx.value = measuredHeight
    footer.barHeightPx = measuredHeight
  })
  onMounted(() => observer.observe(bar.value!, { box: 'border-box' }))
  onScopeDispose(() => {
    observer.disconnect()
    footer.barHeightPx = 0
  })
  return heightPx
}

/**
 * Returns the CSS `bottom` of a floating button. `distanceRpx` is its distance from the bottom of the screen, so on a
 * page with a fixed bar the caller has to add the bar's height. The button moves up if the mini player would cover it,
 * and it always stays above the home indicator.
 */
export function getFloatingButtonBottom({ playerClearance = '0px' }: FooterSize, distanceRpx: number): string {
  const distanceRem = distanceRpx / RPX_PER_REM
  return `max(${distanceRem}rem + var(--bottom-inset), ${playerClearance})`
}
