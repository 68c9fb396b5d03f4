/** The backgrounds of the posters with which users invite others to buy a product. */

import { createSvg, drawBox, drawText, fillCanvas, WHITE } from './svg'
import { COVER_HEIGHT, COVER_WIDTH, drawCover } from './topicPictures'
import { getTopic } from './topics'

export interface Invitation {
  title: string
  subtitle: string
  /** The name of a cover: its topic and its variant, such as `sleep-1`. */
  coverName: string
}

export interface PosterFormat {
  width: number
  height: number
  /** The height of the white footer. The app adds the name of the inviter and a QR code there. */
  footerHeight: number
  /** A text in the footer, which tells the reader to scan the QR code. */
  hint?: string
}

const TITLE_PANEL_HEIGHT = 190

export function drawInvitationPoster({ title, subtitle, coverName }: Invitation, format: PosterFormat): string {
  const { width, height, footerHeight, hint = '' } = format
  const [topic, variant] = coverName.split('-')
  const coverBottom = height - footerHeight - TITLE_PANEL_HEIGHT
  // The cover fills the area above the title. What is too wide is cut off, and what is too high is behind the title.
  const scale = Math.max(width / COVER_WIDTH, coverBottom / COVER_HEIGHT)
  const coverLeft = (width - COVER_WIDTH * scale) / 2
  const coverSvg = drawCover(getTopic([topic]), Number(variant))
  return createSvg(width, height, [
    fillCanvas(width, height, WHITE),
    `<g transform="translate(${coverLeft} 0) scale(${scale})">${coverSvg}</g>`,
    drawBox({ x: 0, y: coverBottom, width, height: TITLE_PANEL_HEIGHT, color: '#f0f8fb' }),
    drawText(title, { x: width / 2, y: coverBottom + 88, size: 44, color: '#1f3d52', isBold: true, isCentered: true }),
    drawText(subtitle, { x: width / 2, y: coverBottom + 142, size: 26, color: '#5d7686', isCentered: true }),
    drawText(hint, { x: 36, y: height - 66, size: 24, color: '#8f959b' }),
  ])
}
