/** The pictures of the health self-check. */

import { drawEmoji, drawIcon } from './icons'
import { createSvg, drawBox, drawCircle, drawText, fillWithGradient, WHITE } from './svg'

const PAGE_WIDTH = 750
const PAGE_HEIGHT = 1334

/** Fills the whole page. Its button is only drawn: the user can tap anywhere on the picture. */
const drawInvitationPage = (title: string, subtitle: string, buttonLabel: string) =>
  createSvg(PAGE_WIDTH, PAGE_HEIGHT, [
    fillWithGradient(PAGE_WIDTH, PAGE_HEIGHT, '#2cc8e0', '#e9fbfd', 'vertical'),
    drawText(title, { x: 375, y: 200, size: 68, color: WHITE, isCentered: true }),
    drawText(subtitle, { x: 375, y: 280, size: 32, color: WHITE, isCentered: true }),
    drawCircle({ x: 375, y: 640, radius: 270, color: WHITE, opacity: 0.35 }),
    drawCircle({ x: 375, y: 640, radius: 210, color: WHITE, opacity: 0.9 }),
    drawEmoji('clipboard', { x: 375, y: 640, size: 260, rotation: -6 }),
    drawEmoji('red-heart', { x: 590, y: 450, size: 100, rotation: 14 }),
    drawEmoji('green-apple', { x: 160, y: 810, size: 104, rotation: -10 }),
    drawEmoji('stethoscope', { x: 580, y: 820, size: 130 }),
    drawBox({ x: 135, y: 1020, width: 480, height: 104, radius: 52, color: '#109dc9' }),
    drawText(buttonLabel, { x: 375, y: 1086, size: 38, color: WHITE, isCentered: true }),
  ])

/** White on a transparent background, because the page shows it above a dark overlay. */
const drawShareHint = () =>
  createSvg(750, 420, [
    drawIcon('arrow-bend-right-up', { x: 640, y: 120, size: 180, color: WHITE }),
    drawText('点击右上角', { x: 375, y: 290, size: 44, color: WHITE, isCentered: true }),
    drawText('把自检表发给好友', { x: 375, y: 360, size: 44, color: WHITE, isCentered: true }),
  ])

const HEADER_BACKGROUND = [
  fillWithGradient(640, 240, '#2cc8e0', '#109dc9'),
  drawCircle({ x: 580, y: 30, radius: 120, color: WHITE, opacity: 0.14 }),
]

const drawHeaderBackground = () => createSvg(640, 240, HEADER_BACKGROUND)
const drawHeaderWithTitle = (title: string, emoji: string) =>
  createSvg(640, 240, [
    ...HEADER_BACKGROUND,
    drawText(title, { x: 56, y: 140, size: 52, color: WHITE }),
    drawEmoji(emoji, { x: 510, y: 124, size: 150 }),
  ])

/** An empty dial for the body mass index. The page adds the scale and the value. */
const drawBodyMassDial = () =>
  createSvg(600, 600, [
    drawCircle({ x: 300, y: 300, radius: 200, color: '#e7f8fb' }),
    drawCircle({ x: 300, y: 300, radius: 160, color: '#bdeef5' }),
    drawCircle({ x: 300, y: 300, radius: 136, color: WHITE }),
    drawCircle({ x: 300, y: 100, radius: 14, color: '#109dc9' }),
  ])

/** The keys are paths as `specialPictures` describes them. Some files are in `grow`, and others in `growth`. */
export const selfCheckPictures: Record<string, () => string> = {
  'growth/send-image': () => drawInvitationPage('邀请好友做自检', '把关心，变成一份看得见的结果', '邀请好友'),
  'growth/inspect-open': () => drawInvitationPage('好友邀你做自检', '花五分钟，听听身体想说什么', '开始检测'),
  'growth/share': drawShareHint,
  'grow/prompt-title': () => drawHeaderWithTitle('检测前请阅读', 'clipboard'),
  'grow/check-bg': () => drawHeaderWithTitle('健康自检', 'stethoscope'),
  'growth/info-top-bg': drawHeaderBackground,
  // The head of a dialog, not a back button.
  'growth/back': drawHeaderBackground,
  'growth/quality-index': drawBodyMassDial,
}
