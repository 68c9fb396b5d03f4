import { drawEmoji, drawIcon } from './icons'
import { drawEmojiIcon } from './smallPictures'
import { createSvg, drawBox, drawCircle, drawText, fillWithGradient, WHITE } from './svg'

/** The pictures of the health self-check. */

const CENTERED = { isCentered: true }

/** Fills the whole page. The label on the button says what a tap on the picture does. */
const drawInvitation = (title: string, subtitle: string, buttonLabel: string) =>
  createSvg(750, 1334, [
    fillWithGradient(750, 1334, '#2cc8e0', '#e9fbfd', 'vertical'),
    drawText(title, 375, 200, 68, WHITE, CENTERED),
    drawText(subtitle, 375, 280, 32, WHITE, CENTERED),
    drawCircle(375, 640, 270, WHITE, 0.35),
    drawCircle(375, 640, 210, WHITE, 0.9),
    drawEmoji('clipboard', 375, 640, 260, -6),
    drawEmoji('red-heart', 590, 450, 100, 14),
    drawEmoji('green-apple', 160, 810, 104, -10),
    drawEmoji('stethoscope', 580, 820, 130),
    drawBox(135, 1020, 480, 104, { radius: 52, color: '#109dc9' }),
    drawText(buttonLabel, 375, 1086, 38, WHITE, CENTERED),
  ])

const drawShareHint = () =>
  createSvg(750, 420, [
    drawIcon('arrow-bend-right-up', 640, 120, 180, WHITE),
    drawText('点击右上角', 375, 290, 44, WHITE, CENTERED),
    drawText('把自检表发给好友', 375, 360, 44, WHITE, CENTERED),
  ])

const HEADER_BACKGROUND = [fillWithGradient(640, 240, '#2cc8e0', '#109dc9'), drawCircle(580, 30, 120, WHITE, 0.14)]

const drawEmptyHeader = () => createSvg(640, 240, HEADER_BACKGROUND)
const drawHeader = (title: string, emoji: string) =>
  createSvg(640, 240, [...HEADER_BACKGROUND, drawText(title, 56, 140, 52, WHITE), drawEmoji(emoji, 510, 124, 150)])

/** The dial on which the page marks the body mass index. */
const drawBodyMassDial = () =>
  createSvg(600, 600, [
    drawCircle(300, 300, 200, '#e7f8fb'),
    drawCircle(300, 300, 160, '#bdeef5'),
    drawCircle(300, 300, 136, WHITE),
    drawCircle(300, 100, 14, '#109dc9'),
  ])

/** By folder and name. */
export const selfCheckPictures: Record<string, () => string> = {
  'growth/send-image': () => drawInvitation('邀请好友做自检', '把关心，变成一份看得见的结果', '邀请好友'),
  'growth/inspect-open': () => drawInvitation('好友邀你做自检', '花五分钟，听听身体想说什么', '开始检测'),
  'growth/share': drawShareHint,
  'grow/prompt-title': () => drawHeader('检测前请阅读', 'clipboard'),
  'grow/check-bg': () => drawHeader('健康自检', 'stethoscope'),
  'growth/info-top-bg': drawEmptyHeader,
  'growth/back': drawEmptyHeader,
  'growth/quality-index': drawBodyMassDial,
  'growth/info-top-icon': () => drawEmojiIcon('clipboard'),
  'growth/my-check': () => drawEmojiIcon('clipboard'),
  'growth/friend-check': () => drawEmojiIcon('handshake'),
  'growth/fans-check': () => drawEmojiIcon('heart-hands'),
  'growth/invite-check': () => drawEmojiIcon('love-letter'),
  'growth/new-invite-check': () => drawEmojiIcon('love-letter'),
  'growth/invite-self-checklist': () => drawEmojiIcon('card-index-dividers'),
  'growth/share-manage': () => drawEmojiIcon('megaphone'),
  'grow/document-icon': () => drawEmojiIcon('clipboard'),
  'study/target-click': () => drawEmojiIcon('pencil'),
  'target/check-diet': () => drawEmojiIcon('green-salad'),
  'target/check-target': () => drawEmojiIcon('bullseye'),
}
