/**
 * Functions that create the parts of an SVG picture. All lengths are in pixels. `x` and `y` are the center of a circle
 * or shadow, the top left corner of a box, and the start of a text's baseline.
 */

import { escapeHtml } from '../../../src/utils/html'

export const WHITE = '#fff'
/** A color for `fillCanvas` and `drawBox`: the gradient that `defineGradient` has defined in the same picture. */
export const GRADIENT = 'url(#gradient)'

export function createSvg(width: number, height: number, parts: string[]): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${parts.join('')}</svg>`
}

/** Creates the response of an endpoint that sends a picture. */
export const createSvgResponse = (svg: string) => new Response(svg, { headers: { 'content-type': 'image/svg+xml' } })

/** `diagonal` goes from the top left to the bottom right corner, and `vertical` from top to bottom. */
type GradientDirection = 'diagonal' | 'vertical'

/** Use this once per picture at most, because all gradients have the same id. */
export function defineGradient(
  startColor: string,
  endColor: string,
  direction: GradientDirection = 'diagonal',
): string {
  const stops = `<stop stop-color="${startColor}"/><stop offset="1" stop-color="${endColor}"/>`
  const endX = direction === 'vertical' ? 0 : 1
  return `<defs><linearGradient id="gradient" x2="${endX}" y2="1">${stops}</linearGradient></defs>`
}

export const fillCanvas = (width: number, height: number, color: string) =>
  `<rect width="${width}" height="${height}" fill="${color}"/>`

/** Defines the picture's only gradient, and fills the picture with it. */
export const fillWithGradient = (
  width: number,
  height: number,
  startColor: string,
  endColor: string,
  direction?: GradientDirection,
) => defineGradient(startColor, endColor, direction) + fillCanvas(width, height, GRADIENT)

/** Returns a CSS color. The hue is in degrees, and may be outside of 0 to 360. The others are percentages. */
export const toColor = (hue: number, saturation: number, lightness: number) =>
  `hsl(${(hue + 360) % 360} ${saturation}% ${lightness}%)`

interface Circle {
  x: number
  y: number
  radius: number
  color: string
  opacity?: number
}

export const drawCircle = ({ x, y, radius, color, opacity = 1 }: Circle) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${color}" opacity="${opacity}"/>`

interface Box {
  x: number
  y: number
  width: number
  height: number
  /** The radius of the corners. */
  radius?: number
  /** Fills the box. By default, it is transparent. */
  color?: string
  /** The color of the border. By default, there is none. */
  stroke?: string
  strokeWidth?: number
  isDashed?: boolean
}

export function drawBox(box: Box): string {
  const { x, y, width, height, radius = 0, color = 'none', stroke, strokeWidth = 1, isDashed = false } = box
  const strokeAttributes = stroke ? ` stroke="${stroke}" stroke-width="${strokeWidth}"` : ''
  const dashes = isDashed ? ' stroke-dasharray="12 8"' : ''
  return `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${color}"${strokeAttributes}${dashes}/>`
}

/** Draws the flat shadow of an object on the ground. */
export function drawShadow({ x, y, width, opacity = 0.12 }: { x: number; y: number; width: number; opacity?: number }) {
  const height = width / 6.5
  return `<ellipse cx="${x}" cy="${y}" rx="${width / 2}" ry="${height / 2}" fill="#1c3450" opacity="${opacity}"/>`
}

export interface TextStyle {
  /** The font size. */
  size: number
  color: string
  isBold?: boolean
  /** Whether `x` is the center of the text. By default, `x` is its start. */
  isCentered?: boolean
  letterSpacing?: number
}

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
