import { computed, ref, type Ref } from 'vue'

/** After a flick, the offset moves on as far as the finger would have moved in this time. */
const GLIDE_MS = 140

/** If the finger rests for longer than this before it is lifted, it isn't a flick. */
const MAX_FLICK_PAUSE_MS = 80

/** Two events can arrive almost at the same time. A shorter interval would make the speed far too high. */
const MIN_EVENT_INTERVAL_MS = 8

/**
 * Lets the user drag `offset` along one axis, with a finger or the mouse. When they let go, `onRelease` gets the offset
 * at which the movement would end. Bind `listeners` to the element with `v-on`, and set its `touch-action` to `none`,
 * because otherwise the browser scrolls instead.
 */
export function useDrag(offset: Ref<number>, axis: 'clientX' | 'clientY', onRelease: (offset: number) => void) {
  const activePointerId = ref<number>()
  /** `speed` is in px per ms. */
  let lastMove = { position: 0, time: 0, speed: 0 }

  function endDrag(event: PointerEvent) {
    if (event.pointerId !== activePointerId.value) return
    activePointerId.value = undefined
    const isFlick = event.timeStamp - lastMove.time < MAX_FLICK_PAUSE_MS
    const glideDistance = isFlick ? lastMove.speed * GLIDE_MS : 0
    onRelease(offset.value + glideDistance)
  }

  const listeners = {
    pointerdown(event: PointerEvent) {
      const element = event.currentTarget as HTMLElement
      element.setPointerCapture(event.pointerId)
      activePointerId.value = event.pointerId
      lastMove = { position: event[axis], time: event.timeStamp, speed: 0 }
    },
    pointermove(event: PointerEvent) {
      if (event.pointerId !== activePointerId.value) return
      // As with scrolling, a movement to the left or up increases the offset.
      const offsetChange = lastMove.position - event[axis]
      const duration = Math.max(MIN_EVENT_INTERVAL_MS, event.timeStamp - lastMove.time)
      lastMove = { position: event[axis], time: event.timeStamp, speed: offsetChange / duration }
      offset.value += offsetChange
    },
    pointerup: endDrag,
    pointercancel: endDrag,
  }
  const isDragging = computed(() => activePointerId.value !== undefined)
  return { isDragging, listeners }
}
