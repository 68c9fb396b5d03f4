/** Pictures of people: a round face above a simple body. */

import { drawEmoji } from './icons'
import { createSvg, drawBox, drawCircle, fillCanvas, fillWithGradient, WHITE } from './svg'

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

/** The number of an avatar selects its face. The seed data refers to these numbers, so add new faces to the end. */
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
export const SHIRT_COLORS = ['#2a9fd0', '#ef8354', '#4caf7d', '#e56b8c', '#8574d4', '#f0b429', '#33a79b', '#6d89a8']

/** Returns the item at an index. After the last item, the first one follows again. */
export const selectCyclically = <T>(items: T[], index: number) => items[index % items.length]

export function drawAvatar(variant: number): string {
  // After all faces have been used once, their backgrounds change.
  const backgroundIndex = variant * 3 + Math.floor(variant / FACES.length)
  return createSvg(200, 200, [
    fillCanvas(200, 200, selectCyclically(PASTEL_COLORS, backgroundIndex)),
    drawCircle({ x: 160, y: 36, radius: 46, color: WHITE, opacity: 0.28 }),
    drawPerson({
      face: selectCyclically(FACES, variant),
      // With this factor, neighboring variants have very different colors.
      shirtColor: selectCyclically(SHIRT_COLORS, variant * 5 + 1),
      x: 100,
      y: 92,
      size: 116,
    }),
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

/** The proportions of a body, in multiples of the face's size. All are distances from the center of the face. */
const BODY = { side: 0.44, neck: 0.36, shoulders: 0.712, bottom: 1.3 }

/** Draws the face and the body of a person. `bottomY` is the lower end of the body. */
export function drawPerson({ face, shirtColor, x, y, size }: Person, bottomY = y + size * BODY.bottom): string {
  const leftX = x - size * BODY.side
  const rightX = x + size * BODY.side
  const neckY = y + size * BODY.neck
  const shouldersY = y + size * BODY.shoulders
  // From the bottom left, over the two round shoulders, which meet at the neck, to the bottom right.
  const body = `M${leftX} ${bottomY}V${shouldersY}Q${leftX} ${neckY} ${x} ${neckY}T${rightX} ${shouldersY}V${bottomY}Z`
  return `<path d="${body}" fill="${shirtColor}"/>${drawEmoji(face, { x, y, size })}`
}

/** The proportions of headphones, in multiples of the face's size. */
const HEADPHONES = {
  halfWidth: 0.42,
  headbandHeight: 0.5,
  headbandThickness: 0.06,
  earCup: { width: 0.15, height: 0.3, radius: 0.07 },
}

/** A person with headphones. */
function drawListener(person: Person): string {
  const { x, y, size } = person
  const color = '#32465a'
  const halfWidth = size * HEADPHONES.halfWidth
  const leftX = x - halfWidth
  const rightX = x + halfWidth
  const arc = `M${leftX} ${y}A${halfWidth} ${size * HEADPHONES.headbandHeight} 0 0 1 ${rightX} ${y}`
  const thickness = size * HEADPHONES.headbandThickness
  const headband = `<path d="${arc}" fill="none" stroke="${color}" stroke-width="${thickness}"/>`
  const earCup = {
    y: y - size * 0.06,
    width: size * HEADPHONES.earCup.width,
    height: size * HEADPHONES.earCup.height,
    radius: size * HEADPHONES.earCup.radius,
    color,
  }
  return [
    drawPerson(person, y + size * 2.2),
    headband,
    drawBox({ ...earCup, x: leftX - earCup.width / 2 }),
    drawBox({ ...earCup, x: rightX - earCup.width / 2 }),
  ].join('')
}
