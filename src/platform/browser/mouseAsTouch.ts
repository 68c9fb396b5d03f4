/**
 * Turns mouse events into touch events, because Vant's components only listen to touches. Import this file for its
 * effect, wherever such a component has to be swiped or tapped with a mouse.
 */

const TOUCH_EVENTS = {
  pointerdown: 'touchstart',
  pointermove: 'touchmove',
  pointerup: 'touchend',
  pointercancel: 'touchcancel',
} as const
type PointerEventName = keyof typeof TOUCH_EVENTS

/** The element on which the mouse button was pressed. As in a touch, it receives all events until the end. */
let target: EventTarget | null = null

function dispatchTouchEvent(event: PointerEvent) {
  if (event.pointerType !== 'mouse') return
  const name = event.type as PointerEventName
  const isLeftButton = event.button === 0
  if (name === 'pointerdown') target = isLeftButton ? event.target : null
  if (!target) return

  const isEnd = name === 'pointerup' || name === 'pointercancel'
  const { clientX, clientY, pageX, pageY, screenX, screenY } = event
  const touch = { identifier: 0, target, clientX, clientY, pageX, pageY, screenX, screenY }
  const touches = isEnd ? [] : [touch]
  const touchEvent = new Event(TOUCH_EVENTS[name], { bubbles: true, cancelable: true })
  target.dispatchEvent(Object.assign(touchEvent, { touches, targetTouches: touches, changedTouches: [touch] }))
  if (isEnd) target = null
}

for (const name of Object.keys(TOUCH_EVENTS) as PointerEventName[]) addEventListener(name, dispatchTouchEvent, true)
