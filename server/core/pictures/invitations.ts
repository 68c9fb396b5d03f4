import { svg } from './artwork'
import { drawCover, drawText, fillCanvas } from './scenes'
import { findTopic } from './topics'

/** The background of an invitation poster. The app draws the name of the inviter and the QR code into the white footer. */
export interface Invitation {
  title: string
  line: string
  /** The name of a cover, such as `sleep-1`. */
  art: string
}

const COVER = { width: 640, height: 360 }

export interface Format {
  width: number
  height: number
  /** The height of the white footer, which only contains the hint. */
  footerHeight: number
  hint?: string
}

export function drawInvitation(
  { title, line, art }: Invitation,
  { width, height, footerHeight, hint = '' }: Format,
): string {
  const [topic, number] = art.split('-')
  const pictured = height - footerHeight - 190
  const zoom = Math.max(width / COVER.width, pictured / COVER.height)
  const left = (width - COVER.width * zoom) / 2
  const centred = (words: string, y: number, size: number, fill: string, weight = 400) =>
    drawText(words, width / 2, y, size, fill, `text-anchor="middle" font-weight="${weight}"`)
  return svg(
    width,
    height,
    fillCanvas(width, height, '#fff') +
      `<g transform="translate(${left} 0) scale(${zoom})">${drawCover(findTopic([topic]), Number(number))}</g>` +
      `<rect y="${pictured}" width="${width}" height="190" fill="#f0f8fb"/>` +
      centred(title, pictured + 88, 44, '#1f3d52', 700) +
      centred(line, pictured + 142, 26, '#5d7686') +
      drawText(hint, 36, height - 66, 24, '#8f959b'),
  )
}
