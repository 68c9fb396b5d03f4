import { drawEmoji, svg } from './artwork'
import { drawCircle, defineGradient, drawShadow, fillCanvas } from './scenes'
import type { Topic } from './topics'

const faces = [
  'woman-light',
  'man-light',
  'girl-light',
  'boy-light',
  'old-woman-light',
  'old-man-light',
  'fox',
  'person-light',
  'child-light',
  'man-beard-light',
  'panda',
  'rabbit-face',
  'cat-face',
  'koala',
  'bear',
  'hamster',
]
const pastels = ['#bfe6f5', '#ffe0c2', '#d3efd2', '#f9d3dc', '#ded7f7', '#fff0b8', '#c9eee6', '#dfe6ee']
const shirts = ['#2a9fd0', '#ef8354', '#4caf7d', '#e56b8c', '#8574d4', '#f0b429', '#33a79b', '#6d89a8']

/** A head with a body. Its center is at x and y, and `foot` says how far the body reaches down, in heights of the head. */
function person(face: string, x: number, y: number, size: number, shirt: string, foot = 1.3): string {
  const half = size * 0.44
  const top = y + size * 0.36
  const body = `<path d="M${x - half} ${y + size * foot}V${top + half * 0.8}Q${x - half} ${top} ${x} ${top}T${x + half} ${top + half * 0.8}V${y + size * foot}Z" fill="${shirt}"/>`
  return body + drawEmoji(face, x, y, size)
}

export function drawAvatar(number: number): string {
  const face = faces[number % faces.length]!
  return svg(
    200,
    200,
    fillCanvas(200, 200, pastels[(number * 3 + Math.floor(number / 16)) % 8]!) +
      drawCircle(160, 36, 46, '#fff', 0.28) +
      person(face, 100, 92, 116, shirts[(number * 5 + 1) % 8]!),
  )
}

const sitters: [face: string, size: number][] = [
  ['woman-light', 92],
  ['girl-light', 74],
  ['man-light', 96],
  ['boy-light', 70],
  ['old-woman-light', 86],
  ['child-light', 68],
  ['old-man-light', 88],
]

function outside(number: number): string {
  const [from, to] = [
    ['#8fd3f4', '#e3f6fd'],
    ['#ffd9a0', '#fff3dc'],
    ['#a8dcf0', '#f6efe0'],
  ][number % 3]!
  return (
    defineGradient(from!, to!, true) +
    fillCanvas(640, 480) +
    drawCircle(540, 84, 40, '#fff6c9', 0.95) +
    drawEmoji('cloud', 330, 82, 84) +
    drawEmoji('cloud', 90, 120, 54) +
    '<path d="M0 300Q150 214 330 286T640 250V480H0Z" fill="#a6d9a0"/>' +
    drawEmoji('deciduous-tree', 588, 236, 130) +
    drawEmoji('evergreen-tree', 40, 262, 92) +
    '<path d="M0 372Q220 322 420 356T640 344V480H0Z" fill="#7fc58a"/>'
  )
}

function inside(number: number): string {
  const [wall, floor] = [
    ['#fbe9d2', '#e3b98c'],
    ['#dcefe9', '#cfae8a'],
    ['#e6e4f6', '#d9b594'],
  ][number % 3]!
  return (
    fillCanvas(640, 480, wall) +
    fillCanvas(640, 480, floor).replace('<rect', '<rect y="352"') +
    '<rect x="396" y="56" width="176" height="140" rx="10" fill="#fff"/><path d="M406 66h73v120h-73zM489 66h73v120h-73z" fill="#a9def5"/>' +
    drawEmoji('framed-picture', 116, 120, 96) +
    drawEmoji('potted-plant', 592, 316, 104) +
    '<ellipse cx="320" cy="424" rx="270" ry="38" fill="#fff" opacity=".45"/>'
  )
}

/** People at home or outdoors, with objects of the topic. It stands for photos that users have taken. */
export function drawPhoto(topic: Topic, number: number): string {
  const count = 2 + (number % 2)
  const who = Array.from({ length: count }, (_, index) => sitters[(number * 2 + index) % sitters.length]!)
  const main = topic.main[number % topic.main.length]!
  const side = topic.around[number % topic.around.length]!
  return svg(
    640,
    480,
    (number % 2 ? outside(number) : inside(number)) +
      who
        .map(([face, size], index) => {
          const x = (count > 2 ? 104 : 170) + index * 112
          return (
            drawShadow(x, 418, size * 1.1) +
            person(face, x, 418 - size * 1.35, size, shirts[(number + index * 3) % 8]!, 1.35)
          )
        })
        .join('') +
      drawShadow(462, 414, 116) +
      drawEmoji(main, 462, 350, 132) +
      (side === main ? '' : drawEmoji(side, 562, 402, 62)),
  )
}

function listener(face: string, x: number, y: number, size: number, shirt: string): string {
  const reach = size * 0.42
  const pad = (side: number) =>
    `<rect x="${x + side * reach - size * 0.075}" y="${y - size * 0.06}" width="${size * 0.15}" height="${size * 0.3}" rx="${size * 0.07}" fill="#32465a"/>`
  return (
    person(face, x, y, size, shirt, 2.2) +
    `<path d="M${x - reach} ${y}A${reach} ${size * 0.5} 0 0 1 ${x + reach} ${y}" fill="none" stroke="#32465a" stroke-width="${size * 0.06}"/>${pad(-1)}${pad(1)}`
  )
}

/** A family listening together. */
export function drawListeningFamily(): string {
  return svg(
    600,
    640,
    defineGradient('#c9ecf9', '#f3fbfe', true) +
      fillCanvas(600, 640) +
      drawCircle(300, 330, 236, '#fff', 0.6) +
      drawEmoji('musical-notes', 120, 130, 64, -10) +
      drawEmoji('musical-note', 478, 116, 54, 12) +
      drawEmoji('sparkles', 300, 84, 50) +
      drawEmoji('red-heart', 300, 180, 48) +
      listener('man-light', 180, 300, 150, '#2a9fd0') +
      listener('woman-light', 420, 306, 144, '#ef8354') +
      listener('girl-light', 300, 424, 122, '#f0b429') +
      '<path d="M0 566Q300 520 600 566V640H0Z" fill="#fff"/>',
  )
}
