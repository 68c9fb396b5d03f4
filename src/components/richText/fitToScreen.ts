/** Negative values of these push text off the screen or onto other text. */
const NON_NEGATIVE_PROPERTIES = [
  'marginTop',
  'marginRight',
  'marginBottom',
  'marginLeft',
  'textIndent',
  'letterSpacing',
] as const
/** Texts with `nowrap` that are longer than this may wrap all the same. */
const MAX_NOWRAP_LENGTH = 4
/** A square box with at most this much text is a label, such as a number in a circle or a date. */
const MAX_LABEL_LENGTH = 8
/** A table cell with at most this much text may be narrower than other cells. */
const MAX_SHORT_CELL_LENGTH = 3
/** All small elements in a row together keep at most this part of its width, so that there is room for text. */
const MAX_SMALL_ELEMENTS_PERCENT = 80

/** Finds elements that may have a background. `hasVisibleBackground` checks whether they do. */
const BACKGROUND_SELECTOR = '[style*=background], [bgcolor]'
/** Table cells with everything in them, and flex containers. There, a long word would widen a whole column. */
const COLUMN_SELECTOR = 'td, th, td *, th *, [style*=flex]'

/** Matches line heights below 1, which make lines overlap. */
const LINE_HEIGHT_BELOW_ONE = /^0(\.\d+)?(px|em)?$/
const INVISIBLE_BACKGROUND = /^$|^(none|transparent|initial|inherit|unset|rgba\(.*, 0\))$/
/** Matches white and colors close to it (all parts from 220 on), which can't be read on the app's white background. */
const NEARLY_WHITE = /^white$|^rgba?\((2[2-5]\d, ){2}2[2-5]\d/
/** Matches long runs of Latin letters and digits, such as web addresses. */
const LONG_WORD = /[!-~]{20}/

/**
 * Fits a pasted text to a phone's screen. Editors copy texts from web pages for desktop screens. Their inline styles
 * would push content off the screen, or onto other text. Rules that all texts need are in the styles of `RichText.vue`.
 */
export function fitToScreen(content: HTMLElement) {
  content.querySelectorAll<HTMLElement>('[style]').forEach(fitBox)
  content.querySelectorAll<HTMLElement>('[style*=color], [color]').forEach(removeUnreadableColor)
  content.querySelectorAll<HTMLElement>('img, video').forEach(fitMedia)
  content.querySelectorAll('table').forEach(fitTable)
  content.querySelectorAll<HTMLTableCellElement>('td, th').forEach(markShortCell)
  content.querySelectorAll<HTMLElement>(COLUMN_SELECTOR).forEach(breakLongWords)
}

function fitBox(element: HTMLElement) {
  const { style } = element
  if (style.whiteSpace === 'nowrap' && element.textContent.trim().length > MAX_NOWRAP_LENGTH) style.whiteSpace = ''
  if (style.whiteSpace === 'pre') style.whiteSpace = 'pre-wrap'
  if (LINE_HEIGHT_BELOW_ONE.test(style.lineHeight)) style.lineHeight = ''
  if (style.flexShrink === '0') {
    style.flexShrink = '1'
    keepWidth(element)
  }
  for (const property of NON_NEGATIVE_PROPERTIES) {
    if (parseFloat(style[property]) < 0) style[property] = ''
  }
  style.maxWidth = isLength(style.maxWidth) ? `min(100%, ${style.maxWidth})` : ''
  fitHeight(element)
}

/** Lets a box grow with its content. Boxes without content are lines or gaps, and keep their height. */
function fitHeight(element: HTMLElement) {
  const { style } = element
  const text = element.textContent.trim()
  const hasMedia = Boolean(element.querySelector('img, video, audio'))
  if (!text && !hasMedia) return

  const isLabel = !hasMedia && text.length <= MAX_LABEL_LENGTH && isSquare(style)
  if (!isLabel) {
    style.height = ''
    style.maxHeight = ''
    return
  }
  const isOneLine = style.lineHeight === style.height
  if (isOneLine) style.whiteSpace = 'nowrap'
  keepWidth(element)
  style.minHeight = style.height
  style.height = 'max-content' // unlike `auto`, a flex container doesn't stretch it
}

/** Removes white text colors, except from text that has a colored background. */
function removeUnreadableColor(element: HTMLElement) {
  const { style } = element
  style.color ||= element.getAttribute('color') ?? ''
  element.removeAttribute('color')
  if (!NEARLY_WHITE.test(style.color) || isOnVisibleBackground(element)) return
  for (const child of element.querySelectorAll<HTMLElement>(BACKGROUND_SELECTOR)) {
    if (hasVisibleBackground(child)) child.style.color ||= style.color
  }
  style.color = ''
}

function isOnVisibleBackground(element: HTMLElement | null): boolean {
  const box = element?.closest<HTMLElement>(BACKGROUND_SELECTOR)
  if (!box) return false
  return hasVisibleBackground(box) || isOnVisibleBackground(box.parentElement)
}

function hasVisibleBackground(element: HTMLElement): boolean {
  const { backgroundImage, backgroundColor } = element.style
  const hasColor = !INVISIBLE_BACKGROUND.test(backgroundColor) && !NEARLY_WHITE.test(backgroundColor)
  return hasColor || !INVISIBLE_BACKGROUND.test(backgroundImage) || element.hasAttribute('bgcolor')
}

/** Keeps the width of a picture or video, and lets its height follow, so that it isn't distorted. */
function fitMedia(element: HTMLElement) {
  const { style } = element
  style.width ||= readPixels(element, 'width')
  style.height ||= readPixels(element, 'height')
  // A square picture that is round or cropped usually shows a person. It stays square.
  const isRound = /^(50|100)%$/.test(style.borderRadius)
  if (isSquare(style) && (isRound || style.objectFit === 'cover')) {
    style.aspectRatio = '1'
    style.objectFit = 'cover'
  }
  if (style.width === 'auto') {
    // The picture has its natural width. Without `auto`, the attribute would count.
    style.width = ''
    element.removeAttribute('width')
  }
  keepWidth(element)
  // Otherwise a flex container stretches it.
  style.alignSelf ||= element.parentElement?.style.alignItems || 'flex-start'
  // The height follows from the width. If there is none, the height becomes a limit.
  const { height } = style
  style.height = ''
  const hasWidth = style.width || element.hasAttribute('width')
  if (!hasWidth) style.maxHeight = height
}

/** Reads the attribute `width` or `height`. Returns an empty text if it is missing or a percentage. */
function readPixels(element: HTMLElement, attribute: 'width' | 'height'): string {
  const value = element.getAttribute(attribute) ?? ''
  return /^[\d.]+$/.test(value) ? `${value}px` : ''
}

/** Limits a table to the width of the screen, and puts it into a box that scrolls if its columns need more. */
function fitTable(table: HTMLTableElement) {
  const width = table.style.width || readTableWidth(table)
  // A `max-width` isn't enough: WebKit gives a table the width of its `width` attribute.
  if (isLength(width)) table.style.width = `min(100%, ${width})`
  const scroller = table.ownerDocument.createElement('div')
  scroller.className = 'table-scroller'
  table.replaceWith(scroller)
  scroller.append(table)
}

function readTableWidth(table: HTMLTableElement): string {
  const attribute = table.getAttribute('width') ?? ''
  if (attribute.endsWith('%')) return attribute
  const pixels = parseFloat(attribute)
  return pixels ? `${pixels}px` : ''
}

/** The styles of `RichText.vue` give each cell a minimum width, except cells with the attribute `nowrap`. */
function markShortCell(cell: HTMLTableCellElement) {
  cell.noWrap = cell.textContent.trim().length <= MAX_SHORT_CELL_LENGTH && !cell.querySelector('img')
}

/** Lets web addresses break anywhere, because they would widen their column. Numbers and short words stay whole. */
function breakLongWords(element: HTMLElement) {
  element.style.wordBreak = ''
  const hasLongWord = [...element.childNodes].some(({ nodeValue }) => LONG_WORD.test(nodeValue ?? ''))
  if (hasLongWord) element.style.overflowWrap = 'anywhere'
}

/** Prevents a long text beside a small element from making the element narrower. */
function keepWidth({ style, parentElement }: HTMLElement) {
  if (!isLength(style.width)) return
  const maxPercent = MAX_SMALL_ELEMENTS_PERCENT / (parentElement?.childElementCount || 1)
  style.minWidth = `min(${maxPercent}%, ${style.width}, ${style.maxWidth || '100%'})`
}

/** Whether a width is a length or percentage. Otherwise it is empty or a keyword, such as `auto`. */
const isLength = (width: string) => /\d/.test(width)

/** Whether width and height are the same length. Percentages don't count: they depend on the parent's shape. */
const isSquare = ({ width, height }: CSSStyleDeclaration) => width === height && /\d[a-z]+$/.test(width)
