import './mouseAsFinger'

/**
 * On a laptop, a row that a finger would push sideways follows the mouse: it has no scrollbar, and few wheels turn that way.
 * As with a finger, letting go after a drag taps nothing. Importing it is enough.
 */

/** In px; less is a shaky click. */
const DRAG = 8

let press: { x: number; row?: Element; from: number; dragged: boolean } | undefined

const scrollsSideways = (box: Element) =>
  box.scrollWidth > box.clientWidth && /auto|scroll/.test(getComputedStyle(box).overflowX)
const turnsPages = (row: Element) => getComputedStyle(row).scrollSnapType !== 'none'

function grab(event: PointerEvent) {
  press = undefined
  const path = event.composedPath().filter((one) => one instanceof Element)
  if (event.pointerType !== 'mouse' || event.button !== 0 || path[0].closest('input, textarea')) return
  const row = path.find(scrollsSideways)
  press = { x: event.clientX, row, from: row?.scrollLeft ?? 0, dragged: false }
}

function follow({ clientX, buttons }: PointerEvent) {
  if (!press || !buttons) return
  const { x, row, from } = press
  press.dragged ||= Math.abs(x - clientX) > DRAG
  if (!press.dragged || !row) return
  getSelection()?.removeAllRanges()
  if (!turnsPages(row)) row.scrollLeft = from + x - clientX
}

function letGo({ clientX }: PointerEvent) {
  if (!press) return
  const { x, row, dragged } = press
  if (dragged && row && turnsPages(row))
    row.scrollBy({ left: Math.sign(x - clientX) * row.clientWidth, behavior: 'smooth' })
  // Its click comes first.
  setTimeout(() => {
    press = undefined
  })
}

function holdClick(event: MouseEvent) {
  if (!press?.dragged) return
  event.preventDefault()
  event.stopPropagation()
}

addEventListener('pointerdown', grab, true)
addEventListener('pointermove', follow, true)
addEventListener('pointerup', letGo, true)
addEventListener('click', holdClick, true)
// The browser would carry a picture off, and take the mouse with it.
addEventListener('dragstart', (event) => event.preventDefault())
