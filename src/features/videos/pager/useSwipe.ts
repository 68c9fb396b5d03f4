import { ref } from 'vue'

/** A shorter movement counts as a tap. */
const MIN_DRAG_PX = 8

/** A slow drag changes the page if it covers at least this share of the element's height. */
const MIN_SWIPE_RATIO = 0.2

/** A flick, which is a short and fast drag, also changes the page. */
const MIN_FLICK_PX = 30
const MAX_FLICK_MS = 250

/** Before the first page and after the last one, the current page follows the finger only by this fraction. */
const EDGE_RESISTANCE = 0.25

/**
 * Touchpads send many events for one gesture, and some of them after the user has stopped. Events with shorter pauses
 * belong to the same gesture, which changes only one page.
 */
const MIN_PAUSE_BETWEEN_WHEEL_GESTURES_MS = 160

export const NEXT = 1
export const PREVIOUS = -1

/** What to add to the index of the current page. */
export type Direction = typeof NEXT | typeof PREVIOUS

/**
 * Lets the user change vertical pages by finger, mouse, wheel and arrow keys. Attach `listeners` to the element that
 * the user swipes, and move the pages by `dragOffset`.
 *
 * `changePage` is also called where no further page follows, so that it can try again to load one.
 */
export function useSwipe(hasPage: (direction: Direction) => boolean, changePage: (direction: Direction) => void) {
  /** In px, negative upwards. */
  const dragOffset = ref(0)
  let dragStart: { y: number; time: number } | undefined
  /** Whether the finger has moved far enough since `dragStart`. */
  let isDragging = false
  let lastWheelAt = -Infinity

  /** Moving the finger up, which is a negative offset, leads to the next page. */
  const toDirection = (offsetY: number): Direction => (offsetY < 0 ? NEXT : PREVIOUS)

  function endDrag() {
    dragStart = undefined
    isDragging = false
    dragOffset.value = 0
  }

  const listeners = {
    pointerdown({ isPrimary, button, clientY, timeStamp }: PointerEvent) {
      if (!isPrimary || button !== 0) return
      dragStart = { y: clientY, time: timeStamp }
    },

    pointermove({ isPrimary, clientY, pointerId, currentTarget }: PointerEvent) {
      if (!dragStart || !isPrimary) return
      const offsetY = clientY - dragStart.y
      if (!isDragging) {
        if (Math.abs(offsetY) < MIN_DRAG_PX) return
        isDragging = true
        const element = currentTarget as HTMLElement
        // Keeps the browser from clicking a button if the finger is lifted on it.
        element.setPointerCapture(pointerId)
      }
      dragOffset.value = hasPage(toDirection(offsetY)) ? offsetY : offsetY * EDGE_RESISTANCE
    },

    pointerup({ isPrimary, clientY, timeStamp, currentTarget }: PointerEvent) {
      if (!dragStart || !isPrimary) return
      const offsetY = clientY - dragStart.y
      const isFlick = Math.abs(offsetY) > MIN_FLICK_PX && timeStamp - dragStart.time < MAX_FLICK_MS
      const { clientHeight } = currentTarget as HTMLElement
      endDrag()
      if (isFlick || Math.abs(offsetY) > clientHeight * MIN_SWIPE_RATIO) changePage(toDirection(offsetY))
    },

    pointercancel: endDrag,

    wheel({ deltaY, timeStamp }: WheelEvent) {
      if (!deltaY) return
      if (timeStamp - lastWheelAt > MIN_PAUSE_BETWEEN_WHEEL_GESTURES_MS) changePage(deltaY > 0 ? NEXT : PREVIOUS)
      lastWheelAt = timeStamp
    },

    keydown({ key }: KeyboardEvent) {
      if (key === 'ArrowDown') changePage(NEXT)
      if (key === 'ArrowUp') changePage(PREVIOUS)
    },
  }

  return { dragOffset, listeners }
}
