/** Draws the long pictures with which courses, classes and the membership are introduced to buyers. */

import { drawPicture } from './index'
import { createSvg, drawBox, drawCircle, drawText, fillCanvas, WHITE } from './svg'

/** An introduction consists of blocks, from top to bottom. */
export type Block =
  /** A large picture, as wide as the introduction, with a title below it. `hero` is the picture's path. */
  | { hero: string; title: string; subtitle: string }
  | { heading: string }
  /** A paragraph. */
  | { text: string }
  /** A list with bullets. */
  | { points: string[] }
  /**
   * A small picture, with a title and a description beside it. `picture` is its path. The description has two lines at
   * most.
   */
  | { picture: string; title: string; description: string }

interface DrawnBlock {
  /** The distance to the next block. */
  height: number
  /** SVG elements. */
  parts: string[]
}

const WIDTH = 750
const PADDING = 56
const CONTENT_WIDTH = WIDTH - 2 * PADDING
const BULLET_WIDTH = 34
const FONT_SIZE = 30
const LINE_HEIGHT = 48

/**
 * A Chinese character is as wide as the font size. One more pixel per character leaves room for a punctuation mark at
 * the end of a full line.
 */
const CHARACTER_WIDTH = FONT_SIZE + 1
const GAP_BELOW = 24
const CARD_HEIGHT = 172

/** In characters. */
const CARD_LINE_LENGTH = 14
const MAX_CARD_LINES = 2

const TEXT_COLOR = '#22404d'
const SOFT_COLOR = '#5d6f78'
const BRAND_COLOR = '#109dc9'

export function drawIntroduction(blocks: Block[]): string {
  let y = 0
  const parts: string[] = []
  for (const block of blocks) {
    const drawnBlock = drawBlock(block, y)
    parts.push(...drawnBlock.parts)
    y += drawnBlock.height
  }
  const bottomPadding = 60
  const height = y + bottomPadding
  return createSvg(WIDTH, height, [fillCanvas(WIDTH, height, '#f1f9fc'), ...parts])
}

function drawBlock(block: Block, top: number): DrawnBlock {
  if ('hero' in block) return drawHero(block.hero, block.title, block.subtitle, top)
  if ('heading' in block) return drawHeading(block.heading, top)
  if ('picture' in block) return drawCard(block.picture, block.title, block.description, top)
  if ('text' in block) return drawParagraph(block.text, top)
  return drawList(block.points, top)
}

const drawHero = (path: string, title: string, subtitle: string, top: number): DrawnBlock => ({
  height: 650,
  parts: [
    embedPicture(path, { x: 0, y: top, width: WIDTH, height: 422 }),
    drawText(title, { x: WIDTH / 2, y: top + 534, size: 58, color: TEXT_COLOR, isCentered: true, isBold: true }),
    drawText(subtitle, { x: WIDTH / 2, y: top + 600, size: 32, color: SOFT_COLOR, isCentered: true }),
  ],
})

const drawHeading = (heading: string, top: number): DrawnBlock => ({
  height: 112,
  parts: [
    drawBox({ x: PADDING, y: top + 42, width: 8, height: 36, radius: 4, color: BRAND_COLOR }),
    drawText(heading, { x: PADDING + 26, y: top + 74, size: 38, color: TEXT_COLOR, isBold: true }),
  ],
})

function drawCard(path: string, title: string, description: string, top: number): DrawnBlock {
  const textX = PADDING + 262
  const lines = wrapText(description, CARD_LINE_LENGTH).slice(0, MAX_CARD_LINES)
  return {
    height: CARD_HEIGHT + GAP_BELOW,
    parts: [
      drawBox({ x: PADDING - 16, y: top, width: CONTENT_WIDTH + 32, height: CARD_HEIGHT, radius: 24, color: WHITE }),
      embedPicture(path, { x: PADDING + 8, y: top + 23, width: 224, height: 126 }),
      drawText(title, { x: textX, y: top + 66, size: 34, color: TEXT_COLOR, isBold: true }),
      ...lines.map((text, index) =>
        drawText(text, { x: textX, y: top + 110 + index * 36, size: 26, color: SOFT_COLOR }),
      ),
    ],
  }
}

function drawParagraph(text: string, top: number): DrawnBlock {
  const lines = wrapText(text, Math.floor(CONTENT_WIDTH / CHARACTER_WIDTH))
  return {
    height: getTextHeight(lines.length),
    parts: lines.map((line, index) =>
      drawText(line, { x: PADDING, y: getBaseline(top, index), size: FONT_SIZE, color: SOFT_COLOR }),
    ),
  }
}

function drawList(points: string[], top: number): DrawnBlock {
  const lineLength = Math.floor((CONTENT_WIDTH - BULLET_WIDTH) / CHARACTER_WIDTH)
  const lines = points.flatMap((point) =>
    wrapText(point, lineLength).map((text, index) => ({ text, hasBullet: index === 0 })),
  )
  const parts = lines.flatMap(({ text, hasBullet }, index) => {
    const baseline = getBaseline(top, index)
    const line = drawText(text, { x: PADDING + BULLET_WIDTH, y: baseline, size: FONT_SIZE, color: SOFT_COLOR })
    return hasBullet ? [drawCircle({ x: PADDING + 8, y: baseline - 10, radius: 7, color: BRAND_COLOR }), line] : [line]
  })
  return { height: getTextHeight(lines.length), parts }
}

const getTextHeight = (lineCount: number) => lineCount * LINE_HEIGHT + GAP_BELOW
const getBaseline = (blockTop: number, lineIndex: number) => blockTop + 34 + lineIndex * LINE_HEIGHT

interface Area {
  x: number
  y: number
  width: number
  height: number
}

function embedPicture(path: string, { x, y, width, height }: Area): string {
  const data = Buffer.from(drawPicture(path).body).toString('base64')
  return `<image href="data:image/svg+xml;base64,${data}" x="${x}" y="${y}" width="${width}" height="${height}"/>`
}

const CLOSING_PUNCTUATION = '，。！？、；：”》）'

/**
 * Breaks a text into lines of up to `maxLength` characters. Closing punctuation stays on the line before it, even if
 * that line is full. Removes the `**` that mark bold text.
 */
function wrapText(text: string, maxLength: number): string[] {
  const lines = ['']
  for (const character of text.replaceAll('**', '')) {
    const isLineFull = lines[lines.length - 1].length >= maxLength
    if (isLineFull && !CLOSING_PUNCTUATION.includes(character)) lines.push('')
    lines[lines.length - 1] += character
  }
  return lines
}
