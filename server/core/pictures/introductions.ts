import { drawPicture } from '.'
import { createSvg, drawBox, drawCircle, drawText, fillCanvas, WHITE } from './svg'

/** A part of an introduction. */
export type Block =
  /** A large picture with a title below it. `hero` is the picture's path. */
  | { hero: string; title: string; line: string }
  | { heading: string }
  /** A paragraph. */
  | { text: string }
  /** A list with bullets. */
  | { points: string[] }
  /** A small picture beside a title and up to two lines. `picture` is its path. */
  | { picture: string; title: string; line: string }

interface DrawnBlock {
  height: number
  parts: string[]
}

const WIDTH = 750
const PADDING = 56
const CONTENT_WIDTH = WIDTH - 2 * PADDING
const BULLET_WIDTH = 34
const FONT_SIZE = 30
const LINE_HEIGHT = 48
/** A Chinese character is as wide as the font size. */
const CHARACTER_WIDTH = FONT_SIZE + 1

const TEXT_COLOR = '#22404d'
const SOFT_COLOR = '#5d6f78'
const BRAND_COLOR = '#109dc9'

/** Draws a long picture that introduces a product. It consists of blocks, from top to bottom. */
export function drawIntroduction(blocks: Block[]): string {
  let y = 0
  const parts: string[] = []
  for (const block of blocks) {
    if ('heading' in block) y += 28
    const drawnBlock = drawBlock(block, y)
    parts.push(...drawnBlock.parts)
    y += drawnBlock.height
  }
  const height = y + 60
  return createSvg(WIDTH, height, [fillCanvas(WIDTH, height, '#f1f9fc'), ...parts])
}

function drawBlock(block: Block, top: number): DrawnBlock {
  if ('hero' in block) return drawHero(block.hero, block.title, block.line)
  if ('heading' in block) return drawHeading(block.heading, top)
  if ('picture' in block) return drawCard(block.picture, block.title, block.line, top)
  return 'text' in block ? drawParagraph(block.text, top) : drawList(block.points, top)
}

/** The first block of a picture. */
const drawHero = (path: string, title: string, line: string): DrawnBlock => ({
  height: 650,
  parts: [
    embedPicture(path, 'width="750" height="422"'),
    drawText(title, WIDTH / 2, 534, 58, TEXT_COLOR, { isCentered: true, isBold: true }),
    drawText(line, WIDTH / 2, 600, 32, SOFT_COLOR, { isCentered: true }),
  ],
})

const drawHeading = (heading: string, top: number): DrawnBlock => ({
  height: 84,
  parts: [
    drawBox(PADDING, top + 14, 8, 36, { radius: 4, color: BRAND_COLOR }),
    drawText(heading, PADDING + 26, top + 46, 38, TEXT_COLOR, { isBold: true }),
  ],
})

function drawCard(path: string, title: string, line: string, top: number): DrawnBlock {
  const textX = PADDING + 262
  const lines = wrapText(line, 14).slice(0, 2)
  return {
    height: 196,
    parts: [
      drawBox(PADDING - 16, top, CONTENT_WIDTH + 32, 172, { radius: 24, color: WHITE }),
      embedPicture(path, `x="${PADDING + 8}" y="${top + 23}" width="224" height="126"`),
      drawText(title, textX, top + 66, 34, TEXT_COLOR, { isBold: true }),
      ...lines.map((text, index) => drawText(text, textX, top + 110 + index * 36, 26, SOFT_COLOR)),
    ],
  }
}

function drawParagraph(text: string, top: number): DrawnBlock {
  const lines = wrapText(text, Math.floor(CONTENT_WIDTH / CHARACTER_WIDTH))
  return {
    height: lines.length * LINE_HEIGHT + 24,
    parts: lines.map((line, index) => drawText(line, PADDING, getBaseline(top, index), FONT_SIZE, SOFT_COLOR)),
  }
}

function drawList(points: string[], top: number): DrawnBlock {
  const lineLength = Math.floor((CONTENT_WIDTH - BULLET_WIDTH) / CHARACTER_WIDTH)
  const lines = points.flatMap((point) =>
    wrapText(point, lineLength).map((text, index) => ({ text, hasBullet: index === 0 })),
  )
  const parts = lines.flatMap(({ text, hasBullet }, index) => {
    const baseline = getBaseline(top, index)
    const line = drawText(text, PADDING + BULLET_WIDTH, baseline, FONT_SIZE, SOFT_COLOR)
    return hasBullet ? [drawCircle(PADDING + 8, baseline - 10, 7, BRAND_COLOR), line] : [line]
  })
  return { height: lines.length * LINE_HEIGHT + 24, parts }
}

const getBaseline = (blockTop: number, lineIndex: number) => blockTop + 34 + lineIndex * LINE_HEIGHT

function embedPicture(path: string, attributes: string): string {
  const data = Buffer.from(drawPicture(path).body).toString('base64')
  return `<image href="data:image/svg+xml;base64,${data}" ${attributes}/>`
}

const CLOSING_PUNCTUATION = '，。！？、；：”》）'

/**
 * Breaks a text into lines of `length` characters. Lines never start with a closing punctuation mark. Removes the `**`
 * of bold text.
 */
function wrapText(text: string, length: number): string[] {
  const lines = ['']
  for (const character of text.replaceAll('**', '')) {
    const isLineFull = lines[lines.length - 1].length >= length
    if (isLineFull && !CLOSING_PUNCTUATION.includes(character)) lines.push('')
    lines[lines.length - 1] += character
  }
  return lines
}
