import { encode } from 'uqr'

export interface QrOptions {
  /** The white rim, in dots. */
  margin?: number
  /** How much of it may be spoilt; the lowest level has the largest dots. */
  level?: 'L' | 'M' | 'Q' | 'H'
}

/** A text's QR code: how many dots it is wide, and its dark ones as a path for SVG or a canvas. */
export function qrShape(text: string, { margin = 4, level = 'L' }: QrOptions = {}): { size: number; path: string } {
  const { size, data } = encode(text, { ecc: level, border: margin })
  const dots = data.flatMap((row, y) => row.map((dark, x) => (dark ? `M${x} ${y}h1v1h-1z` : '')))
  return { size, path: dots.join('') }
}
