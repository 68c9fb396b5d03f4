import { shallowRef } from 'vue'
import { clamp } from '@/utils/numbers'

type SwipeKind = 'brightness' | 'volume' | 'position'
interface Swipe {
  kind: SwipeKind
  /** From 0 to 1. For a position, this is the share of the video's duration. */
  level: number
}

/** A shorter movement counts as a tap. */
const MIN_SWIPE_PX = 10
/** By how much a swipe across the whole width changes the position. */
const SECONDS_PER_WIDTH = 90

interface SwipeOptions {
  /** Returns the level at which a swipe starts. */
  getLevel(kind: SwipeKind): number
  /** Returns the duration of the video in seconds, or 0 as long as the user can't seek. */
  getDuration(): number
  /** Runs for every movement of a swipe. */
  onMove(swipe: Swipe): void
  /** Runs when the user lifts the finger after a swipe. */
  onEnd(swipe: Swipe): void
  onTap(): void
}

/**
 * Recognizes swipes on a video. A vertical swipe changes the brightness on the left half, and the volume on the right
 * half. A horizontal swipe changes the position. Returns the current swipe, and the listeners for the element that
 * covers the video.
 */
export function useSwipes({ getLevel, getDuration, onMove, onEnd, onTap }: SwipeOptions) {
  const swipe = shallowRef<Swipe>()
  /** Where the finger went down. `level` is the level at that moment, once the kind of the swipe is known. */
  let start: { x: number; y: number; level: number } | undefined

  function stop() {
    start = undefined
    swipe.value = undefined
  }

  // In full screen, CSS turns the video by 90 degrees. Offsets turn with the video, while client coordinates don't.
  // Only the first finger on the screen is primary. All others are ignored.
  const pointerListeners = {
    pointerdown({ offsetX, offsetY, currentTarget, pointerId, isPrimary }: PointerEvent) {
      if (!isPrimary) return
      const surface = currentTarget as HTMLElement
      surface.setPointerCapture(pointerId)
      start = { x: offsetX, y: offsetY, level: 0 }
    },
    pointermove({ offsetX, offsetY, currentTarget, isPrimary }: PointerEvent) {
      if (!start || !isPrimary) return
      const { clientWidth, clientHeight } = currentTarget as HTMLElement
      const distanceRight = offsetX - start.x
      const distanceUp = start.y - offsetY
      const isOnLeftHalf = start.x < clientWidth / 2
      const kind = swipe.value?.kind ?? detectKind(distanceRight, distanceUp, isOnLeftHalf)
      if (!kind) return
      if (kind === 'position' && !getDuration()) return stop()

      const hasJustStarted = !swipe.value
      if (hasJustStarted) start.level = getLevel(kind)
      const secondsMoved = (distanceRight / clientWidth) * SECONDS_PER_WIDTH
      const change = kind === 'position' ? secondsMoved / getDuration() : distanceUp / clientHeight
      swipe.value = { kind, level: clamp(start.level + change, 0, 1) }
      onMove(swipe.value)
    },
    pointerup({ isPrimary }: PointerEvent) {
      if (!start || !isPrimary) return
      if (swipe.value) onEnd(swipe.value)
      else onTap()
      stop()
    },
    pointercancel({ isPrimary }: PointerEvent) {
      if (isPrimary) stop()
    },
  }
  return { swipe, pointerListeners }
}

/** Returns `undefined` as long as the movement may still be a tap. */
function detectKind(distanceRight: number, distanceUp: number, isOnLeftHalf: boolean): SwipeKind | undefined {
  if (Math.hypot(distanceRight, distanceUp) < MIN_SWIPE_PX) return undefined
  if (Math.abs(distanceRight) > Math.abs(distanceUp)) return 'position'
  return isOnLeftHalf ? 'brightness' : 'volume'
}
