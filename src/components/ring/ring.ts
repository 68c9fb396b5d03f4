/**
 * The geometry of `RingChart`. All lengths are in rpx (1/750 of the screen's width), and points are measured from the
 * center of the chart. A "turn" is a position on the ring as a part of a full clockwise turn: 0 is the top, 0.25 the
 * right, and 1 the top again.
 */

export interface Sector {
  name: string
  /** Any positive number. The sector gets the part of the ring that its value has in the sum of all values. */
  value: number
  color: string
  /** Shown beside the ring, with a line to the sector. */
  label?: string
  /** The text of the tooltip that appears when the user touches the sector. */
  tooltip?: string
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

/** A tooltip appears above its position, and takes up this much height there. */
const TOOLTIP_HEIGHT = 76

interface Point {
  x: number
  y: number
}

interface Label extends Point {
  text: string
  isOnRight: boolean
  lineStart: Point
  /** The line bends here, at the height of the label. */
  lineBendX: number
}

interface SectorLayout {
  sector: Sector
  /** The `d` attribute of the SVG path. */
  path: string
  tooltipPosition: Point
  label?: Label
}

/**
 * Calculates the positions of each sector, its label and its tooltip. The first sector starts at the top, and the
 * others follow clockwise. Sectors without a value are left out.
 */
export function computeRingLayout(sectors: Sector[], outerRadius: number, thickness: number): SectorLayout[] {
  const visibleSectors = sectors.filter(({ value }) => value > 0 && Number.isFinite(value))
  const total = visibleSectors.reduce((sum, { value }) => sum + value, 0)
  const lineRadius = getLineRadius(outerRadius, thickness)
  const layouts: SectorLayout[] = []
  let startTurn = 0
  for (const sector of visibleSectors) {
    const endTurn = startTurn + sector.value / total
    const middleTurn = (startTurn + endTurn) / 2
    layouts.push({
      sector,
      path: createArcPath(startTurn, endTurn, lineRadius),
      tooltipPosition: getTooltipPosition(middleTurn, lineRadius),
      label: sector.label ? createLabel(sector.label, middleTurn, outerRadius) : undefined,
    })
    startTurn = endTurn
  }
  // This changes the labels that `layouts` contains.
  const labels = layouts.map(({ label }) => label).filter((label) => label !== undefined)
  moveLabelsApart(labels.filter(({ isOnRight }) => isOnRight))
  moveLabelsApart(labels.filter(({ isOnRight }) => !isOnRight))
  return layouts
}

/** SVG draws the ring as a thick line. Returns the radius of the middle of this line. */
export const getLineRadius = (outerRadius: number, thickness: number) => outerRadius - thickness / 2

const roundToHundredths = (length: number) => Math.round(length * 100) / 100

const getPointAt = (turn: number, radius: number): Point => ({
  x: roundToHundredths(Math.sin(turn * 2 * Math.PI) * radius),
  y: roundToHundredths(-Math.cos(turn * 2 * Math.PI) * radius),
})

/** The tooltip is at the middle of its sector, but never above the chart, where the title bar would cover it. */
function getTooltipPosition(middleTurn: number, radius: number): Point {
  const { x, y } = getPointAt(middleTurn, radius)
  const chartTop = -HEIGHT / 2
  return { x, y: Math.max(y, chartTop + TOOLTIP_HEIGHT) }
}

/** Draws the arc in two halves, because SVG doesn't draw an arc that ends where it starts. */
function createArcPath(startTurn: number, endTurn: number, radius: number): string {
  const start = getPointAt(startTurn, radius)
  const middle = getPointAt((startTurn + endTurn) / 2, radius)
  const end = getPointAt(endTurn, radius)
  // The flags `0 0 1` mean: not rotated, the short way, clockwise.
  const formatArc = ({ x, y }: Point) => `A${radius} ${radius} 0 0 1 ${x} ${y}`
  return `M${start.x} ${start.y}${formatArc(middle)}${formatArc(end)}`
}

function createLabel(text: string, turn: number, outerRadius: number): Label {
  const isOnRight = turn <= 0.5
  const distanceFromCenter = outerRadius + RING_TO_LABEL_DISTANCE
  const lineBend = getPointAt(turn, outerRadius + LINE_BEND_DISTANCE)
  return {
    text,
    isOnRight,
    lineStart: getPointAt(turn, outerRadius),
    lineBendX: lineBend.x,
    x: isOnRight ? distanceFromCenter : -distanceFromCenter,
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
