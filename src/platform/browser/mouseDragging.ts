import './mouseAsTouch'

/**
 * Lets a mouse drag what scrolls sideways, as a finger does: such rows have no scrollbar, and few mouse wheels turn
 * sideways. Import this file for its effect.
 */

/** In px. Shorter moves are unsteady clicks. */
const MIN_DRAG_DISTANCE = 8

interface Press {
  startX: number
  /** The element that scrolls sideways, if the mouse was pressed on one. */
  row?: Element
  startScrollLeft: number
  isDrag: boolean
}
let press: Press | undefined

function startPress(event: PointerEvent) {
  press = undefined
  const elements = event.composedPath().filter((target) => target instanceof Element)
  const isLeftMouseButton = event.pointerType === 'mouse' && event.button === 0
  // In a text field, dragging selects text.
  if (!isLeftMouseButton || elements[0].closest('input, textarea')) return
  const row = elements.find(scrollsSideways)
  press = { startX: event.clientX, row, startScrollLeft: row?.scrollLeft ?? 0, isDrag: false }
}

function drag({ clientX, buttons }: PointerEvent) {
  if (!press || !buttons) return
  const { startX, row, startScrollLeft } = press
  if (Math.abs(startX - clientX) > MIN_DRAG_DISTANCE) press.isDrag = true
  if (!press.isDrag || !row) return
  getSelection()?.removeAllRanges()
  if (!snapsToPages(row)) row.scrollLeft = startScrollLeft + startX - clientX
}

function endPress({ clientX }: PointerEvent) {
  if (!press) return
  const { startX, row, isDrag } = press
  if (isDrag && row && snapsToPages(row)) {
    const direction = Math.sign(startX - clientX)
    row.scrollBy({ left: direction * row.clientWidth, behavior: 'smooth' })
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

const scrollsSideways = (element: Element) =>
  element.scrollWidth > element.clientWidth && /auto|scroll/.test(getComputedStyle(element).overflowX)
const snapsToPages = (row: Element) => getComputedStyle(row).scrollSnapType !== 'none'

addEventListener('pointerdown', startPress, true)
addEventListener('pointermove', drag, true)
addEventListener('pointerup', endPress, true)
addEventListener('click', preventClickAfterDrag, true)
// Browsers let users drag pictures and links away, which would end the pointer events.
addEventListener('dragstart', (event) => event.preventDefault())
