import { shallowRef } from 'vue'
import { clamp } from '@/utils/numbers'

type SwipeKind = 'brightness' | 'volume' | 'position'
interface Swipe {
  kind: SwipeKind
  /** From 0 to 1. */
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
  onMove(swipe: Swipe): void
  onEnd(swipe: Swipe): void
  onTap(): void
}

/**
 * Recognizes swipes on a video. A vertical swipe changes the brightness on the left half, and the volume on the right half. A
 * horizontal swipe changes the position. Returns the current swipe, and the listeners for the element that lies on the video.
 */
export function useSwipes({ getLevel, getDuration, onMove, onEnd, onTap }: SwipeOptions) {
  const swipe = shallowRef<Swipe>()
  let start: { x: number; y: number; level: number } | undefined

  function stop() {
    start = undefined
    swipe.value = undefined
  }

  // In full screen, CSS turns the video by 90 degrees. Offsets turn with the video, while client coordinates don't.
  const pointerListeners = {
    pointerdown({ offsetX, offsetY, currentTarget, pointerId }: PointerEvent) {
      const surface = currentTarget as HTMLElement
      surface.setPointerCapture(pointerId)
      start = { x: offsetX, y: offsetY, level: 0 }
    },
    pointermove({ offsetX, offsetY, currentTarget }: PointerEvent) {
      if (!start) return
      const { clientWidth, clientHeight } = currentTarget as HTMLElement
      const distanceRight = offsetX - start.x
      const distanceUp = start.y - offsetY
      let kind = swipe.value?.kind
      if (!kind) {
        if (Math.hypot(distanceRight, distanceUp) < MIN_SWIPE_PX) return
        const isHorizontal = Math.abs(distanceRight) > Math.abs(distanceUp)
        const isOnLeftHalf = start.x < clientWidth / 2
        if (isHorizontal) kind = 'position'
        else kind = isOnLeftHalf ? 'brightness' : 'volume'
        if (kind === 'position' && !getDuration()) return stop()
        start.level = getLevel(kind)
      }
      const change =
        kind === 'position'
          ? ((distanceRight / clientWidth) * SECONDS_PER_WIDTH) / getDuration()
          : distanceUp / clientHeight
      swipe.value = { kind, level: clamp(start.level + change, 0, 1) }
      onMove(swipe.value)
    },
    pointerup() {
      if (swipe.value) onEnd(swipe.value)
      else if (start) onTap()
      stop()
    },
    pointercancel: stop,
  }
  return { swipe, pointerListeners }
}
