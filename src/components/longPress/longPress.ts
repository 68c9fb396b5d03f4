const LONG_PRESS_MS = 350

/** If the finger moves further than this, the user is scrolling or dragging. */
const MAX_MOVE_PX = 10

/** When the finger is lifted, the browser sends a click within this time. */
const MAX_CLICK_DELAY_MS = 200

// The state is shared by all elements, because the user presses only one of them at a time.
let longPressTimer: ReturnType<typeof setTimeout> | undefined
let startPoint = { x: 0, y: 0 }

/** The element of the latest long press, until the click that follows it has passed. */
let longPressedElement: Element | undefined

/**
 * Runs `onLongPress` when the user holds an element for a while, or clicks it with the right mouse button.
 *
 * When the finger is lifted, the browser also sends a click. If the element reacts to clicks, stop this one on a
 * parent, which gets the click first with `capture`:
 *
 *     <div @click.capture="stopClickAfterLongPress">
 *       <p v-bind="createLongPressHandlers(openMenu)" @click="openPost">
 *     </div>
 */
export const createLongPressHandlers = (onLongPress: () => void) => ({
  onPointerdown({ button, clientX, clientY, currentTarget }: PointerEvent) {
    if (button !== 0) return
    startPoint = { x: clientX, y: clientY }
    clearTimeout(longPressTimer)
    longPressTimer = setTimeout(() => {
      longPressedElement = currentTarget as Element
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
    if (isRightClick && !longPressedElement) onLongPress()
  },
})

function endPress() {
  clearTimeout(longPressTimer)
  window.removeEventListener('pointerup', endPress)
  window.removeEventListener('pointercancel', endPress)
  window.addEventListener('click', stopClickOnNewLayer, { capture: true })
  // The click comes later, and `isClickAfterLongPress` still needs the element then.
  setTimeout(() => {
    longPressedElement = undefined
    window.removeEventListener('click', stopClickOnNewLayer, { capture: true })
  }, MAX_CLICK_DELAY_MS)
}

/**
 * If the long press has opened a popup, the click hits whatever part of the popup is under the finger. It must not
 * close the popup again, nor press one of its buttons.
 */
function stopClickOnNewLayer(event: MouseEvent) {
  const hitsOtherElement = longPressedElement && !longPressedElement.contains(event.target as Node)
  if (hitsOtherElement) event.stopPropagation()
}

/** Whether the browser has sent a click only because the finger was lifted after a long press. */
export const isClickAfterLongPress = (event: Event) => {
  const { clientX, clientY } = event as MouseEvent
  return longPressedElement !== undefined && Math.hypot(clientX - startPoint.x, clientY - startPoint.y) <= MAX_MOVE_PX
}

/**
 * Stops the click that the browser sends when the finger is lifted after a long press. Use it as the `@click.capture`
 * of a parent of the pressed element.
 */
export function stopClickAfterLongPress(event: Event) {
  if (isClickAfterLongPress(event)) event.stopPropagation()
}
