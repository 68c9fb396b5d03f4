/** The geometry of `RingChart`. Points are in rpx, measured from the center of the ring. */

export interface Sector {
  name: string
  /** The size of the sector, relative to the sum of all values. */
  value: number
  color: string
  /** Shown beside the ring, with a line to the sector. */
  label?: string
  /** The text of the tooltip that appears when the user touches the sector. */
  tip?: string
}

export const WIDTH = 750
export const HEIGHT = 400
const MIN_LABEL_DISTANCE = 36
/** The line to a label leaves the ring, bends at this distance from it, and goes on horizontally. */
const LINE_BEND_DISTANCE = 16
/** The distance between the ring and its labels. */
const LABEL_DISTANCE = 26

interface Point {
  x: number
  y: number
}

/**
 * Calculates the positions of each sector, its label and its tooltip. The first sector starts at the top, and the
 * others follow clockwise. Sectors without a value are left out.
 */
export function layOutRing(sectors: Sector[], radius: number, thickness: number) {
  const visibleSectors = sectors.filter(({ value }) => value > 0 && Number.isFinite(value))
  const total = visibleSectors.reduce((sum, { value }) => sum + value, 0)
  /** SVG draws the ring as a thick line, which has half of its thickness on either side. */
  const lineRadius = radius - thickness / 2
  let end = 0
  const layouts = visibleSectors.map((sector) => {
    const start = end
    end += sector.value / total
    const middle = (start + end) / 2
    /** 1 if the label is on the right of the ring, -1 if it is on the left. */
    const side = middle <= 0.5 ? 1 : -1
    const labelLineBend = getPointAt(middle, radius + LINE_BEND_DISTANCE)
    return {
      sector,
      side,
      path: createArcPath(start, end, lineRadius),
      center: getPointAt(middle, lineRadius),
      labelLineStart: getPointAt(middle, radius),
      labelLineBend,
      labelPosition: { x: side * (radius + LABEL_DISTANCE), y: labelLineBend.y },
    }
  })
  for (const side of [1, -1]) {
    separateLabels(layouts.filter((layout) => layout.side === side).map(({ labelPosition }) => labelPosition))
  }
  return layouts
}

/** `turn` is the part of a full clockwise turn, from 0 at the top to 1. */
const getPointAt = (turn: number, radius: number): Point => ({
  x: Math.round(Math.sin(turn * 2 * Math.PI) * radius * 100) / 100,
  y: Math.round(-Math.cos(turn * 2 * Math.PI) * radius * 100) / 100,
})

/** Draws the arc in two halves, because SVG doesn't draw an arc that ends where it starts. */
function createArcPath(startTurn: number, endTurn: number, radius: number): string {
  const [start, middle, end] = [startTurn, (startTurn + endTurn) / 2, endTurn].map((turn) => getPointAt(turn, radius))
  const formatArc = ({ x, y }: Point) => `A${radius} ${radius} 0 0 1 ${x} ${y}`
  return `M${start.x} ${start.y}${formatArc(middle)}${formatArc(end)}`
}

/** Moves the labels of one side up or down, so that those of small sectors don't overlap. */
function separateLabels(labels: Point[]) {
  const fromTop = [...labels].sort((a, b) => a.y - b.y)
  let minY = -Infinity
  for (const label of fromTop) {
    label.y = Math.max(label.y, minY)
    minY = label.y + MIN_LABEL_DISTANCE
  }
  // The lowest labels may now be outside the chart. Move them back up, and those above them too if necessary.
  let maxY = (HEIGHT - MIN_LABEL_DISTANCE) / 2
  for (const label of fromTop.reverse()) {
    label.y = Math.min(label.y, maxY)
    maxY = label.y - MIN_LABEL_DISTANCE
  }
}
