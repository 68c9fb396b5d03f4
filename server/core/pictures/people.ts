/** Pictures of people: a round face above a simple body. */

import { drawEmoji } from './icons'
import { createSvg, drawBox, drawCircle, drawShadow, fillCanvas, fillWithGradient, WHITE } from './svg'
import type { Topic } from './topics'

interface Person {
  /** The name of an emoji. */
  face: string
  shirtColor: string
  /** The center of the face. */
  x: number
  y: number
  /** The width and height of the face. */
  size: number
}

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
    drawCircle({ x: 160, y: 36, radius: 46, color: WHITE, opacity: 0.28 }),
    drawPerson({
      face: selectCyclically(FACES, variant),
      shirtColor: selectCyclically(SHIRT_COLORS, variant * 5 + 1),
      x: 100,
      y: 92,
      size: 116,
    }),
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
const PHOTO_WIDTH = 640
const PHOTO_HEIGHT = 480
/** The y at which the bodies end. */
const GROUND_Y = 418

/**
 * Stands for a photo that a user has taken: two people at home or three people outdoors, with objects of the topic.
 */
export function drawPhoto(topic: Topic, variant: number): string {
  const isOutdoors = variant % 2 === 1
  const personCount = isOutdoors ? 3 : 2
  const firstX = isOutdoors ? 104 : 170
  const people = Array.from({ length: personCount }, (_, index) => {
    const { face, size } = selectCyclically(FAMILY, variant * 2 + index)
    const shirtColor = selectCyclically(SHIRT_COLORS, variant + index * 3)
    const x = firstX + index * 112
    const y = GROUND_Y - size * 1.35
    return drawShadow({ x, y: GROUND_Y, width: size * 1.1 }) + drawPerson({ face, shirtColor, x, y, size }, GROUND_Y)
  })
  const largeObject = selectCyclically(topic.mainEmoji, variant)
  const smallObject = selectCyclically(topic.smallEmoji, variant)
  return createSvg(PHOTO_WIDTH, PHOTO_HEIGHT, [
    isOutdoors ? drawLandscape(variant) : drawRoom(variant),
    ...people,
    drawShadow({ x: 462, y: 414, width: 116 }),
    drawEmoji(largeObject, { x: 462, y: 350, size: 132 }),
    smallObject === largeObject ? '' : drawEmoji(smallObject, { x: 562, y: 402, size: 62 }),
  ])
}

/** A family that listens to music together. */
export function drawListeningFamily(): string {
  return createSvg(600, 640, [
    fillWithGradient(600, 640, '#c9ecf9', '#f3fbfe', 'vertical'),
    drawCircle({ x: 300, y: 330, radius: 236, color: WHITE, opacity: 0.6 }),
    drawEmoji('musical-notes', { x: 120, y: 130, size: 64, rotation: -10 }),
    drawEmoji('musical-note', { x: 478, y: 116, size: 54, rotation: 12 }),
    drawEmoji('sparkles', { x: 300, y: 84, size: 50 }),
    drawEmoji('red-heart', { x: 300, y: 180, size: 48 }),
    drawListener({ face: 'man-light', shirtColor: '#2a9fd0', x: 180, y: 300, size: 150 }),
    drawListener({ face: 'woman-light', shirtColor: '#ef8354', x: 420, y: 306, size: 144 }),
    drawListener({ face: 'girl-light', shirtColor: '#f0b429', x: 300, y: 424, size: 122 }),
    // A white hill, which covers the lower ends of the bodies.
    '<path d="M0 566Q300 520 600 566V640H0Z" fill="#fff"/>',
  ])
}

/** `bottomY` is the lower end of the body. */
function drawPerson({ face, shirtColor, x, y, size }: Person, bottomY = y + size * 1.3): string {
  const leftX = x - size * 0.44
  const rightX = x + size * 0.44
  const neckY = y + size * 0.36
  const shouldersY = neckY + size * 0.352
  const body = `M${leftX} ${bottomY}V${shouldersY}Q${leftX} ${neckY} ${x} ${neckY}T${rightX} ${shouldersY}V${bottomY}Z`
  return `<path d="${body}" fill="${shirtColor}"/>${drawEmoji(face, { x, y, size })}`
}

/** A person with headphones. */
function drawListener(person: Person): string {
  const { x, y, size } = person
  const color = '#32465a'
  const leftX = x - size * 0.42
  const rightX = x + size * 0.42
  const arc = `M${leftX} ${y}A${size * 0.42} ${size * 0.5} 0 0 1 ${rightX} ${y}`
  const headband = `<path d="${arc}" fill="none" stroke="${color}" stroke-width="${size * 0.06}"/>`
  const earCup = { y: y - size * 0.06, width: size * 0.15, height: size * 0.3, radius: size * 0.07, color }
  return [
    drawPerson(person, y + size * 2.2),
    headband,
    drawBox({ ...earCup, x: leftX - earCup.width / 2 }),
    drawBox({ ...earCup, x: rightX - earCup.width / 2 }),
  ].join('')
}

const SKY_COLORS = [
  { top: '#8fd3f4', bottom: '#e3f6fd' },
  { top: '#ffd9a0', bottom: '#fff3dc' },
  { top: '#a8dcf0', bottom: '#f6efe0' },
]

function drawLandscape(variant: number): string {
  const { top, bottom } = selectCyclically(SKY_COLORS, variant)
  return [
    fillWithGradient(PHOTO_WIDTH, PHOTO_HEIGHT, top, bottom, 'vertical'),
    drawCircle({ x: 540, y: 84, radius: 40, color: '#fff6c9', opacity: 0.95 }),
    drawEmoji('cloud', { x: 330, y: 82, size: 84 }),
    drawEmoji('cloud', { x: 90, y: 120, size: 54 }),
    // Two hills, the distant one first.
    '<path d="M0 300Q150 214 330 286T640 250V480H0Z" fill="#a6d9a0"/>',
    drawEmoji('deciduous-tree', { x: 588, y: 236, size: 130 }),
    drawEmoji('evergreen-tree', { x: 40, y: 262, size: 92 }),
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
    fillCanvas(PHOTO_WIDTH, PHOTO_HEIGHT, wall),
    drawBox({ x: 0, y: 352, width: PHOTO_WIDTH, height: PHOTO_HEIGHT - 352, color: floor }),
    // A window with two panes.
    drawBox({ x: 396, y: 56, width: 176, height: 140, radius: 10, color: WHITE }),
    '<path d="M406 66h73v120h-73zM489 66h73v120h-73z" fill="#a9def5"/>',
    drawEmoji('framed-picture', { x: 116, y: 120, size: 96 }),
    drawEmoji('potted-plant', { x: 592, y: 316, size: 104 }),
    // A carpet.
    '<ellipse cx="320" cy="424" rx="270" ry="38" fill="#fff" opacity=".45"/>',
  ].join('')
}
