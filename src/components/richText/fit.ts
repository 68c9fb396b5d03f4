/**
 * Texts are pasted from pages that are as wide as a desk's screen. What their own styles push off a phone's, or onto other
 * text, is mended here; the rest in `RichText.vue`.
 */
export function fitToScreen(text: HTMLElement) {
  for (const one of text.querySelectorAll<HTMLElement>('[style]')) {
    const { style } = one
    if (style.whiteSpace === 'nowrap') style.whiteSpace = ''
    if (style.whiteSpace === 'pre') style.whiteSpace = 'pre-wrap'
    if (/^0(\.\d+)?(px|em)?$/.test(style.lineHeight)) style.lineHeight = ''
    for (const name of MAY_PULL) if (parseFloat(style[name]) < 0) style[name] = ''

    const widest = style.maxWidth
    style.maxWidth = ''
    if (widest) style.maxWidth = `min(100%, ${widest})`
    // A box grows with its text. An empty one is a line, or a gap, also with a space or a break in it.
    if (one.textContent.trim() || one.querySelector('img, video, audio')) style.height = style.maxHeight = ''
  }
  for (const one of text.querySelectorAll<HTMLElement>('[style*=color], [color]')) {
    const { style } = one
    style.color ||= one.getAttribute('color') ?? ''
    one.removeAttribute('color')
    if (isPale(style.color) && !one.closest('[style*=background], [bgcolor]')) style.color = ''
  }
  // A picture keeps its shape, so one of its sizes is enough.
  for (const one of text.querySelectorAll<HTMLElement>('img, video')) {
    const { style } = one
    const height = style.height || `${one.getAttribute('height')}px` // without one this is no length, and changes nothing
    style.height = ''
    if (!style.width && !one.hasAttribute('width')) style.maxHeight = height
  }
  for (const table of text.querySelectorAll('table')) {
    const box = text.ownerDocument.createElement('div')
    box.className = 'wide'
    table.replaceWith(box)
    box.append(table)
  }
  // Columns of a word or a number need no more room than that.
  for (const cell of text.querySelectorAll<HTMLTableCellElement>('td, th'))
    cell.noWrap = cell.textContent.trim().length < 4 && !cell.querySelector('img')
}

const MAY_PULL = ['marginTop', 'marginRight', 'marginBottom', 'marginLeft', 'textIndent', 'letterSpacing'] as const

/** White, or nearly so: on the app's own white it can't be read. */
const isPale = (color: string) => /^white$|^rgba?\((2[2-5]\d, ){2}2[2-5]\d/.test(color)
