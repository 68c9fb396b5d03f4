/**
 * Lets a laptop's mouse swipe and tap where the UI kit listens to fingers only.
 * Importing it is enough; real fingers aren't touched by it.
 */
const TOUCHES = {
  pointerdown: 'touchstart',
  pointermove: 'touchmove',
  pointerup: 'touchend',
  pointercancel: 'touchcancel',
} as const
type Kind = keyof typeof TOUCHES

let touched: EventTarget | null = null

function pass(event: PointerEvent) {
  if (event.pointerType !== 'mouse') return
  const kind = event.type as Kind
  const over = kind === 'pointerup' || kind === 'pointercancel'
  if (kind === 'pointerdown') touched = event.button === 0 ? event.target : null
  if (!touched) return
  const { clientX, clientY, pageX, pageY, screenX, screenY } = event
  const finger = { identifier: 0, target: touched, clientX, clientY, pageX, pageY, screenX, screenY }
  const touches = over ? [] : [finger]
  touched.dispatchEvent(
    Object.assign(new Event(TOUCHES[kind], { bubbles: true, cancelable: true }), {
      touches,
      targetTouches: touches,
      changedTouches: [finger],
    }),
  )
  if (over) touched = null
}

for (const kind of Object.keys(TOUCHES) as Kind[]) addEventListener(kind, pass, true)
