/** A ring chart's geometry, in rpx from its middle. */

export interface Sector {
  name: string
  /** Only its share of all values counts. */
  value: number
  colour: string
  /** Stands beside the ring, on a line. */
  label?: string
  /** Shows at a touch. */
  tip?: string
}

export const WIDTH = 750
export const HEIGHT = 400
const LINE = 36

interface Point {
  x: number
  y: number
}
/** `turn` goes clockwise from 0 at the top to 1. */
const pointAt = (turn: number, radius: number): Point => ({
  x: Math.round(Math.sin(turn * 2 * Math.PI) * radius * 100) / 100,
  y: Math.round(-Math.cos(turn * 2 * Math.PI) * radius * 100) / 100,
})

/** In two halves: a single arc that ends where it began isn't drawn. */
function arc(from: number, to: number, radius: number): string {
  const [start, ...others] = [from, (from + to) / 2, to].map((turn) => pointAt(turn, radius))
  return `M${start.x} ${start.y}${others.map(({ x, y }) => `A${radius} ${radius} 0 0 1 ${x} ${y}`).join('')}`
}

/** Moves the labels of one side apart, so that those of small sectors don't cover each other. */
function spread(places: Point[]) {
  const downward = [...places].sort((a, b) => a.y - b.y)
  let ceiling = -Infinity
  for (const place of downward) ceiling = (place.y = Math.max(place.y, ceiling)) + LINE
  let floor = (HEIGHT - LINE) / 2
  for (const place of downward.reverse()) floor = (place.y = Math.min(place.y, floor)) - LINE
}

/** Where each sector, its label and its tooltip go; the first starts at the top. Sectors without a value are left out. */
export function layRing(sectors: Sector[], radius: number, thickness: number) {
  const drawn = sectors.filter(({ value }) => value > 0 && Number.isFinite(value))
  const total = drawn.reduce((sum, { value }) => sum + value, 0)
  let reached = 0
  const laid = drawn.map((sector) => {
    const from = reached
    reached += sector.value / total
    const middle = (from + reached) / 2
    const side = middle <= 0.5 ? 1 : -1
    return {
      sector,
      side,
      path: arc(from, reached, radius - thickness / 2),
      heart: pointAt(middle, radius - thickness / 2),
      rim: pointAt(middle, radius),
      elbow: pointAt(middle, radius + 16),
      labelAt: { x: side * (radius + 26), y: pointAt(middle, radius + 16).y },
    }
  })
  for (const side of [1, -1]) spread(laid.filter((one) => one.side === side).map(({ labelAt }) => labelAt))
  return laid
}
