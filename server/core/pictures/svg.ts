/** Functions that create the parts of an SVG picture. All lengths are in pixels. */

import { escapeHtml } from '../../../src/utils/html'

export const WHITE = '#fff'

export function createSvg(width: number, height: number, parts: string[]): string {
  const size = `width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"`
  return `<svg xmlns="http://www.w3.org/2000/svg" ${size}>${parts.join('')}</svg>`
}

/** Creates the response of an endpoint that sends a picture. */
export const createSvgResponse = (svg: string) => new Response(svg, { headers: { 'content-type': 'image/svg+xml' } })

/** `diagonal` goes from the top left to the bottom right corner, and `vertical` from top to bottom. */
type GradientDirection = 'diagonal' | 'vertical'

interface Gradient {
  /** Has to be a part of the picture, before the parts that use the gradient. */
  definition: string
  /** Stands for the gradient wherever a color is expected. */
  color: string
}

export function createGradient(
  startColor: string,
  endColor: string,
  direction: GradientDirection = 'diagonal',
): Gradient {
  const stops = `<stop stop-color="${startColor}"/><stop offset="1" stop-color="${endColor}"/>`
  const endX = direction === 'vertical' ? 0 : 1
  // A picture can contain others, so each gradient needs an id of its own.
  const id = `${direction}-${startColor}-${endColor}`.replace(/[^\w-]+/g, '_')
  return {
    definition: `<defs><linearGradient id="${id}" x2="${endX}" y2="1">${stops}</linearGradient></defs>`,
    color: `url(#${id})`,
  }
}

export const fillCanvas = (width: number, height: number, color: string) =>
  `<rect width="${width}" height="${height}" fill="${color}"/>`

export function fillWithGradient(
  width: number,
  height: number,
  startColor: string,
  endColor: string,
  direction?: GradientDirection,
): string {
  const gradient = createGradient(startColor, endColor, direction)
  return gradient.definition + fillCanvas(width, height, gradient.color)
}

/**
 * Returns a CSS color. The hue is in degrees. CSS also accepts hues below 0 and above 360. The others are percentages.
 */
export const toColor = (hue: number, saturation: number, lightness: number) =>
  `hsl(${hue} ${saturation}% ${lightness}%)`

interface Circle {
  /** The center. */
  x: number
  y: number
  radius: number
  color: string
  opacity?: number
}

export const drawCircle = ({ x, y, radius, color, opacity = 1 }: Circle) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${color}" opacity="${opacity}"/>`

interface Box {
  /** The top left corner. */
  x: number
  y: number
  width: number
  height: number
  /** The radius of the corners. */
  radius?: number
  /** Fills the box. By default, it is transparent. */
  color?: string
  /** By default, there is no border. */
  borderColor?: string
  borderWidth?: number
  hasDashedBorder?: boolean
}

export function drawBox({ x, y, width, height, radius = 0, color = 'none', ...border }: Box): string {
  const attributes = [`x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${color}"`]
  if (border.borderColor) attributes.push(`stroke="${border.borderColor}" stroke-width="${border.borderWidth ?? 1}"`)
  if (border.hasDashedBorder) attributes.push('stroke-dasharray="12 8"')
  return `<rect ${attributes.join(' ')}/>`
}

/** Draws the shadow of an object on the ground. `x` and `y` are its center. */
export function drawShadow({ x, y, width, opacity = 0.12 }: { x: number; y: number; width: number; opacity?: number }) {
  const height = width / 6.5 // Flat, because the ground is seen from the side.
  return `<ellipse cx="${x}" cy="${y}" rx="${width / 2}" ry="${height / 2}" fill="#1c3450" opacity="${opacity}"/>`
}

export interface TextStyle {
  /** The font size. */
  size: number
  color: string
  isBold?: boolean
  /** If true, `x` is the center of the text. By default, `x` is its start. */
  isCentered?: boolean
  letterSpacing?: number
}

/** Draws a line of text. `y` is its baseline. */
export function drawText(text: string, { x, y, ...style }: TextStyle & { x: number; y: number }): string {
  const attributes = [
    `x="${x}" y="${y}" font-size="${style.size}" fill="${style.color}"`,
    `font-family="'PingFang SC','Noto Sans CJK SC','Noto Sans SC',sans-serif"`,
  ]
  if (style.isCentered) attributes.push('text-anchor="middle"')
  if (style.isBold) attributes.push('font-weight="700"')
  if (style.letterSpacing) attributes.push(`letter-spacing="${style.letterSpacing}"`)
  return `<text ${attributes.join(' ')}>${escapeHtml(text)}</text>`
}
