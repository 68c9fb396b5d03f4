// On phones, a larger canvas produces an empty picture.
const MAX_PIXELS = 16_000_000
const MAX_SIDE = 16_000

/** Returns the wanted scale, or a smaller one if the canvas would be too large for phones. */
export function limitCanvasScale(width: number, height: number, wantedScale: number): number {
  const maxScaleByPixels = Math.sqrt(MAX_PIXELS / (width * height))
  const maxScaleBySide = MAX_SIDE / Math.max(width, height)
  return Math.min(wantedScale, maxScaleByPixels, maxScaleBySide)
}
