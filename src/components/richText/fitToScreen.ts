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

/** Elements that keep their width may take up this part of a row together. The rest is for text. */
const MAX_KEPT_WIDTHS_PERCENT = 80

/** Table cells with everything in them, and flex containers. There, a long word would widen a whole column. */
const COLUMN_SELECTOR = 'td, th, td *, th *, [style*=flex]'

/** Matches line heights below 1, which make lines overlap. */
const LINE_HEIGHT_BELOW_ONE = /^0(\.\d+)?(px|r?em)?$|^\d?\d(\.\d+)?%$/

/** The border radius of a picture that is cropped to a circle. */
const ROUND_BORDER_RADIUS = /^(50|100)%$/

/** Matches 20 ASCII characters without a space, as in a URL. Lines can break between Chinese characters anyway. */
const LONG_WORD = /[!-~]{20}/

/**
 * Fits a pasted text to a phone's screen. Editors copy texts from web pages for desktop screens. Their inline styles
 * would push content off the screen, or onto other text. Rules that all texts need are in the styles of `RichText.vue`.
 */
export function fitToScreen(content: HTMLElement) {
  // This comes first, because `fitMedia` calculates with the maximum width that `fitBox` has set.
  content.querySelectorAll<HTMLElement>('[style]').forEach(fitBox)
  content.querySelectorAll<HTMLElement>('img, video').forEach(fitMedia)
  content.querySelectorAll('table').forEach(fitTable)
  content.querySelectorAll<HTMLTableCellElement>('td, th').forEach(updateNoWrap)
  content.querySelectorAll<HTMLElement>(COLUMN_SELECTOR).forEach(breakLongWords)
}

function fitBox(element: HTMLElement) {
  const { style } = element
  if (style.whiteSpace === 'nowrap' && element.textContent.trim().length > MAX_NOWRAP_LENGTH) style.whiteSpace = ''
  if (style.whiteSpace === 'pre') style.whiteSpace = 'pre-wrap'
  if (LINE_HEIGHT_BELOW_ONE.test(style.lineHeight)) style.lineHeight = ''
  if (style.flexShrink === '0') {
    // An element that can't shrink would push its neighbors off the screen.
    style.flexShrink = '1'
    keepWidth(element)
  }
  for (const property of NON_NEGATIVE_PROPERTIES) {
    if (parseFloat(style[property]) < 0) style[property] = ''
  }
  style.maxWidth = isLengthOrPercentage(style.maxWidth) ? `min(100%, ${style.maxWidth})` : ''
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
  // Editors center a single line of text vertically by making it as high as its box.
  const isOneLine = style.lineHeight === style.height
  if (isOneLine) style.whiteSpace = 'nowrap'
  keepWidth(element)
  style.minHeight = style.height
  style.height = 'max-content' // unlike `auto`, a flex container doesn't stretch it
}

/** Keeps the width of a picture or video, and lets its height follow, so that the picture isn't distorted. */
function fitMedia(element: HTMLElement) {
  const { style } = element
  style.width ||= readPixels(element, 'width')
  style.height ||= readPixels(element, 'height')
  keepSquare(style)
  if (style.width === 'auto') {
    // `auto` overrides the attribute `width`, so both are removed: the picture keeps its natural width.
    style.width = ''
    element.removeAttribute('width')
  }
  keepWidth(element)
  // Without an alignment, a flex container would stretch the picture.
  style.alignSelf ||= element.parentElement?.style.alignItems || 'flex-start'
  removeHeight(element)
}

/** Keeps a square picture square if it is round or cropped, because it usually shows a person. */
function keepSquare(style: CSSStyleDeclaration) {
  const isCropped = ROUND_BORDER_RADIUS.test(style.borderRadius) || style.objectFit === 'cover'
  if (!isSquare(style) || !isCropped) return
  style.aspectRatio = '1'
  style.objectFit = 'cover'
}

/**
 * Removes the height of a picture or video, so that it follows from the width. Without a width, the height becomes a
 * limit.
 */
function removeHeight(element: HTMLElement) {
  const { style } = element
  const { height } = style
  style.height = ''
  const hasWidth = style.width || element.hasAttribute('width')
  if (!hasWidth && height) style.maxHeight = height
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
  if (isLengthOrPercentage(width)) table.style.width = `min(100%, ${width})`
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

/**
 * Sets the attribute `nowrap` on cells with little text. The styles of `RichText.vue` give all others a minimum width.
 */
function updateNoWrap(cell: HTMLTableCellElement) {
  cell.noWrap = cell.textContent.trim().length <= MAX_SHORT_CELL_LENGTH && !cell.querySelector('img')
}

/** Lets URLs break anywhere, because they would widen their column. Numbers and short words stay whole. */
function breakLongWords(element: HTMLElement) {
  element.style.wordBreak = '' // Pasted texts may have `break-all`, which splits numbers and short words, too.
  const hasLongWord = [...element.childNodes].some(({ nodeValue }) => LONG_WORD.test(nodeValue ?? ''))
  if (hasLongWord) element.style.overflowWrap = 'anywhere'
}

/** Prevents a long text beside a small element from making the element narrower. */
function keepWidth({ style, parentElement }: HTMLElement) {
  if (!isLengthOrPercentage(style.width)) return
  // Assumes that all children of the parent want to keep their width.
  const childCount = parentElement?.childElementCount ?? 1
  const maxPercent = MAX_KEPT_WIDTHS_PERCENT / childCount
  style.minWidth = `min(${maxPercent}%, ${style.width}, ${style.maxWidth || '100%'})`
}

/** Whether a width is a number with a unit. If not, it is empty or a keyword, such as `auto`. */
const isLengthOrPercentage = (width: string) => /\d/.test(width)

/** Whether width and height are the same length. Percentages don't count: they depend on the parent's shape. */
const isSquare = ({ width, height }: CSSStyleDeclaration) => width === height && /\d[a-z]+$/.test(width)
