/**
 * Texts are pasted from pages that are as wide as a desk's screen. What their own styles push off a phone's, or onto other
 * text, is mended here; the rest in `RichText.vue`.
 */
export function fitToScreen(text: HTMLElement) {
  for (const one of text.querySelectorAll<HTMLElement>('[style]')) {
    const { style } = one
    const words = one.textContent.trim()
    if (style.whiteSpace === 'nowrap' && words.length > 4) style.whiteSpace = ''
    if (style.whiteSpace === 'pre') style.whiteSpace = 'pre-wrap'
    if (/^0(\.\d+)?(px|em)?$/.test(style.lineHeight)) style.lineHeight = ''
    if (style.flexShrink === '0') {
      style.flexShrink = '1'
      style.minWidth = leastOf(one)
    }
    for (const name of MAY_PULL) if (parseFloat(style[name]) < 0) style[name] = ''

    const widest = style.maxWidth
    style.maxWidth = ''
    if (widest) style.maxWidth = `min(100%, ${widest})`
    // A box grows with its text. An empty one is a line, or a gap, also with a space or a break in it.
    const hasMedia = one.querySelector('img, video, audio')
    if (words && words.length < 9 && !hasMedia && isSquare(style)) {
      // A number in a circle, or a date.
      if (style.lineHeight === style.height) style.whiteSpace = 'nowrap'
      style.minWidth = leastOf(one)
      style.minHeight = style.height
      style.height = 'max-content' // no row of boxes stretches that
    } else if (words || hasMedia) style.height = style.maxHeight = ''
  }
  for (const one of text.querySelectorAll<HTMLElement>('[style*=color], [color]')) {
    const { style } = one
    style.color ||= one.getAttribute('color') ?? ''
    one.removeAttribute('color')
    if (!isPale(style.color) || one.closest(GROUND)) continue
    for (const inner of one.querySelectorAll<HTMLElement>(GROUND)) if (!isBare(inner)) inner.style.color ||= style.color
    style.color = ''
  }
  // A picture keeps its shape, so one of its sizes is enough.
  for (const one of text.querySelectorAll<HTMLElement>('img, video')) {
    const { style } = one
    // Without one this is no length, and changes nothing.
    for (const side of ['width', 'height'] as const) style[side] ||= `${one.getAttribute(side)}px`
    if (isSquare(style) && (style.objectFit === 'cover' || /^(50|100)%$/.test(style.borderRadius))) {
      style.aspectRatio = '1' // a portrait
      style.objectFit = 'cover'
    }
    if (style.width === 'auto') {
      style.width = ''
      one.removeAttribute('width')
    }
    style.minWidth = leastOf(one)
    style.alignSelf ||= one.parentElement?.style.alignItems || 'flex-start' // a row of boxes would stretch it
    const { height } = style
    style.height = ''
    if (!style.width && !one.hasAttribute('width')) style.maxHeight = height
  }
  for (const table of text.querySelectorAll('table')) {
    // WebKit gives it the width that it had on a desk. Without one this is no length, and changes nothing.
    const { style } = table
    const width = table.getAttribute('width') ?? ''
    style.width = `min(100%, ${style.width || (width.endsWith('%') ? width : `${parseFloat(width) || ''}px`)})`
    const box = text.ownerDocument.createElement('div')
    box.className = 'wide'
    table.replaceWith(box)
    box.append(table)
  }
  // Columns of a word or a number need no more room than that.
  for (const cell of text.querySelectorAll<HTMLTableCellElement>('td, th'))
    cell.noWrap = cell.textContent.trim().length < 4 && !cell.querySelector('img')
  // Nor does one with a web address, which breaks anywhere. Numbers don't.
  for (const one of text.querySelectorAll<HTMLElement>(':is(td, th, [style*=flex]), :is(td, th) *')) {
    one.style.wordBreak = ''
    if ([...one.childNodes].some(({ nodeValue }) => /[!-~]{20}/.test(nodeValue ?? '')))
      one.style.overflowWrap = 'anywhere'
  }
}

/** Small things keep their width beside a long text, but never need more together than their row has. Nothing, without a width. */
const leastOf = ({ style, parentElement }: HTMLElement) =>
  `min(${80 / (parentElement?.childElementCount || 1)}%, ${style.width}, ${style.maxWidth || '100%'})`
/** By lengths of its own; a share of what lies around it says nothing. */
const isSquare = ({ width, height }: CSSStyleDeclaration) => width === height && /\d[a-z]+$/.test(width)
const GROUND = '[style*=background], [bgcolor]'
/** Names a ground, and has none but the page's. */
function isBare(one: HTMLElement) {
  const { backgroundImage, backgroundColor } = one.style
  const isClear = NONE.test(backgroundColor) || isPale(backgroundColor)
  return isClear && NONE.test(backgroundImage) && !one.hasAttribute('bgcolor')
}
const NONE = /^(|none|transparent|initial|inherit|unset|rgba\(.*, 0\))$/
const MAY_PULL = ['marginTop', 'marginRight', 'marginBottom', 'marginLeft', 'textIndent', 'letterSpacing'] as const

/** White, or nearly so: on the app's own white it can't be read. */
const isPale = (color: string) => /^white$|^rgba?\((2[2-5]\d, ){2}2[2-5]\d/.test(color)
