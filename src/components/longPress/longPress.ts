const LONG_PRESS_MS = 350

/** If the finger moves further than this, the user is scrolling or dragging. */
const MAX_MOVE_PX = 10

/** When the finger is lifted, the browser sends a click within this time. */
const MAX_CLICK_DELAY_MS = 200

// The state is shared by all elements, because the user presses only one of them at a time.
let longPressTimer: ReturnType<typeof setTimeout> | undefined
let startPoint = { x: 0, y: 0 }

/** Whether the current press is long. Stays true until the click that follows it has passed. */
let isLongPress = false

/**
 * Runs `onLongPress` when the user holds an element for a while, or clicks it with the right mouse button.
 *
 * When the finger is lifted, the browser also sends a click, but no element receives it. It would often hit another
 * one: a popup that the long press has opened, or a row that its menu has moved.
 *
 *     <Avatar v-bind="createLongPressHandlers(openMenu)" @click="openProfile" />
 */
export const createLongPressHandlers = (onLongPress: () => void) => ({
  onPointerdown({ button, clientX, clientY }: PointerEvent) {
    if (button !== 0) return
    startPoint = { x: clientX, y: clientY }
    clearTimeout(longPressTimer)
    longPressTimer = setTimeout(() => {
      isLongPress = true
      // The next press has a click of its own, which counts. A phone may send no click after a long press.
      window.addEventListener('pointerdown', forgetLongPress, { capture: true, once: true })
      onLongPress()
    }, LONG_PRESS_MS)
    window.addEventListener('pointerup', endPress)
    window.addEventListener('pointercancel', endPress)
  },
  onPointermove({ clientX, clientY }: PointerEvent) {
    const distance = Math.hypot(clientX - startPoint.x, clientY - startPoint.y)
    if (distance > MAX_MOVE_PX) clearTimeout(longPressTimer)
  },
  onContextmenu(event: MouseEvent) {
    event.preventDefault() // Keeps the browser's own menu closed.
    // Phones send this event after a long press, too. Then the timer has already called `onLongPress`.
    const isRightClick = event.button === 2
    if (isRightClick && !isLongPress) onLongPress()
  },
})

function endPress() {
  clearTimeout(longPressTimer)
  window.removeEventListener('pointerup', endPress)
  window.removeEventListener('pointercancel', endPress)
  if (!isLongPress) return
  window.addEventListener('click', stopClick, { capture: true, once: true })
  setTimeout(forgetLongPress, MAX_CLICK_DELAY_MS)
}

function forgetLongPress() {
  isLongPress = false
  window.removeEventListener('click', stopClick, { capture: true })
}

function stopClick(event: MouseEvent) {
  event.stopPropagation()
  event.preventDefault()
}
