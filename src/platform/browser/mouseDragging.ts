/**
 * Lets a mouse drag whatever scrolls horizontally, as a finger does. Such rows have no scrollbar, and few mice can
 * scroll sideways. Import this file for its effect.
 */

import './mouseAsTouch' // Vant's components, such as the banners, can then be dragged, too.

/** In px. Hardly anybody holds the mouse still during a click. */
const MIN_DRAG_DISTANCE = 8

interface Press {
  startX: number
  /** The element that scrolls horizontally, if the mouse was pressed on one. */
  scroller?: Element
  startScrollLeft: number
  /** Whether the scroller uses CSS scroll snapping: it always stops at a whole page, such as one banner. */
  snapsToPages: boolean
  /** Whether the mouse has moved more than `MIN_DRAG_DISTANCE`. If so, the click event that follows is suppressed. */
  isDrag: boolean
}

/** Set from `pointerdown` until just after the click event that follows `pointerup`. */
let press: Press | undefined

function startPress(event: PointerEvent) {
  press = undefined
  const isLeftMouseButton = event.pointerType === 'mouse' && event.button === 0
  const elements = event.composedPath().filter((target) => target instanceof Element)
  // In a text field, dragging selects text.
  if (!isLeftMouseButton || elements[0].closest('input, textarea')) return
  const scroller = elements.find(scrollsHorizontally)
  press = {
    startX: event.clientX,
    scroller,
    startScrollLeft: scroller?.scrollLeft ?? 0,
    snapsToPages: scroller !== undefined && getComputedStyle(scroller).scrollSnapType !== 'none',
    isDrag: false,
  }
}

function dragScroller({ clientX, buttons }: PointerEvent) {
  if (!press || !buttons) return
  const { startX, scroller, startScrollLeft, snapsToPages } = press
  const scrollDistance = startX - clientX
  // This counts as a drag even without a scroller: Vant's components move by themselves, and a click must not follow
  // there either.
  if (Math.abs(scrollDistance) > MIN_DRAG_DISTANCE) press.isDrag = true
  if (!press.isDrag || !scroller) return
  // Browsers select the text that a mouse is dragged over.
  getSelection()?.removeAllRanges()
  // A scroller that snaps to its pages would jump back immediately. `endPress` turns one page instead.
  if (!snapsToPages) scroller.scrollLeft = startScrollLeft + scrollDistance
}

function endPress({ clientX }: PointerEvent) {
  if (!press) return
  const { startX, scroller, snapsToPages } = press
  const scrollDistance = startX - clientX
  // Nothing happens if the user has dragged the page back to where it was.
  if (scroller && snapsToPages && Math.abs(scrollDistance) > MIN_DRAG_DISTANCE) {
    scroller.scrollBy({ left: Math.sign(scrollDistance) * scroller.clientWidth, behavior: 'smooth' })
  }
  // The click event follows, and `preventClickAfterDrag` needs to know of the drag.
  setTimeout(() => {
    press = undefined
  })
}

function preventClickAfterDrag(event: MouseEvent) {
  if (!press?.isDrag) return
  event.preventDefault()
  event.stopPropagation()
}

const scrollsHorizontally = (element: Element) =>
  element.scrollWidth > element.clientWidth && /auto|scroll/.test(getComputedStyle(element).overflowX)

// In the capture phase, these run before the components' own listeners. So a click can be suppressed in time.
const CAPTURE = { capture: true }
addEventListener('pointerdown', startPress, CAPTURE)
addEventListener('pointermove', dragScroller, CAPTURE)
addEventListener('pointerup', endPress, CAPTURE)
addEventListener('click', preventClickAfterDrag, CAPTURE)
// Browsers let users drag pictures and links away, which would end the pointer events.
addEventListener('dragstart', (event) => event.preventDefault())
