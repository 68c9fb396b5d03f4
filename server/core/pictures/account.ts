/** Pictures for the pages about the user's account. */

import { drawEmoji, drawIcon } from './icons'
import { createSvg, drawBox, drawText, WHITE } from './svg'

/** The style of a box that marks the part of the picture that matters. */
const MARK = { radius: 12, borderColor: '#ea5973', borderWidth: 4, hasDashedBorder: true }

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
    drawBox({ x: 0, y: 0, width: 512, height: 200, radius: 12, color: '#f1f3f5' }),
    drawBox({ x: 20, y: 24, width: 472, height: 152, radius: 12, color: WHITE }),
    drawEmoji('woman-light', { x: 92, y: 100, size: 92 }),
    drawText('小鹿', { x: 164, y: 84, size: 30, color: '#2b2f33' }),
    drawText('微信号：xiaolu_88', { x: 164, y: 134, size: 24, color: '#666b70' }),
    drawBox({ x: 152, y: 102, width: 250, height: 48, ...MARK }),
  ])

/** Shows how to crop the picture of a WeChat QR code before the upload. */
export const drawCropExample = () =>
  createSvg(640, 420, [
    drawBox({ x: 0, y: 0, width: 640, height: 420, radius: 12, color: '#f1f3f5' }),
    drawBox({ x: 190, y: 24, width: 260, height: 372, radius: 12, color: WHITE }),
    drawEmoji('woman-light', { x: 240, y: 76, size: 52 }),
    drawBox({ x: 280, y: 66, width: 120, height: 20, radius: 12, color: '#e3e8ec' }),
    drawIcon('qr-code', { x: 320, y: 250, size: 230, color: '#2b2f33' }),
    drawBox({ x: 210, y: 140, width: 220, height: 220, ...MARK }),
    drawText('只保留框内', { x: 466, y: 258, size: 24, color: '#ea5973' }),
  ])
