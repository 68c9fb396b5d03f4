/** The geometry of `RingChart`. All lengths are in rpx, and points are measured from the center of the chart. */

export interface Sector {
  name: string
  /** Any positive number. The sector gets the part of the ring that its value has in the sum of all values. */
  value: number
  color: string
  /** Shown beside the ring, with a line to the sector. */
  label?: string
  /** The text of the tooltip that appears when the user touches the sector. */
  tip?: string
}

export const WIDTH = 750
export const HEIGHT = 400
/** The vertical distance that two labels need so that they don't overlap. */
const MIN_LABEL_SPACING = 36
/** The line to a label leaves the ring, bends at this distance from it, and goes on to the label horizontally. */
const LINE_BEND_DISTANCE = 16
/** The horizontal distance between the ring and its labels. */
const RING_TO_LABEL_DISTANCE = 26
/** The distance between a label and the end of its line. */
const LINE_TO_LABEL_DISTANCE = 6

interface Point {
  x: number
  y: number
}

interface Label extends Point {
  text: string
  isOnRight: boolean
  lineStart: Point
  lineBendX: number
}

/**
 * Calculates the positions of each sector, its label and its tooltip. The first sector starts at the top, and the
 * others follow clockwise. Sectors without a value are left out.
 */
export function layOutRing(sectors: Sector[], radius: number, thickness: number) {
  const visibleSectors = sectors.filter(({ value }) => value > 0 && Number.isFinite(value))
  const total = visibleSectors.reduce((sum, { value }) => sum + value, 0)
  const lineRadius = getLineRadius(radius, thickness)
  let endTurn = 0
  const layouts = visibleSectors.map((sector) => {
    const startTurn = endTurn
    endTurn += sector.value / total
    const middleTurn = (startTurn + endTurn) / 2
    return {
      sector,
      path: createArcPath(startTurn, endTurn, lineRadius),
      tooltipPosition: getPointAt(middleTurn, lineRadius),
      label: sector.label ? createLabel(sector.label, middleTurn, radius) : undefined,
    }
  })
  const labels = layouts.flatMap(({ label }) => label ?? [])
  moveLabelsApart(labels.filter(({ isOnRight }) => isOnRight))
  moveLabelsApart(labels.filter(({ isOnRight }) => !isOnRight))
  return layouts
}

/** SVG draws the ring as a thick line. Returns the radius of the middle of this line. */
export const getLineRadius = (outerRadius: number, thickness: number) => outerRadius - thickness / 2

/** `turn` is a position on the ring as a part of a full clockwise turn. 0 and 1 are at the top. */
const getPointAt = (turn: number, radius: number): Point => ({
  x: Math.round(Math.sin(turn * 2 * Math.PI) * radius * 100) / 100,
  y: Math.round(-Math.cos(turn * 2 * Math.PI) * radius * 100) / 100,
})

/** Draws the arc in two halves, because SVG doesn't draw an arc that ends where it starts. */
function createArcPath(startTurn: number, endTurn: number, radius: number): string {
  const start = getPointAt(startTurn, radius)
  const middle = getPointAt((startTurn + endTurn) / 2, radius)
  const end = getPointAt(endTurn, radius)
  // The flags `0 0 1` mean: not rotated, the short way, clockwise.
  const formatArc = ({ x, y }: Point) => `A${radius} ${radius} 0 0 1 ${x} ${y}`
  return `M${start.x} ${start.y}${formatArc(middle)}${formatArc(end)}`
}

function createLabel(text: string, turn: number, radius: number): Label {
  const isOnRight = turn <= 0.5
  const x = radius + RING_TO_LABEL_DISTANCE
  const lineBend = getPointAt(turn, radius + LINE_BEND_DISTANCE)
  return {
    text,
    isOnRight,
    lineStart: getPointAt(turn, radius),
    lineBendX: lineBend.x,
    x: isOnRight ? x : -x,
    y: lineBend.y,
  }
}

export function createLabelLine({ lineStart, lineBendX, x, y, isOnRight }: Label): string {
  const lineEndX = isOnRight ? x - LINE_TO_LABEL_DISTANCE : x + LINE_TO_LABEL_DISTANCE
  return `M${lineStart.x} ${lineStart.y}L${lineBendX} ${y}H${lineEndX}`
}

/**
 * Moves the labels of one side up or down, so that those of small sectors don't overlap. There is room for 11 labels on
 * a side.
 */
function moveLabelsApart(labels: Label[]) {
  const fromTop = [...labels].sort((a, b) => a.y - b.y)
  let minY = -Infinity
  for (const label of fromTop) {
    label.y = Math.max(label.y, minY)
    minY = label.y + MIN_LABEL_SPACING
  }
  // The lowest labels may now be outside the chart. Move them back up, and those above them too if necessary.
  const chartBottom = HEIGHT / 2
  let maxY = chartBottom - MIN_LABEL_SPACING / 2 // Half of the label's text is below its position.
  for (const label of [...fromTop].reverse()) {
    label.y = Math.min(label.y, maxY)
    maxY = label.y - MIN_LABEL_SPACING
  }
}
