import { ref } from 'vue'

/** In px: a finger that moves less only taps. */
const TAP = 8
/** A swipe turns the page when it has come this far, or is a flick. */
const FAR = 0.2
const FLICK = { px: 30, ms: 250 }
/** Past either end the page follows the finger only so much. */
const STIFF = 0.25
/** A wheel or touchpad keeps sending after the hand has stopped: only a pause begins a new turn. */
const WHEEL_PAUSE_MS = 160

export type Direction = 1 | -1

/** Turns fingers, mice, wheels and arrow keys into single steps up and down. `on` goes to the box that is swiped. */
export function useSwipe(has: (direction: Direction) => boolean, turn: (direction: Direction) => void) {
  /** How far the page is pulled, in px. */
  const pulled = ref(0)
  let start: { y: number; time: number } | undefined
  let swiped = false
  let lastWheel = -Infinity
  const directionOf = (way: number): Direction => (way < 0 ? 1 : -1)

  function pointerdown({ isPrimary, button, clientY, timeStamp }: PointerEvent) {
    if (!isPrimary || button !== 0) return
    start = { y: clientY, time: timeStamp }
    swiped = false
  }

  function pointermove({ isPrimary, clientY, pointerId, currentTarget }: PointerEvent) {
    if (!start || !isPrimary) return
    const way = clientY - start.y
    if (!swiped && Math.abs(way) < TAP) return
    // From here on the box has the pointer, so that letting go taps no button.
    if (!swiped) (currentTarget as HTMLElement).setPointerCapture(pointerId)
    swiped = true
    pulled.value = has(directionOf(way)) ? way : way * STIFF
  }

  function letGo() {
    start = undefined
    pulled.value = 0
  }

  function pointerup({ isPrimary, clientY, timeStamp, currentTarget }: PointerEvent) {
    if (!start || !isPrimary) return
    const way = clientY - start.y
    const isFlick = Math.abs(way) > FLICK.px && timeStamp - start.time < FLICK.ms
    letGo()
    if (isFlick || Math.abs(way) > (currentTarget as HTMLElement).clientHeight * FAR) turn(directionOf(way))
  }

  function wheel({ deltaY, timeStamp }: WheelEvent) {
    if (!deltaY) return
    if (timeStamp - lastWheel > WHEEL_PAUSE_MS) turn(directionOf(-deltaY))
    lastWheel = timeStamp
  }

  function keydown({ key }: KeyboardEvent) {
    if (key === 'ArrowDown') turn(1)
    if (key === 'ArrowUp') turn(-1)
  }

  return { pulled, on: { pointerdown, pointermove, pointerup, pointercancel: letGo, wheel, keydown } }
}
