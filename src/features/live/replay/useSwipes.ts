import { shallowRef } from 'vue'
import { clamp } from '@/utils/numbers'

type SwipeKind = 'brightness' | 'volume' | 'position'
interface Swipe {
  kind: SwipeKind
  /** From 0 to 1. */
  level: number
}

/** A finger that moves less than this, in px, taps. */
const MIN_SWIPE_DISTANCE = 10
/** How far a swipe across the whole width moves the position. */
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
 * Recognizes swipes on a video: up and down changes the brightness on the left half and the volume on the right, and
 * sideways changes the position. Returns the running swipe, and the listeners for the element above the video.
 */
export function useSwipes({ getLevel, getDuration, onMove, onEnd, onTap }: SwipeOptions) {
  const swipe = shallowRef<Swipe>()
  let start: { x: number; y: number; level: number } | undefined

  function stop() {
    start = undefined
    swipe.value = undefined
  }

  // These use offsets, because in full screen CSS turns the video. Offsets turn with it, while client coordinates don't.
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
        if (Math.hypot(distanceRight, distanceUp) < MIN_SWIPE_DISTANCE) return
        const isSideways = Math.abs(distanceRight) > Math.abs(distanceUp)
        const isOnLeftHalf = start.x < clientWidth / 2
        if (isSideways) kind = 'position'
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
