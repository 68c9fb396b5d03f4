import { computed, watchEffect } from 'vue'
import { useFooterSize } from '@/components/pageFooter'
import { tabBar, usePage } from '@/navigation'
import { player } from '@/store/player'

const HEIGHT = '1.7rem'

/** The mini player has a transparent edge of this width, which is a part of the distance that the page sets. */
const PADDING_PX = 10

/**
 * Places the mini player above the page's `FixedBar`, or in the given distance from the bottom of the page. Returns its
 * styles, and tells the page's footer how much space the mini player takes up.
 */
export function usePlayerPosition(getBottomPx: () => number) {
  const page = usePage()
  const footer = useFooterSize()

  const bottom = computed(() => {
    // The tab bar already keeps the page clear of the phone's home indicator.
    const isAboveTabBar = page.options.isTabBar && tabBar.isVisible
    const pageBottom = isAboveTabBar ? '0px' : 'var(--bottom-inset)'
    return `max(${pageBottom} + ${getBottomPx() - PADDING_PX}px, ${footer.barHeightPx}px)`
  })
  watchEffect(() => {
    footer.playerClearance = player.item ? `calc(${bottom.value} + ${HEIGHT})` : undefined
  })
  return computed(() => ({ bottom: bottom.value, height: HEIGHT }))
}
