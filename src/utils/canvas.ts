/** Phones give an empty picture for a canvas beyond these. */
const MOST_PIXELS = 16_000_000
const LONGEST_SIDE = 16_000

/** The wanted scale, or for a very long picture the largest that a phone can draw. */
export const fittingScale = (width: number, height: number, wanted: number) =>
  Math.min(wanted, Math.sqrt(MOST_PIXELS / (width * height)), LONGEST_SIDE / Math.max(width, height))
