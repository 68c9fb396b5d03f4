/**
 * Pictures that show the emoji of a topic, in four formats. `variant` selects the main emoji, and changes the positions
 * and colors, so that several pictures of a topic differ.
 */

import { drawEmoji } from './icons'
import { createSvg, drawCircle, drawShadow, drawText, fillWithGradient, toColor, WHITE } from './svg'
import type { Topic } from './topics'

interface Place {
  /** The center, or the start of a text that isn't centered. */
  x: number
  y: number
  size: number
}

export function drawCover(topic: Topic, variant: number): string {
  return createSvg(640, 360, [
    drawTopicBackground(topic, variant, 640, 360),
    drawTopicEmoji(topic, variant, { x: 320, y: 182, size: 190 }),
  ])
}

export function drawSquareCover(topic: Topic, variant: number): string {
  return createSvg(480, 480, [
    drawTopicBackground(topic, variant, 480, 480),
    drawTopicEmoji(topic, variant, { x: 240, y: 236, size: 208 }),
  ])
}

/** A wide picture with the topic's slogan. */
export function drawBanner(topic: Topic, variant: number): string {
  return createSvg(690, 300, [
    drawTopicBackground(topic, variant, 690, 300),
    drawSlogan(topic, { x: 44, y: 136, size: 42, isCentered: false }),
    drawTopicEmoji(topic, variant, { x: 520, y: 150, size: 146 }),
  ])
}

/** A tall picture with the topic's slogan. */
export function drawTallCover(topic: Topic, variant: number): string {
  return createSvg(600, 800, [
    drawTopicBackground(topic, variant, 600, 800),
    drawSlogan(topic, { x: 300, y: 150, size: 52, isCentered: true }),
    drawTopicEmoji(topic, variant, { x: 300, y: 490, size: 236 }),
  ])
}

/** A gradient in the hues of the topic, with two pale circles and a low hill. */
function drawTopicBackground(topic: Topic, variant: number, width: number, height: number): string {
  // Between -10 and 13 degrees, so that the variants differ slightly.
  const hueShift = ((variant * 7) % 24) - 10
  const [firstHue, secondHue] = topic.hues.map((hue) => hue + hueShift)
  const [startHue, endHue] = variant % 2 === 1 ? [firstHue, secondHue] : [secondHue, firstHue]
  const [largeCircleX, smallCircleX] = variant % 3 === 0 ? [0.94, 0.08] : [0.06, 0.95]
  const largeCircle = { x: width * largeCircleX, y: height * 0.1, radius: height * 0.42, color: WHITE }
  const smallCircle = { x: width * smallCircleX, y: height * 0.62, radius: height * 0.3, color: WHITE }

  if (topic.hasDarkBackground) {
    return [
      fillWithGradient(width, height, toColor(startHue, 50, 38), toColor(endHue, 52, 62)),
      drawCircle({ ...largeCircle, opacity: 0.07 }),
      drawCircle({ ...smallCircle, opacity: 0.06 }),
      drawHill(width, height, 0.14),
    ].join('')
  }
  return [
    fillWithGradient(width, height, toColor(startHue, 82, 82), toColor(endHue, 86, 92)),
    drawCircle({ ...largeCircle, opacity: 0.25 }),
    drawCircle({ ...smallCircle, opacity: 0.22 }),
    drawHill(width, height, 0.5),
  ].join('')
}

function drawHill(width: number, height: number, opacity: number): string {
  const x = (share: number) => Math.round(width * share)
  const y = (share: number) => Math.round(height * share)
  const path = `M0 ${y(0.8)}Q${x(0.3)} ${y(0.68)} ${x(0.6)} ${y(0.8)}T${width} ${y(0.77)}V${height}H0Z`
  return `<path d="${path}" fill="${WHITE}" opacity="${opacity}"/>`
}

/** Where the small emoji are. Positions are relative to the center of the main emoji, in multiples of its size. */
const SMALL_EMOJI_PLACES = [
  { x: 0.88, y: 0.28, size: 0.42, rotation: 10 },
  { x: -0.84, y: -0.26, size: 0.34, rotation: -12 },
  { x: 0.76, y: -0.42, size: 0.24, rotation: -8 },
]

/** The main emoji of a topic, with smaller ones around it. Every second variant is mirrored. */
function drawTopicEmoji(topic: Topic, variant: number, { x, y, size }: Place): string {
  const mainEmoji = topic.mainEmoji[variant % topic.mainEmoji.length]
  const otherEmoji = topic.smallEmoji.filter((name) => name !== mainEmoji)
  const direction = variant % 2 === 1 ? -1 : 1
  const smallEmoji = otherEmoji.map((name, index) => {
    const place = SMALL_EMOJI_PLACES[index]
    return drawEmoji(name, {
      x: x + direction * place.x * size,
      y: y + place.y * size,
      size: place.size * size,
      rotation: direction * place.rotation,
    })
  })
  return [
    drawCircle({ x, y, radius: size * 0.64, color: WHITE, opacity: topic.hasDarkBackground ? 0.12 : 0.55 }),
    drawShadow({ x, y: y + size * 0.5, width: size * 0.74 }),
    drawEmoji(mainEmoji, { x, y, size }),
    ...smallEmoji,
  ].join('')
}

/** Draws the topic's slogan, with a line break after each comma. */
function drawSlogan(topic: Topic, { x, y, size, isCentered }: Place & { isCentered: boolean }): string {
  const color = topic.hasDarkBackground ? WHITE : toColor(topic.hues[0], 55, 24)
  const lineHeight = size * 1.35
  const lines = topic.slogan.split(/(?<=，)/)
  return lines
    .map((line, index) => drawText(line, { x, y: y + index * lineHeight, size, color, isBold: true, isCentered }))
    .join('')
}
