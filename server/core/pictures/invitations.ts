// The grounds of invitation posters. The app writes the inviter and the code into the white foot.
import { svg } from './artwork'
import { cover, text, whole } from './scenes'
import { topicOf } from './topics'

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
  /** The height that stays free, but for the hint. */
  foot: number
  hint?: string
}

export function invitation({ title, line, art }: Invitation, { width, height, foot, hint = '' }: Format): string {
  const [topic, number] = art.split('-')
  const pictured = height - foot - 190
  const zoom = Math.max(width / COVER.width, pictured / COVER.height)
  const left = (width - COVER.width * zoom) / 2
  const centred = (words: string, y: number, size: number, fill: string, weight = 400) =>
    text(words, width / 2, y, size, fill, `text-anchor="middle" font-weight="${weight}"`)
  return svg(
    width,
    height,
    whole(width, height, '#fff') +
      `<g transform="translate(${left} 0) scale(${zoom})">${cover(topicOf([topic]), Number(number))}</g>` +
      `<rect y="${pictured}" width="${width}" height="190" fill="#f0f8fb"/>` +
      centred(title, pictured + 88, 44, '#1f3d52', 700) +
      centred(line, pictured + 142, 26, '#5d7686') +
      text(hint, 36, height - 66, 24, '#8f959b'),
  )
}
