import { drawEmoji } from './icons'
import { createSvg, drawBox, drawCircle, drawShadow, fillCanvas, fillWithGradient, WHITE } from './svg'
import type { Topic } from './topics'

/** Pictures of people: a round face above a simple body. */

const FACES = [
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
const PASTEL_COLORS = ['#bfe6f5', '#ffe0c2', '#d3efd2', '#f9d3dc', '#ded7f7', '#fff0b8', '#c9eee6', '#dfe6ee']
const SHIRT_COLORS = ['#2a9fd0', '#ef8354', '#4caf7d', '#e56b8c', '#8574d4', '#f0b429', '#33a79b', '#6d89a8']

const selectCyclically = <T>(items: T[], index: number) => items[index % items.length]

export function drawAvatar(variant: number): string {
  // After all faces have been used once, their backgrounds change.
  const backgroundIndex = variant * 3 + Math.floor(variant / FACES.length)
  return createSvg(200, 200, [
    fillCanvas(200, 200, selectCyclically(PASTEL_COLORS, backgroundIndex)),
    drawCircle(160, 36, 46, WHITE, 0.28),
    drawPerson(selectCyclically(FACES, variant), 100, 92, 116, selectCyclically(SHIRT_COLORS, variant * 5 + 1)),
  ])
}

const FAMILY = [
  { face: 'woman-light', size: 92 },
  { face: 'girl-light', size: 74 },
  { face: 'man-light', size: 96 },
  { face: 'boy-light', size: 70 },
  { face: 'old-woman-light', size: 86 },
  { face: 'child-light', size: 68 },
  { face: 'old-man-light', size: 88 },
]

/** Two or three people at home or outdoors, with objects of the topic. This stands for photos that users have taken. */
export function drawPhoto(topic: Topic, variant: number): string {
  const isOutdoors = variant % 2 === 1
  const personCount = isOutdoors ? 3 : 2
  const people = Array.from({ length: personCount }, (_, index) => {
    const { face, size } = selectCyclically(FAMILY, variant * 2 + index)
    const x = (personCount > 2 ? 104 : 170) + index * 112
    const shirtColor = selectCyclically(SHIRT_COLORS, variant + index * 3)
    return drawShadow(x, 418, size * 1.1) + drawPerson(face, x, 418 - size * 1.35, size, shirtColor, 1.35)
  })
  const largeObject = selectCyclically(topic.main, variant)
  const smallObject = selectCyclically(topic.around, variant)
  return createSvg(640, 480, [
    isOutdoors ? drawLandscape(variant) : drawRoom(variant),
    ...people,
    drawShadow(462, 414, 116),
    drawEmoji(largeObject, 462, 350, 132),
    smallObject === largeObject ? '' : drawEmoji(smallObject, 562, 402, 62),
  ])
}

/** A family that listens to music together. */
export function drawListeningFamily(): string {
  return createSvg(600, 640, [
    fillWithGradient(600, 640, '#c9ecf9', '#f3fbfe', 'vertical'),
    drawCircle(300, 330, 236, WHITE, 0.6),
    drawEmoji('musical-notes', 120, 130, 64, -10),
    drawEmoji('musical-note', 478, 116, 54, 12),
    drawEmoji('sparkles', 300, 84, 50),
    drawEmoji('red-heart', 300, 180, 48),
    drawListener('man-light', 180, 300, 150, '#2a9fd0'),
    drawListener('woman-light', 420, 306, 144, '#ef8354'),
    drawListener('girl-light', 300, 424, 122, '#f0b429'),
    '<path d="M0 566Q300 520 600 566V640H0Z" fill="#fff"/>',
  ])
}

/**
 * Draws a face with its center at x and y, and a body below it. `bodyHeight` is the distance from the center of the
 * face to the end of the body, as a multiple of `size`.
 */
function drawPerson(face: string, x: number, y: number, size: number, shirtColor: string, bodyHeight = 1.3): string {
  const left = x - size * 0.44
  const right = x + size * 0.44
  const neck = y + size * 0.36
  const shoulders = neck + size * 0.352
  const bottom = y + size * bodyHeight
  const path = `M${left} ${bottom}V${shoulders}Q${left} ${neck} ${x} ${neck}T${right} ${shoulders}V${bottom}Z`
  return `<path d="${path}" fill="${shirtColor}"/>${drawEmoji(face, x, y, size)}`
}

/** A person with headphones. */
function drawListener(face: string, x: number, y: number, size: number, shirtColor: string): string {
  const color = '#32465a'
  const radius = size * 0.42
  const headband = `<path d="M${x - radius} ${y}A${radius} ${size * 0.5} 0 0 1 ${x + radius} ${y}" fill="none" stroke="${color}" stroke-width="${size * 0.06}"/>`
  const [leftEar, rightEar] = [x - radius, x + radius].map((earX) =>
    drawBox(earX - size * 0.075, y - size * 0.06, size * 0.15, size * 0.3, { radius: size * 0.07, color }),
  )
  return drawPerson(face, x, y, size, shirtColor, 2.2) + headband + leftEar + rightEar
}

const SKY_COLORS = [
  ['#8fd3f4', '#e3f6fd'],
  ['#ffd9a0', '#fff3dc'],
  ['#a8dcf0', '#f6efe0'],
]

function drawLandscape(variant: number): string {
  const [from, to] = selectCyclically(SKY_COLORS, variant)
  return [
    fillWithGradient(640, 480, from, to, 'vertical'),
    drawCircle(540, 84, 40, '#fff6c9', 0.95),
    drawEmoji('cloud', 330, 82, 84),
    drawEmoji('cloud', 90, 120, 54),
    '<path d="M0 300Q150 214 330 286T640 250V480H0Z" fill="#a6d9a0"/>',
    drawEmoji('deciduous-tree', 588, 236, 130),
    drawEmoji('evergreen-tree', 40, 262, 92),
    '<path d="M0 372Q220 322 420 356T640 344V480H0Z" fill="#7fc58a"/>',
  ].join('')
}

const ROOM_COLORS = [
  { wall: '#fbe9d2', floor: '#e3b98c' },
  { wall: '#dcefe9', floor: '#cfae8a' },
  { wall: '#e6e4f6', floor: '#d9b594' },
]

function drawRoom(variant: number): string {
  const { wall, floor } = selectCyclically(ROOM_COLORS, variant)
  return [
    fillCanvas(640, 480, wall),
    drawBox(0, 352, 640, 480, { color: floor }),
    // A window with two panes.
    drawBox(396, 56, 176, 140, { radius: 10, color: WHITE }),
    '<path d="M406 66h73v120h-73zM489 66h73v120h-73z" fill="#a9def5"/>',
    drawEmoji('framed-picture', 116, 120, 96),
    drawEmoji('potted-plant', 592, 316, 104),
    '<ellipse cx="320" cy="424" rx="270" ry="38" fill="#fff" opacity=".45"/>',
  ].join('')
}
