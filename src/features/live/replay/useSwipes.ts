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
  /** Returns the duration of the video in seconds, or 0 while it isn't known. Then the user can't seek. */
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
 * covers the video. That element needs `touch-action: none`, and must not have children.
 */
export function useSwipes({ getLevel, getDuration, onMove, onEnd, onTap }: SwipeOptions) {
  const swipe = shallowRef<Swipe>()
  /** Where the finger went down. */
  let start: { x: number; y: number } | undefined
  /** The level at the start of the swipe. Only valid during a swipe. */
  let startLevel = 0

  function stop() {
    start = undefined
    swipe.value = undefined
  }

  /** Returns by how much the level changes. */
  function getChange(kind: SwipeKind, deltaX: number, deltaUp: number, surface: HTMLElement): number {
    if (kind !== 'position') return deltaUp / surface.clientHeight
    const seconds = (deltaX / surface.clientWidth) * SECONDS_PER_WIDTH
    return seconds / getDuration()
  }

  // These use offsets, and not client coordinates: in full screen, CSS turns the video by 90 degrees, and only offsets
  // turn with it.
  const pointerListeners = {
    pointerdown({ offsetX, offsetY, currentTarget, pointerId, isPrimary }: PointerEvent) {
      if (!isPrimary) return // Only the first finger counts.
      const surface = currentTarget as HTMLElement
      surface.setPointerCapture(pointerId)
      start = { x: offsetX, y: offsetY }
    },
    pointermove({ offsetX, offsetY, currentTarget, isPrimary }: PointerEvent) {
      if (!start || !isPrimary) return
      const surface = currentTarget as HTMLElement
      const deltaX = offsetX - start.x
      const deltaUp = start.y - offsetY
      const isOnLeftHalf = start.x < surface.clientWidth / 2
      const kind = swipe.value?.kind ?? detectKind(deltaX, deltaUp, isOnLeftHalf)
      if (!kind) return
      if (kind === 'position' && !getDuration()) return stop()

      const hasJustStarted = !swipe.value
      if (hasJustStarted) startLevel = getLevel(kind)
      const level = startLevel + getChange(kind, deltaX, deltaUp, surface)
      swipe.value = { kind, level: clamp(level, 0, 1) }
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

/** Returns what the swipe changes, or `undefined` as long as the movement may still be a tap. */
function detectKind(deltaX: number, deltaUp: number, isOnLeftHalf: boolean): SwipeKind | undefined {
  if (Math.hypot(deltaX, deltaUp) < MIN_SWIPE_PX) return undefined
  if (Math.abs(deltaX) > Math.abs(deltaUp)) return 'position'
  return isOnLeftHalf ? 'brightness' : 'volume'
}
