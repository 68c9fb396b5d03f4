/*
 * Draws an SVG in the style of a QR code: dots that depend only on `number`, three corner squares
 * in the space kept free for them, and a logo over the middle.
 */
import { sign, svg } from './artwork'

const SIZE = 25
const DOT = 16
const QUIET = 4

const corners = [
  [0, 0],
  [SIZE - 7, 0],
  [0, SIZE - 7],
]
/**
 * Includes a margin of one cell around each square: with `left` at 18, columns 17 to 25 get no
 * dots.
 */
const inCorner = (x: number, y: number) =>
  corners.some(([left, top]) => x >= left - 1 && x <= left + 7 && y >= top - 1 && y <= top + 7)
const square = (x: number, y: number, size: number, colour: string) =>
  `<rect x="${(x + QUIET) * DOT}" y="${(y + QUIET) * DOT}" width="${size * DOT}" height="${size * DOT}" fill="${colour}"/>`

/** Looks like a code to scan, and leads nowhere. */
export function qrCode(_: string, number: number): string {
  const whole = (SIZE + 2 * QUIET) * DOT
  const middle = whole / 2
  let dots = ''
  // Without the 1, number 0 would give a seed that stays 0 in each step below.
  let seed = number + 1
  for (let y = 0; y < SIZE; y++) {
    for (let x = 0; x < SIZE; x++) {
      // The product stays below 2 ** 53, so the remainder is exact.
      seed = (seed * 48_271) % 2_147_483_647
      if (!inCorner(x, y) && seed % 100 < 48)
        dots += `M${(x + QUIET) * DOT} ${(y + QUIET) * DOT}h${DOT}v${DOT}h-${DOT}z`
    }
  }
  return svg(
    whole,
    whole,
    `<rect width="${whole}" height="${whole}" fill="#fff"/><path d="${dots}" fill="#23282d"/>` +
      corners
        .map(
          ([x, y]) => square(x, y, 7, '#23282d') + square(x + 1, y + 1, 5, '#fff') + square(x + 2, y + 2, 3, '#23282d'),
        )
        .join('') +
      `<rect x="${middle - 52}" y="${middle - 52}" width="104" height="104" rx="20" fill="#fff"/>${sign('wechat-logo-fill', middle, middle, 84, '#2aae67')}`,
  )
}
