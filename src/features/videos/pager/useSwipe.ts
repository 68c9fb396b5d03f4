import { ref } from 'vue'

/** A shorter movement counts as a tap. */
const MIN_DRAG_PX = 8
/** A swipe changes the page if it is this long, relative to the height of the element, or if it is a flick. */
const MIN_SWIPE_RATIO = 0.2
const MIN_FLICK_PX = 30
const MAX_FLICK_MS = 250
/** Where no further page follows, the current page moves only by this fraction of the finger's movement. */
const END_DRAG_RATIO = 0.25
/**
 * Wheels and touchpads still send events after the user has stopped. Another page only follows after a pause of this
 * length.
 */
const MIN_WHEEL_PAUSE_MS = 160

export const NEXT = 1
export const PREVIOUS = -1
/** What to add to the index of the current page. */
export type Direction = typeof NEXT | typeof PREVIOUS

/**
 * Lets the user change vertical pages by finger, mouse, wheel and arrow keys, one page at a time. Attach `listeners` to
 * the element that the user swipes, and move the pages by `dragOffset`.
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

  /** Moving the finger up leads to the next page. */
  const toDirection = (distance: number): Direction => (distance < 0 ? NEXT : PREVIOUS)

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
      const distance = clientY - dragStart.y
      if (!isDragging) {
        if (Math.abs(distance) < MIN_DRAG_PX) return
        isDragging = true
        const element = currentTarget as HTMLElement
        // Otherwise the browser would click a button if the user lifts the finger on it.
        element.setPointerCapture(pointerId)
      }
      dragOffset.value = hasPage(toDirection(distance)) ? distance : distance * END_DRAG_RATIO
    },

    pointerup({ isPrimary, clientY, timeStamp, currentTarget }: PointerEvent) {
      if (!dragStart || !isPrimary) return
      const distance = clientY - dragStart.y
      const isFlick = Math.abs(distance) > MIN_FLICK_PX && timeStamp - dragStart.time < MAX_FLICK_MS
      const { clientHeight } = currentTarget as HTMLElement
      endDrag()
      if (isFlick || Math.abs(distance) > clientHeight * MIN_SWIPE_RATIO) changePage(toDirection(distance))
    },

    pointercancel: endDrag,

    wheel({ deltaY, timeStamp }: WheelEvent) {
      if (!deltaY) return
      if (timeStamp - lastWheelAt > MIN_WHEEL_PAUSE_MS) changePage(deltaY > 0 ? NEXT : PREVIOUS)
      lastWheelAt = timeStamp
    },

    keydown({ key }: KeyboardEvent) {
      if (key === 'ArrowDown') changePage(NEXT)
      if (key === 'ArrowUp') changePage(PREVIOUS)
    },
  }

  return { dragOffset, listeners }
}
