import { onMounted, onScopeDispose, shallowReactive, shallowRef, type ShallowRef } from 'vue'
import { usePage, type Page } from '@/navigation'

/**
 * What stands at the foot of a page says how far up it reaches, so that what floats there keeps above it, and a field
 * that is typed in isn't covered.
 */
interface Foot {
  /** The height of the page's bar, in px. */
  bar: number
  /** The upper edge of the mini player as a CSS length, while there is one. */
  player?: string
}

const feet = new WeakMap<Page, Foot>()

export function footOf(page: Page): Foot {
  if (!feet.has(page)) feet.set(page, shallowReactive({ bar: 0 }))
  return feet.get(page)!
}
export const useFoot = () => footOf(usePage())

/** Makes an element the page's bar as long as it is there, and answers its height in px. */
export function useBar(bar: Readonly<ShallowRef<HTMLElement | null>>) {
  const height = shallowRef(0)
  const foot = useFoot()
  // A covered page measures nothing, and must keep its scroll position.
  const sizes = new ResizeObserver(() => {
    height.value = bar.value?.offsetHeight || height.value
    foot.bar = height.value
  })
  onMounted(() => sizes.observe(bar.value!, { box: 'border-box' }))
  onScopeDispose(() => {
    sizes.disconnect()
    foot.bar = 0
  })
  return height
}

/** The `bottom` of a floating button: `rpx` above the home indicator, or higher where the mini player is in the way. */
export const clearOfPlayer = ({ player = '0px' }: Foot, rpx: number) =>
  `max(${rpx / 100}rem + var(--bottom-inset), ${player})`
