import { ref } from 'vue'

/** A finger that moves less than this taps. */
const MIN_DRAG_PX = 8
/** A swipe changes the page if it is this long, relative to the height of the element, or if it is a flick. */
const MIN_SWIPE_RATIO = 0.2
const MIN_FLICK_PX = 30
const MAX_FLICK_MS = 250
/** Where there is no further page, the current one follows the finger by this part of its movement only. */
const END_RESISTANCE = 0.25
/** A wheel or touchpad goes on sending events after the user has stopped. Only after such a pause, they change the page again. */
const MIN_WHEEL_PAUSE_MS = 160

/** 1 leads to the next page, -1 to the previous one. */
export type Direction = 1 | -1

/**
 * Changes vertical pages by fingers, mouse, wheel and arrow keys, one page at a time. `listeners` belong to the element that
 * is swiped, and `dragOffset` says how far the finger is moving the page.
 */
export function useSwipe(hasPage: (direction: Direction) => boolean, changePage: (direction: Direction) => void) {
  /** In px, negative upwards. */
  const dragOffset = ref(0)
  let dragStart: { y: number; time: number } | undefined
  let isDragging = false
  let lastWheelAt = -Infinity

  /** Moving the finger up leads to the next page. */
  const toDirection = (distance: number): Direction => (distance < 0 ? 1 : -1)

  function endDrag() {
    dragStart = undefined
    dragOffset.value = 0
  }

  const listeners = {
    pointerdown({ isPrimary, button, clientY, timeStamp }: PointerEvent) {
      if (!isPrimary || button !== 0) return
      dragStart = { y: clientY, time: timeStamp }
      isDragging = false
    },

    pointermove({ isPrimary, clientY, pointerId, currentTarget }: PointerEvent) {
      if (!dragStart || !isPrimary) return
      const distance = clientY - dragStart.y
      if (!isDragging) {
        if (Math.abs(distance) < MIN_DRAG_PX) return
        isDragging = true
        // So that no button is clicked when the finger is lifted.
        const element = currentTarget as HTMLElement
        element.setPointerCapture(pointerId)
      }
      dragOffset.value = hasPage(toDirection(distance)) ? distance : distance * END_RESISTANCE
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
      if (timeStamp - lastWheelAt > MIN_WHEEL_PAUSE_MS) changePage(deltaY > 0 ? 1 : -1)
      lastWheelAt = timeStamp
    },

    keydown({ key }: KeyboardEvent) {
      if (key === 'ArrowDown') changePage(1)
      if (key === 'ArrowUp') changePage(-1)
    },
  }

  return { dragOffset, listeners }
}
