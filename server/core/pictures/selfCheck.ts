import { drawEmoji, drawIcon, svg } from './artwork'
import { drawCircle, defineGradient, drawText, fillCanvas } from './scenes'

const CENTRED = 'text-anchor="middle"'
const icon = (drawing: string) => () => svg(96, 96, drawEmoji(drawing, 48, 48, 84))

/** A picture for the whole page. The button in it says what a tap does. */
const invitation = (title: string, line: string, button: string) => () =>
  svg(
    750,
    1334,
    defineGradient('#2cc8e0', '#e9fbfd', true) +
      fillCanvas(750, 1334) +
      drawText(title, 375, 200, 68, '#fff', CENTRED) +
      drawText(line, 375, 280, 32, '#fff', CENTRED) +
      drawCircle(375, 640, 270, '#fff', 0.35) +
      drawCircle(375, 640, 210, '#fff', 0.9) +
      drawEmoji('clipboard', 375, 640, 260, -6) +
      drawEmoji('red-heart', 590, 450, 100, 14) +
      drawEmoji('green-apple', 160, 810, 104, -10) +
      drawEmoji('stethoscope', 580, 820, 130) +
      '<rect x="135" y="1020" width="480" height="104" rx="52" fill="#109dc9"/>' +
      drawText(button, 375, 1086, 38, '#fff', CENTRED),
  )

const shareHint = () =>
  svg(
    750,
    420,
    drawIcon('arrow-bend-right-up', 640, 120, 180, '#fff') +
      drawText('点击右上角', 375, 290, 44, '#fff', CENTRED) +
      drawText('把自检表发给好友', 375, 360, 44, '#fff', CENTRED),
  )

const ground = () =>
  defineGradient('#2cc8e0', '#109dc9') + fillCanvas(640, 240) + drawCircle(580, 30, 120, '#fff', 0.14)
const heading = (words: string, drawing: string) => () =>
  svg(640, 240, ground() + drawText(words, 56, 140, 52, '#fff') + drawEmoji(drawing, 510, 124, 150))

const bodyMassDial = () =>
  svg(
    600,
    600,
    drawCircle(300, 300, 200, '#e7f8fb') +
      drawCircle(300, 300, 160, '#bdeef5') +
      drawCircle(300, 300, 136, '#fff') +
      drawCircle(300, 100, 14, '#109dc9'),
  )

/** The pictures of the self-check for which the general rules would find a wrong drawing. */
export const selfCheckPictures: [path: RegExp, draw: () => string][] = [
  [/\/growth\/send-image\./, invitation('邀请好友做自检', '把关心，变成一份看得见的结果', '邀请好友')],
  [/\/growth\/inspect-open\./, invitation('好友邀你做自检', '花五分钟，听听身体想说什么', '开始检测')],
  [/\/growth\/share\./, shareHint],
  [/\/grow\/prompt-title\./, heading('检测前请阅读', 'clipboard')],
  [/\/grow\/check-bg\./, heading('健康自检', 'stethoscope')],
  [/\/growth\/info-top-bg\.|\/growth\/back\./, () => svg(640, 240, ground())],
  [/\/growth\/quality-index\./, bodyMassDial],
  [/\/grow\/document-icon\.|\/growth\/(my-check|info-top-icon)\./, icon('clipboard')],
  [/\/growth\/friend-check\./, icon('handshake')],
  [/\/growth\/fans-check\./, icon('heart-hands')],
  [/\/growth\/(new-)?invite-check\./, icon('love-letter')],
  [/\/growth\/invite-self-checklist\./, icon('card-index-dividers')],
  [/\/growth\/share-manage\./, icon('megaphone')],
  [/\/study\/target-click\./, icon('pencil')],
  [/\/target\/check-diet\./, icon('green-salad')],
  [/\/target\/check-target\./, icon('bullseye')],
]
