/** Placeholders for products, empty lists, the backgrounds of pages, and the page about maintenance. */

import { drawEmoji, hasEmoji } from './icons'
import { createSvg, drawCircle, drawShadow, fillWithGradient, toColor, WHITE } from './svg'

const PRODUCT_VIEWS = [
  { size: 250, rotation: 0 },
  { size: 300, rotation: -12 },
  { size: 210, rotation: 10 },
]

/** Draws a product of the shop as an emoji. Its variants differ in the color of the background and in the view. */
export function drawProduct(emoji: string, variant: number): string {
  const hue = (variant * 47) % 360
  const { size, rotation } = PRODUCT_VIEWS[variant % PRODUCT_VIEWS.length]
  return createSvg(480, 480, [
    fillWithGradient(480, 480, toColor(hue, 70, 95), toColor(hue + 24, 62, 87), 'vertical'),
    drawCircle({ x: 240, y: 232, radius: 178, color: WHITE, opacity: 0.55 }),
    drawShadow({ x: 240, y: 240 + size * 0.52, width: size * 0.8, opacity: 0.1 }),
    // The name of a picture needn't be that of an emoji.
    drawEmoji(hasEmoji(emoji) ? emoji : 'package', { x: 240, y: 232, size, rotation }),
  ])
}

/** Draws the picture for an empty list: an emoji in pale colors. */
export function drawEmptyState(emoji: string): string {
  return createSvg(400, 320, [
    drawCircle({ x: 200, y: 150, radius: 118, color: '#e8f3f8' }),
    drawCircle({ x: 66, y: 92, radius: 10, color: '#dcebf2' }),
    drawCircle({ x: 338, y: 70, radius: 14, color: '#e8f3f8' }),
    drawCircle({ x: 350, y: 214, radius: 8, color: '#dcebf2' }),
    drawShadow({ x: 200, y: 262, width: 210, opacity: 0.07 }),
    `<g opacity=".72">${drawEmoji(emoji, { x: 200, y: 158, size: 150 })}</g>`,
  ])
}

const PAGE_COLORS = {
  blue: { top: '#d6f1fb', bottom: '#f4fbfe' },
  orange: { top: '#ffeeda', bottom: '#fffaf3' },
  green: { top: '#dff5ea', bottom: '#f6fcf9' },
}

/** A pale background, on which a page shows its texts and buttons. */
export function drawPageBackground(color: keyof typeof PAGE_COLORS): string {
  const { top, bottom } = PAGE_COLORS[color]
  return createSvg(750, 420, [
    fillWithGradient(750, 420, top, bottom, 'vertical'),
    drawCircle({ x: 660, y: 40, radius: 150, color: WHITE, opacity: 0.4 }),
    drawCircle({ x: 60, y: 330, radius: 110, color: WHITE, opacity: 0.4 }),
    drawCircle({ x: 560, y: 350, radius: 46, color: WHITE, opacity: 0.35 }),
  ])
}

/** Draws the picture for the page that users see while the platform is under maintenance. */
export const drawMaintenancePicture = () =>
  createSvg(600, 460, [
    drawCircle({ x: 300, y: 220, radius: 180, color: '#e3f4fb' }),
    drawCircle({ x: 92, y: 116, radius: 16, color: '#d2ebf5' }),
    drawCircle({ x: 520, y: 90, radius: 22, color: '#e3f4fb' }),
    drawEmoji('cloud', { x: 128, y: 190, size: 84 }),
    drawEmoji('cloud', { x: 478, y: 160, size: 100 }),
    drawShadow({ x: 300, y: 372, width: 390, opacity: 0.08 }),
    drawEmoji('house-with-garden', { x: 300, y: 256, size: 224 }),
    drawEmoji('hammer-and-wrench', { x: 438, y: 318, size: 96 }),
    drawEmoji('construction', { x: 160, y: 328, size: 84 }),
  ])
