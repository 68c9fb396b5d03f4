import { createSvg, drawBox, drawText, fillCanvas, WHITE } from './svg'
import { drawCover } from './topicPictures'
import { getTopic } from './topics'

export interface Invitation {
  title: string
  /** A short text below the title. */
  line: string
  /** The name of a cover with its variant, such as `sleep-1`. */
  cover: string
}

export interface PosterFormat {
  width: number
  height: number
  /** The height of the white footer, which only contains the hint. */
  footerHeight: number
  hint?: string
}

const COVER_WIDTH = 640
const COVER_HEIGHT = 360
const TITLE_HEIGHT = 190

/**
 * Draws the background of an invitation poster. The app adds the name of the inviter and a QR code to the white footer.
 */
export function drawInvitation({ title, line, cover }: Invitation, format: PosterFormat): string {
  const { width, height, footerHeight, hint = '' } = format
  const [topic, variant] = cover.split('-')
  const coverBottom = height - footerHeight - TITLE_HEIGHT
  const scale = Math.max(width / COVER_WIDTH, coverBottom / COVER_HEIGHT)
  const coverLeft = (width - COVER_WIDTH * scale) / 2
  const coverSvg = drawCover(getTopic([topic]), Number(variant))
  return createSvg(width, height, [
    fillCanvas(width, height, WHITE),
    `<g transform="translate(${coverLeft} 0) scale(${scale})">${coverSvg}</g>`,
    drawBox(0, coverBottom, width, TITLE_HEIGHT, { color: '#f0f8fb' }),
    drawText(title, width / 2, coverBottom + 88, 44, '#1f3d52', { isBold: true, isCentered: true }),
    drawText(line, width / 2, coverBottom + 142, 26, '#5d7686', { isCentered: true }),
    drawText(hint, 36, height - 66, 24, '#8f959b'),
  ])
}
