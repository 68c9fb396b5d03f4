import { shallowReactive } from 'vue'
import { usePage, type Page } from '@/navigation'

/** What stands at the foot of a page says how far up it reaches, so that what floats there keeps above it. */
interface Foot {
  /** The height of the page's bar, in px. */
  bar: number
  /** The upper edge of the mini player as a CSS length, while there is one. */
  player?: string
}

const feet = new WeakMap<Page, Foot>()

export function useFoot(): Foot {
  const page = usePage()
  if (!feet.has(page)) feet.set(page, shallowReactive({ bar: 0 }))
  return feet.get(page)!
}

/** The `bottom` of a floating button: `rpx` above the home indicator, or higher where the mini player is in the way. */
export const clearOfPlayer = ({ player = '0px' }: Foot, rpx: number) =>
  `max(${rpx / 100}rem + var(--bottom-inset), ${player})`
