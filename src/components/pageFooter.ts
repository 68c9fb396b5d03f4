import { onMounted, onScopeDispose, shallowReactive, shallowRef, type ShallowRef } from 'vue'
import { usePage, type Page } from '@/navigation'

/**
 * What covers the bottom of a page: a fixed bar, such as one with a pay button, and the mini player for audio. Floating
 * buttons stay above both, and a focused text field is scrolled out from under them.
 */
interface PageFooter {
  /** In px. `useFooterBar` keeps it up to date. */
  barHeight: number
  /**
   * Distance of the mini player's upper edge from the bottom, as a CSS length. The mini player (`GlobalAudio`) sets it.
   * Missing while there is no player.
   */
  playerTop?: string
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

/**
 * Returns the CSS `bottom` of a floating button. The button is `rpx` above the phone's home indicator (100 rpx are 1
 * rem), or higher if the mini player would cover it.
 */
export function getBottomAbovePlayer({ playerTop = '0px' }: PageFooter, rpx: number): string {
  return `max(${rpx / 100}rem + var(--bottom-inset), ${playerTop})`
}
