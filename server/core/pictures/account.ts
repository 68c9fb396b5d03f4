import { drawEmoji, drawIcon } from './icons'
import { createSvg, drawBox, drawText, WHITE } from './svg'

/** Pictures for the pages about the user's account. */

/** A red, dashed line around the part that matters. */
const MARK = { radius: 12, stroke: '#ea5973', strokeWidth: 4, isDashed: true }

/** Transparent light and shadow. The user chooses the color below them. */
export const drawProfileShade = () =>
  createSvg(750, 460, [
    '<linearGradient id="shade" x2="0" y2="1"><stop stop-opacity=".14"/><stop offset="1" stop-opacity="0"/></linearGradient>',
    '<path d="M0 0h750v460H0z" fill="url(#shade)"/>',
    `<g fill="${WHITE}" opacity=".09"><circle cx="680" cy="30" r="210"/><circle cx="40" cy="440" r="170"/></g>`,
  ])

/** Shows where users find their WeChat id. */
export const drawWechatIdExample = () =>
  createSvg(512, 200, [
    drawBox(0, 0, 512, 200, { radius: 12, color: '#f1f3f5' }),
    drawBox(20, 24, 472, 152, { radius: 12, color: WHITE }),
    drawEmoji('woman-light', 92, 100, 92),
    drawText('小鹿', 164, 84, 30, '#2b2f33'),
    drawText('微信号：xiaolu_88', 164, 134, 24, '#666b70'),
    drawBox(152, 102, 250, 48, MARK),
  ])

/** Shows how to crop the picture of a WeChat QR code before the upload. */
export const drawCropExample = () =>
  createSvg(640, 420, [
    drawBox(0, 0, 640, 420, { radius: 12, color: '#f1f3f5' }),
    drawBox(190, 24, 260, 372, { radius: 12, color: WHITE }),
    drawEmoji('woman-light', 240, 76, 52),
    drawBox(280, 66, 120, 20, { radius: 12, color: '#e3e8ec' }),
    drawIcon('qr-code', 320, 250, 230, '#2b2f33'),
    drawBox(210, 140, 220, 220, MARK),
    drawText('只保留框内', 466, 258, 24, '#ea5973'),
  ])
