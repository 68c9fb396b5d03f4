import { escapeHtml } from '../../../src/utils/html'

/**
 * Building blocks of the SVG pictures. All lengths are in pixels. Every function takes the position first, then the
 * size. The position is the center of a shape, the top left corner of a box, or the start of a text's baseline.
 */

export const WHITE = '#fff'
/** A color for `fillCanvas` and `drawBox`: the gradient that `defineGradient` has defined in the same picture. */
export const GRADIENT = 'url(#gradient)'

export function createSvg(width: number, height: number, parts: string[]): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${parts.join('')}</svg>`
}

/** For endpoints that send a picture. */
export const svgResponse = (svg: string) => new Response(svg, { headers: { 'content-type': 'image/svg+xml' } })

/** A picture can have one gradient. By default, it goes from the top left to the bottom right corner. */
export function defineGradient(from: string, to: string, direction: 'diagonal' | 'vertical' = 'diagonal'): string {
  const stops = `<stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/>`
  const endX = direction === 'vertical' ? 0 : 1
  return `<defs><linearGradient id="gradient" x2="${endX}" y2="1">${stops}</linearGradient></defs>`
}

export const fillCanvas = (width: number, height: number, color: string) =>
  `<rect width="${width}" height="${height}" fill="${color}"/>`

export const fillWithGradient = (
  width: number,
  height: number,
  from: string,
  to: string,
  direction?: 'diagonal' | 'vertical',
) => defineGradient(from, to, direction) + fillCanvas(width, height, GRADIENT)

export const drawCircle = (x: number, y: number, radius: number, color: string, opacity = 1) =>
  `<circle cx="${Math.round(x)}" cy="${Math.round(y)}" r="${Math.round(radius)}" fill="${color}" opacity="${opacity}"/>`

interface BoxStyle {
  radius?: number
  color?: string
  stroke?: string
  strokeWidth?: number
  isDashed?: boolean
}

export function drawBox(x: number, y: number, width: number, height: number, style: BoxStyle): string {
  const { radius = 0, color = 'none', stroke, strokeWidth = 1, isDashed = false } = style
  const strokeAttributes = stroke ? ` stroke="${stroke}" stroke-width="${strokeWidth}"` : ''
  const dashes = isDashed ? ' stroke-dasharray="12 8"' : ''
  return `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${color}"${strokeAttributes}${dashes}/>`
}

/** The shadow of an object on the ground. */
export const drawShadow = (x: number, y: number, width: number, opacity = 0.12) =>
  `<ellipse cx="${Math.round(x)}" cy="${Math.round(y)}" rx="${Math.round(width / 2)}" ry="${Math.round(width / 13)}" fill="#1c3450" opacity="${opacity}"/>`

export interface TextStyle {
  isBold?: boolean
  /** Whether `x` is the center of the text. By default, `x` is its start. */
  isCentered?: boolean
  letterSpacing?: number
}

export function drawText(
  text: string,
  x: number,
  y: number,
  size: number,
  color: string,
  style: TextStyle = {},
): string {
  const attributes = [
    `x="${x}" y="${y}" font-size="${size}" fill="${color}"`,
    `font-family="'PingFang SC','Noto Sans CJK SC','Noto Sans SC',sans-serif"`,
  ]
  if (style.isCentered) attributes.push('text-anchor="middle"')
  if (style.isBold) attributes.push('font-weight="700"')
  if (style.letterSpacing) attributes.push(`letter-spacing="${style.letterSpacing}"`)
  return `<text ${attributes.join(' ')}>${escapeHtml(text)}</text>`
}
