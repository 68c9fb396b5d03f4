const NEGATIVE_LENGTHS_REMOVED = [
  'marginTop',
  'marginRight',
  'marginBottom',
  'marginLeft',
  'textIndent',
  'letterSpacing',
] as const
const HAS_BACKGROUND = '[style*=background], [bgcolor]'
/** Matches line heights below 1, which make lines overlap. */
const LINE_HEIGHT_BELOW_ONE = /^0(\.\d+)?(px|em)?$/
const NO_BACKGROUND = /^(|none|transparent|initial|inherit|unset|rgba\(.*, 0\))$/
/** Matches white and colors close to it, which can't be read on the app's white background. */
const NEARLY_WHITE = /^white$|^rgba?\((2[2-5]\d, ){2}2[2-5]\d/
/** Matches long runs of Latin letters and digits, such as web addresses. */
const LONG_WORD = /[!-~]{20}/

/**
 * Fits a pasted text to a phone's screen. Editors copy texts from web pages for desktop screens. Their inline styles
 * would push content off the screen, or onto other text. Rules that all texts need are in the styles of `RichText.vue`.
 *
 * Some of the widths below are built from parts that may be missing. The result is then invalid CSS, such as `nullpx`.
 * The browser ignores that, and the property keeps its value.
 */
export function fitToScreen(text: HTMLElement) {
  text.querySelectorAll<HTMLElement>('[style]').forEach(fitBox)
  text.querySelectorAll<HTMLElement>('[style*=color], [color]').forEach(removeUnreadableColor)
  text.querySelectorAll<HTMLElement>('img, video').forEach(fitPicture)
  text.querySelectorAll('table').forEach(fitTable)
  // The styles of `RichText.vue` give each column a minimum width, except columns that contain just a word or a number.
  for (const cell of text.querySelectorAll<HTMLTableCellElement>('td, th')) {
    cell.noWrap = cell.textContent.trim().length < 4 && !cell.querySelector('img')
  }
  text.querySelectorAll<HTMLElement>(':is(td, th, [style*=flex]), :is(td, th) *').forEach(breakLongWords)
}

function fitBox(element: HTMLElement) {
  const { style } = element
  if (style.whiteSpace === 'nowrap' && element.textContent.trim().length > 4) style.whiteSpace = ''
  if (style.whiteSpace === 'pre') style.whiteSpace = 'pre-wrap'
  if (LINE_HEIGHT_BELOW_ONE.test(style.lineHeight)) style.lineHeight = ''
  if (style.flexShrink === '0') {
    style.flexShrink = '1'
    style.minWidth = getMinWidth(element)
  }
  for (const property of NEGATIVE_LENGTHS_REMOVED) {
    if (parseFloat(style[property]) < 0) style[property] = ''
  }
  const { maxWidth } = style
  style.maxWidth = ''
  if (maxWidth) style.maxWidth = `min(100%, ${maxWidth})`
  fitHeight(element)
}

/** Lets a box grow with its content. Boxes without content are lines or gaps, and keep their height. */
function fitHeight(element: HTMLElement) {
  const { style } = element
  const text = element.textContent.trim()
  const hasMedia = Boolean(element.querySelector('img, video, audio'))
  if (!text && !hasMedia) return

  // A square with a short text is a number in a circle, or a date.
  const isLabel = !hasMedia && text.length < 9 && isSquare(style)
  if (!isLabel) {
    style.height = ''
    style.maxHeight = ''
    return
  }
  const isOneLine = style.lineHeight === style.height
  if (isOneLine) style.whiteSpace = 'nowrap'
  style.minWidth = getMinWidth(element)
  style.minHeight = style.height
  style.height = 'max-content' // unlike `auto`, a flex container doesn't stretch it
}

/** Removes white text colors, except from text that has a colored background. */
function removeUnreadableColor(element: HTMLElement) {
  const { style } = element
  style.color ||= element.getAttribute('color') ?? ''
  element.removeAttribute('color')
  if (!NEARLY_WHITE.test(style.color) || element.closest(HAS_BACKGROUND)) return
  for (const child of element.querySelectorAll<HTMLElement>(HAS_BACKGROUND)) {
    if (hasVisibleBackground(child)) child.style.color ||= style.color
  }
  style.color = ''
}
function hasVisibleBackground(element: HTMLElement): boolean {
  const { backgroundImage, backgroundColor } = element.style
  const hasColor = !NO_BACKGROUND.test(backgroundColor) && !NEARLY_WHITE.test(backgroundColor)
  return hasColor || !NO_BACKGROUND.test(backgroundImage) || element.hasAttribute('bgcolor')
}

/** Keeps the width of a picture or video, and lets its height follow, so that it isn't distorted. */
function fitPicture(element: HTMLElement) {
  const { style } = element
  style.width ||= `${element.getAttribute('width')}px`
  style.height ||= `${element.getAttribute('height')}px`
  // A square picture that is round or cropped usually shows a person. It stays square.
  const isRound = /^(50|100)%$/.test(style.borderRadius)
  if (isSquare(style) && (isRound || style.objectFit === 'cover')) {
    style.aspectRatio = '1'
    style.objectFit = 'cover'
  }
  if (style.width === 'auto') {
    style.width = ''
    element.removeAttribute('width')
  }
  style.minWidth = getMinWidth(element)
  // Otherwise a flex container stretches it.
  style.alignSelf ||= element.parentElement?.style.alignItems || 'flex-start'
  const { height } = style
  style.height = ''
  const hasWidth = style.width || element.hasAttribute('width')
  if (!hasWidth) style.maxHeight = height
}

/** Limits a table to the width of the screen, and puts it into a box that scrolls if its columns need more. */
function fitTable(table: HTMLTableElement) {
  // WebKit would use the `width` attribute as it is.
  table.style.width = `min(100%, ${getTableWidth(table)})`
  const box = table.ownerDocument.createElement('div')
  box.className = 'wide'
  table.replaceWith(box)
  box.append(table)
}
function getTableWidth(table: HTMLTableElement): string {
  if (table.style.width) return table.style.width
  const attribute = table.getAttribute('width') ?? ''
  if (attribute.endsWith('%')) return attribute
  return `${parseFloat(attribute) || ''}px`
}

/** Lets web addresses break anywhere, because they would widen their column. Numbers and short words stay whole. */
function breakLongWords(element: HTMLElement) {
  element.style.wordBreak = ''
  const hasLongWord = [...element.childNodes].some(({ nodeValue }) => LONG_WORD.test(nodeValue ?? ''))
  if (hasLongWord) element.style.overflowWrap = 'anywhere'
}

/**
 * The width that a small element keeps beside a long text. All elements of a row together get no more than 80% of it.
 * Invalid, and so without effect, if the element has no width of its own.
 */
function getMinWidth({ style, parentElement }: HTMLElement): string {
  const maxPercent = 80 / (parentElement?.childElementCount || 1)
  return `min(${maxPercent}%, ${style.width}, ${style.maxWidth || '100%'})`
}

/** Whether width and height are the same length. Percentages don't count: they depend on the parent's shape. */
const isSquare = ({ width, height }: CSSStyleDeclaration) => width === height && /\d[a-z]+$/.test(width)
