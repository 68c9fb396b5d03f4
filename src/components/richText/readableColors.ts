/** Finds elements that may have a background. `getBackground` tells which one. */
const BACKGROUND_SELECTOR = '[style*=background]'
const INVISIBLE_BACKGROUND = /^$|^(none|transparent|initial|inherit|unset|rgba\(.*, 0\))$/

/** Matches white and colors close to it (all parts from 220 on), which can't be read on the app's white background. */
const NEARLY_WHITE = /^white$|^rgba?\((2[2-5]\d, ){2}2[2-5]\d/

/** Removes white text colors, which can't be read on the app's white background. */
export function removeUnreadableColors(content: HTMLElement) {
  // All colors have to be in the styles before any of them is removed.
  content.querySelectorAll<HTMLElement>('[color], [bgcolor]').forEach(moveColorsToStyle)
  content.querySelectorAll<HTMLElement>('[style*=color]').forEach(removeUnreadableColor)
}

/**
 * Moves colors from the attributes of old HTML to the style, where the browser converts codes such as #fff to rgb().
 */
function moveColorsToStyle(element: HTMLElement) {
  element.style.color ||= readColor(element, 'color')
  element.style.backgroundColor ||= readColor(element, 'bgcolor')
  element.removeAttribute('color')
  element.removeAttribute('bgcolor')
}

/**
 * Reads a color for the style from an attribute. In attributes, browsers accept color codes without "#", but not in
 * styles.
 */
function readColor(element: HTMLElement, attribute: 'color' | 'bgcolor'): string {
  const color = element.getAttribute(attribute) ?? ''
  const lacksHash = /^[\da-f]{6}$/i.test(color)
  return lacksHash ? `#${color}` : color
}

/** Removes white text colors, except from text that has a colored background. */
function removeUnreadableColor(element: HTMLElement) {
  const { style } = element
  if (!NEARLY_WHITE.test(style.color) || isOnColoredBackground(element)) return
  // Children with a colored background keep the white text that they have inherited.
  for (const child of element.querySelectorAll<HTMLElement>(BACKGROUND_SELECTOR)) {
    if (getBackground(child) === 'colored') child.style.color ||= style.color
  }
  style.color = ''
}

/**
 * Finds the nearest box with a background. If there is none, the text is on the app's own background, which is white.
 */
function isOnColoredBackground(element: HTMLElement | null): boolean {
  const box = element?.closest<HTMLElement>(BACKGROUND_SELECTOR)
  if (!box) return false
  const background = getBackground(box)
  return background === 'none' ? isOnColoredBackground(box.parentElement) : background === 'colored'
}

/** Pictures count as colored. */
function getBackground({ style }: HTMLElement): 'none' | 'white' | 'colored' {
  if (!INVISIBLE_BACKGROUND.test(style.backgroundImage)) return 'colored'
  if (INVISIBLE_BACKGROUND.test(style.backgroundColor)) return 'none'
  return NEARLY_WHITE.test(style.backgroundColor) ? 'white' : 'colored'
}
