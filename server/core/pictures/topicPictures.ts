import { drawEmoji, hasEmoji } from './icons'
import {
  createSvg,
  defineGradient,
  drawCircle,
  drawShadow,
  drawText,
  fillCanvas,
  fillWithGradient,
  GRADIENT,
  WHITE,
  type TextStyle,
} from './svg'
import type { Topic } from './topics'

/**
 * Pictures in standard formats. They show emoji of a topic, and `variant` changes the emoji, their positions and the
 * colors.
 */

export function drawCover(topic: Topic, variant: number): string {
  return createSvg(640, 360, [
    drawBackground(topic, variant, 640, 360),
    drawTopicEmoji(topic, variant, { x: 320, y: 182, size: 190 }),
  ])
}

export function drawSquare(topic: Topic, variant: number): string {
  return createSvg(480, 480, [
    drawBackground(topic, variant, 480, 480),
    drawTopicEmoji(topic, variant, { x: 240, y: 236, size: 208 }),
  ])
}

/** A wide picture with the topic's slogan. */
export function drawBanner(topic: Topic, variant: number): string {
  return createSvg(690, 300, [
    drawBackground(topic, variant, 690, 300),
    drawSlogan(topic, { x: 44, y: 136, size: 42 }),
    drawTopicEmoji(topic, variant, { x: 520, y: 150, size: 146 }),
  ])
}

/** A tall picture with the topic's slogan. */
export function drawPortrait(topic: Topic, variant: number): string {
  return createSvg(600, 800, [
    drawBackground(topic, variant, 600, 800),
    drawSlogan(topic, { x: 300, y: 150, size: 52 }, { isCentered: true }),
    drawTopicEmoji(topic, variant, { x: 300, y: 490, size: 236 }),
  ])
}

/** A product of the shop. The name of the file is that of an emoji with the variant, such as `teddy-bear-4`. */
export function drawProduct(fileName: string, variant: number): string {
  const emoji = fileName.replace(/-\d+$/, '')
  const hue = (variant * 47) % 360
  const [size, rotation] = [
    [250, 0],
    [300, -12],
    [210, 10],
  ][variant % 3]
  return createSvg(480, 480, [
    fillWithGradient(480, 480, toColor(hue, 70, 95), toColor(hue + 24, 62, 87), 'vertical'),
    drawCircle(240, 232, 178, WHITE, 0.55),
    drawShadow(240, 240 + size * 0.52, size * 0.8, 0.1),
    drawEmoji(hasEmoji(emoji) ? emoji : 'package', 240, 232, size, rotation),
  ])
}

/** For an empty list: an emoji in pale colors. */
export function drawEmptyState(emoji: string): string {
  return createSvg(400, 320, [
    drawCircle(200, 150, 118, '#e8f3f8'),
    drawCircle(66, 92, 10, '#dcebf2'),
    drawCircle(338, 70, 14, '#e8f3f8'),
    drawCircle(350, 214, 8, '#dcebf2'),
    drawShadow(200, 262, 210, 0.07),
    `<g opacity=".72">${drawEmoji(emoji, 200, 158, 150)}</g>`,
  ])
}

const BACKDROP_COLORS = [
  ['#d6f1fb', '#f4fbfe'],
  ['#ffeeda', '#fffaf3'],
  ['#dff5ea', '#f6fcf9'],
]

/** A background without objects, on which a page shows its texts and buttons. */
export function drawBackdrop(variant: number): string {
  const [from, to] = BACKDROP_COLORS[variant % BACKDROP_COLORS.length]
  return createSvg(750, 420, [
    fillWithGradient(750, 420, from, to, 'vertical'),
    drawCircle(660, 40, 150, WHITE, 0.4),
    drawCircle(60, 330, 110, WHITE, 0.4),
    drawCircle(560, 350, 46, WHITE, 0.35),
  ])
}

/** A light background with a low hill, in the hues of the topic. */
function drawBackground(topic: Topic, variant: number, width: number, height: number): string {
  const hueShift = ((variant * 7) % 24) - 10
  const [startHue, endHue] = variant % 2 === 1 ? topic.hues : [topic.hues[1], topic.hues[0]]
  const [from, to] = topic.isNight
    ? [toColor(startHue + hueShift, 50, 38), toColor(endHue + hueShift, 52, 62)]
    : [toColor(startHue + hueShift, 82, 82), toColor(endHue + hueShift, 86, 92)]
  const isLargeCircleLeft = variant % 3 !== 0
  return [
    defineGradient(from, to),
    fillCanvas(width, height, GRADIENT),
    drawCircle(
      width * (isLargeCircleLeft ? 0.06 : 0.94),
      height * 0.1,
      height * 0.42,
      WHITE,
      topic.isNight ? 0.07 : 0.25,
    ),
    drawCircle(
      width * (isLargeCircleLeft ? 0.95 : 0.08),
      height * 0.62,
      height * 0.3,
      WHITE,
      topic.isNight ? 0.06 : 0.22,
    ),
    drawHill(topic, width, height),
  ].join('')
}

function drawHill(topic: Topic, width: number, height: number): string {
  const x = (share: number) => Math.round(width * share)
  const y = (share: number) => Math.round(height * share)
  const path = `M0 ${y(0.8)}Q${x(0.3)} ${y(0.68)} ${x(0.6)} ${y(0.8)}T${width} ${y(0.77)}V${height}H0Z`
  return `<path d="${path}" fill="${WHITE}" opacity="${topic.isNight ? 0.14 : 0.5}"/>`
}

/** Positions of the small emoji, relative to the size of the main one. */
const SMALL_EMOJI_SPOTS = [
  { x: 0.88, y: 0.28, size: 0.42, rotation: 10 },
  { x: -0.84, y: -0.26, size: 0.34, rotation: -12 },
  { x: 0.76, y: -0.42, size: 0.24, rotation: -8 },
]

/** The main emoji of a topic, with smaller ones around it. Every second variant is mirrored. */
function drawTopicEmoji(topic: Topic, variant: number, { x, y, size }: { x: number; y: number; size: number }): string {
  const mainEmoji = topic.main[variant % topic.main.length]
  const mirror = variant % 2 === 1 ? -1 : 1
  const smallEmoji = topic.around
    .filter((name) => name !== mainEmoji)
    .map((name, index) => {
      const spot = SMALL_EMOJI_SPOTS[index]
      return drawEmoji(name, x + mirror * spot.x * size, y + spot.y * size, spot.size * size, mirror * spot.rotation)
    })
  return [
    drawCircle(x, y, size * 0.64, WHITE, topic.isNight ? 0.12 : 0.55),
    drawShadow(x, y + size * 0.5, size * 0.74),
    drawEmoji(mainEmoji, x, y, size),
    ...smallEmoji,
  ].join('')
}

/** The second line starts after the comma. */
function drawSlogan(topic: Topic, { x, y, size }: { x: number; y: number; size: number }, style?: TextStyle): string {
  const color = topic.isNight ? WHITE : toColor(topic.hues[0], 55, 24)
  const lines = topic.slogan.split(/(?<=，)/)
  return lines
    .map((line, index) => drawText(line, x, y + index * size * 1.35, size, color, { isBold: true, ...style }))
    .join('')
}

const toColor = (hue: number, saturation: number, lightness: number) =>
  `hsl(${(hue + 360) % 360} ${saturation}% ${lightness}%)`
