/** The entry tickets of the launch event (发布礼). */

import { drawEmoji } from './icons'
import { createSvg, drawBox, drawCircle, drawText, fillWithGradient, WHITE } from './svg'

const HEADLINE = { isBold: true, isCentered: true, letterSpacing: 4 }
const RED = '#b3261e'
const BROWN = '#a8743a'
const GOLD = '#ffe3a3'

/**
 * An entry ticket with gaps for the photo, name, number, edition and QR code. `TemplateFace.vue` in the app fills them
 * in, so the positions have to match.
 */
export const drawEntryTicketTemplate = () =>
  createSvg(680, 1252, [
    fillWithGradient(680, 1252, '#fff1dc', '#fffdf8', 'vertical'),
    drawBox({ x: 20, y: 20, width: 640, height: 1212, radius: 24, borderColor: RED, borderWidth: 6 }),
    drawEmoji('party-popper', { x: 340, y: 170, size: 150 }),
    drawText('VelmoraAI发布礼', { x: 340, y: 350, size: 58, color: RED, ...HEADLINE }),
    drawText('入 场 券', { x: 340, y: 430, size: 44, color: BROWN, ...HEADLINE }),
    drawCircle({ x: 340, y: 608, radius: 90, color: '#d9a961' }),
    drawText('诚邀您共同见证', { x: 340, y: 930, size: 32, color: BROWN, isCentered: true }),
    drawBox({ x: 60, y: 1010, width: 560, height: 194, radius: 20, color: RED }),
    drawText('长按扫码免费领取入场券', { x: 256, y: 1096, size: 28, color: WHITE }),
    drawText('Velmora · 万人共创', { x: 256, y: 1146, size: 24, color: GOLD }),
  ])

/** Shows users what they will get. */
export const drawSampleEntryTicket = () =>
  createSvg(680, 420, [
    fillWithGradient(680, 420, '#fff1dc', '#fffdf8', 'vertical'),
    drawBox({ x: 16, y: 16, width: 648, height: 388, radius: 16, borderColor: '#d9a961', borderWidth: 4 }),
    drawText('VelmoraAI发布礼入场券', { x: 340, y: 96, size: 42, color: RED, ...HEADLINE }),
    drawCircle({ x: 340, y: 206, radius: 70, color: '#f6dfb4' }),
    drawEmoji('woman-light', { x: 340, y: 206, size: 104 }),
    drawBox({ x: 240, y: 296, width: 200, height: 48, radius: 24, color: RED }),
    drawText('您的姓名', { x: 340, y: 330, size: 26, color: WHITE, isCentered: true }),
    drawText('样票', { x: 340, y: 380, size: 22, color: BROWN, isCentered: true }),
  ])
