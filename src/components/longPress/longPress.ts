const LONG_PRESS_MS = 350
/** A finger that moves further than this scrolls or drags. */
const MAX_MOVE_PX = 10
/** The browser sends the click of a lifted finger within this time. */
const CLICK_DELAY_MS = 200

// The state is shared by all elements, because the user presses only one of them at a time.
let longPressTimer: ReturnType<typeof setTimeout> | undefined
let startPoint = { x: 0, y: 0 }
/** The element whose long press has been handled. It is reset after the finger's click. */
let pressedElement: Element | undefined

/**
 * Runs `onLongPress` when the user presses an element for a while, or clicks it with the right mouse button:
 *
 *     <p v-bind="createLongPressHandlers(openMenu)">
 *
 * When the finger is lifted, the browser sends a click too. If the element reacts to clicks, use
 * `stopClickAfterLongPress`.
 */
export const createLongPressHandlers = (onLongPress: () => void) => ({
  onPointerdown({ button, clientX, clientY, currentTarget }: PointerEvent) {
    if (button !== 0) return
    startPoint = { x: clientX, y: clientY }
    clearTimeout(longPressTimer)
    longPressTimer = setTimeout(() => {
      pressedElement = currentTarget as Element
      onLongPress()
    }, LONG_PRESS_MS)
    addEventListener('pointerup', endPress)
    addEventListener('pointercancel', endPress)
  },
  onPointermove({ clientX, clientY }: PointerEvent) {
    const distance = Math.hypot(clientX - startPoint.x, clientY - startPoint.y)
    if (distance > MAX_MOVE_PX) clearTimeout(longPressTimer)
  },
  // Phones send this event too, after a long press that the timer above has already handled.
  onContextmenu(event: MouseEvent) {
    event.preventDefault()
    const isRightButton = event.button === 2
    if (isRightButton && !pressedElement) onLongPress()
  },
})

function endPress() {
  clearTimeout(longPressTimer)
  removeEventListener('pointerup', endPress)
  removeEventListener('pointercancel', endPress)
  setTimeout(() => {
    pressedElement = undefined
  }, CLICK_DELAY_MS)
}

/** Whether a click comes from lifting the finger after a long press. The user didn't mean it as a tap. */
export const isClickAfterLongPress = ({ target }: Event) => Boolean(pressedElement?.contains(target as Node))

/** For `@click.capture` on an element that contains the pressed one. */
export function stopClickAfterLongPress(event: Event) {
  if (isClickAfterLongPress(event)) event.stopPropagation()
}
