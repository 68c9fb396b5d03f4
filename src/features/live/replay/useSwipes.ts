import { shallowRef } from 'vue'
import { clamp } from '@/utils/numbers'

type SwipeKind = 'brightness' | 'volume' | 'position'
interface Swipe {
  kind: SwipeKind
  /** From 0 to 1. */
  level: number
}

/** In px: less is a tap by an unsteady finger. */
const SLACK = 10
/** A swipe across the whole film moves it by this much. */
const SECONDS_ACROSS = 90

interface SwipeOptions {
  levelOf(kind: SwipeKind): number
  /** 0 while the film can't be moved. */
  duration(): number
  moved(swipe: Swipe): void
  ended(swipe: Swipe): void
  tapped(): void
}

/** A finger on a film: up and down on the left for brightness, on the right for volume; sideways for the position. */
export function useSwipes({ levelOf, duration, moved, ended, tapped }: SwipeOptions) {
  const swipe = shallowRef<Swipe>()
  let from: { x: number; y: number; level: number } | undefined

  function stop() {
    from = swipe.value = undefined
  }

  // Offsets, since they turn with a film that lies on its side.
  const finger = {
    pointerdown({ offsetX, offsetY, currentTarget, pointerId }: PointerEvent) {
      const surface = currentTarget as HTMLElement
      surface.setPointerCapture(pointerId)
      from = { x: offsetX, y: offsetY, level: 0 }
    },
    pointermove({ offsetX, offsetY, currentTarget }: PointerEvent) {
      if (!from) return
      const { clientWidth, clientHeight } = currentTarget as HTMLElement
      const right = offsetX - from.x
      const up = from.y - offsetY
      let kind = swipe.value?.kind
      if (!kind) {
        if (Math.hypot(right, up) < SLACK) return
        kind = Math.abs(right) > Math.abs(up) ? 'position' : from.x < clientWidth / 2 ? 'brightness' : 'volume'
        if (kind === 'position' && !duration()) return stop()
        from.level = levelOf(kind)
      }
      const change = kind === 'position' ? ((right / clientWidth) * SECONDS_ACROSS) / duration() : up / clientHeight
      swipe.value = { kind, level: clamp(from.level + change, 0, 1) }
      moved(swipe.value)
    },
    pointerup() {
      if (swipe.value) ended(swipe.value)
      else if (from) tapped()
      stop()
    },
    pointercancel: stop,
  }
  return { swipe, finger }
}
