import { drawEmoji, drawIcon, svg } from './artwork'

/** The pictures of the user's own pages. */

const box = (x: number, y: number, width: number, height: number, more: string) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="12" ${more}/>`
const words = (x: number, y: number, size: number, colour: string, text: string) =>
  `<text x="${x}" y="${y}" font-family="sans-serif" font-size="${size}" fill="${colour}">${text}</text>`
const MARKED = 'fill="none" stroke="#ea5973" stroke-width="4" stroke-dasharray="12 8"'

/** Transparent light and shadow, because the user chooses the color below them. */
export const drawProfileShade = () =>
  svg(
    750,
    460,
    `<linearGradient id="dusk" x2="0" y2="1"><stop stop-opacity=".14"/><stop offset="1" stop-opacity="0"/></linearGradient>
    <path d="M0 0h750v460H0z" fill="url(#dusk)"/>
    <g fill="#fff" opacity=".09"><circle cx="680" cy="30" r="210"/><circle cx="40" cy="440" r="170"/></g>`,
  )

export const drawWechatIdExample = () =>
  svg(
    512,
    200,
    box(0, 0, 512, 200, 'fill="#f1f3f5"') +
      box(20, 24, 472, 152, 'fill="#fff"') +
      drawEmoji('woman-light', 92, 100, 92) +
      words(164, 84, 30, '#2b2f33', '小鹿') +
      words(164, 134, 24, '#666b70', '微信号：xiaolu_88') +
      box(152, 102, 250, 48, MARKED),
  )

export const drawCropExample = () =>
  svg(
    640,
    420,
    box(0, 0, 640, 420, 'fill="#f1f3f5"') +
      box(190, 24, 260, 372, 'fill="#fff"') +
      drawEmoji('woman-light', 240, 76, 52) +
      box(280, 66, 120, 20, 'fill="#e3e8ec"') +
      drawIcon('qr-code', 320, 250, 230, '#2b2f33') +
      box(210, 140, 220, 220, MARKED) +
      words(466, 258, 24, '#ea5973', '只保留框内'),
  )
