import { encode } from 'uqr'

export interface QrOptions {
  /** The width of the white border, in dots. */
  margin?: number
  /** The error correction, from low to high. A low one gives fewer and larger dots. */
  level?: 'L' | 'M' | 'Q' | 'H'
}

/** Returns the width of the code in dots, and its dark dots as a path for SVG or a canvas. */
export function createQrCode(
  text: string,
  { margin = 4, level = 'L' }: QrOptions = {},
): { size: number; path: string } {
  const { size, data } = encode(text, { ecc: level, border: margin })
  const dots = data.flatMap((row, y) => row.map((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : '')))
  return { size, path: dots.join('') }
}
