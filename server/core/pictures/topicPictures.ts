/**
 * Pictures that show the emoji of a topic, in four formats. `variant` selects the main emoji, and changes the positions
 * and colors, so that several pictures of a topic differ.
 */

import { drawEmoji } from './icons'
import { createSvg, drawCircle, drawShadow, drawText, fillWithGradient, toColor, WHITE } from './svg'
import type { Topic } from './topics'

interface EmojiPlace {
  /** The center. */
  x: number
  y: number
  size: number
}

interface SloganPlace {
  /** The start of the text, or its center if `isCentered` is set. */
  x: number
  /** The baseline of the first line. */
  y: number
  fontSize: number
  isCentered: boolean
}

export const COVER_WIDTH = 640
export const COVER_HEIGHT = 360

export function drawCover(topic: Topic, variant: number): string {
  return createSvg(COVER_WIDTH, COVER_HEIGHT, [
    drawTopicBackground(topic, variant, COVER_WIDTH, COVER_HEIGHT),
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
    drawSlogan(topic, { x: 44, y: 136, fontSize: 42, isCentered: false }),
    drawTopicEmoji(topic, variant, { x: 520, y: 150, size: 146 }),
  ])
}

/** A tall picture with the topic's slogan. */
export function drawTallCover(topic: Topic, variant: number): string {
  return createSvg(600, 800, [
    drawTopicBackground(topic, variant, 600, 800),
    drawSlogan(topic, { x: 300, y: 150, fontSize: 52, isCentered: true }),
    drawTopicEmoji(topic, variant, { x: 300, y: 490, size: 236 }),
  ])
}

interface BackgroundStyle {
  /** The colors of the gradient. Their hues depend on the topic. Both numbers are percentages. */
  start: { saturation: number; lightness: number }
  end: { saturation: number; lightness: number }
  largeCircleOpacity: number
  smallCircleOpacity: number
  hillOpacity: number
}

const LIGHT_STYLE: BackgroundStyle = {
  start: { saturation: 82, lightness: 82 },
  end: { saturation: 86, lightness: 92 },
  largeCircleOpacity: 0.25,
  smallCircleOpacity: 0.22,
  hillOpacity: 0.5,
}
const DARK_STYLE: BackgroundStyle = {
  start: { saturation: 50, lightness: 38 },
  end: { saturation: 52, lightness: 62 },
  largeCircleOpacity: 0.07,
  smallCircleOpacity: 0.06,
  hillOpacity: 0.14,
}

/** A gradient in the hues of the topic, with two white circles and a low hill. */
function drawTopicBackground(topic: Topic, variant: number, width: number, height: number): string {
  const style = topic.hasDarkBackground ? DARK_STYLE : LIGHT_STYLE
  // Between -10 and 13 degrees, so that the variants differ slightly.
  const hueShift = ((variant * 7) % 24) - 10
  const [firstHue, secondHue] = topic.hues
  const areHuesSwapped = variant % 2 === 0
  const startHue = (areHuesSwapped ? secondHue : firstHue) + hueShift
  const endHue = (areHuesSwapped ? firstHue : secondHue) + hueShift
  const isLargeCircleOnRight = variant % 3 === 0

  return [
    fillWithGradient(
      width,
      height,
      toColor(startHue, style.start.saturation, style.start.lightness),
      toColor(endHue, style.end.saturation, style.end.lightness),
    ),
    drawCircle({
      x: width * (isLargeCircleOnRight ? 0.94 : 0.06),
      y: height * 0.1,
      radius: height * 0.42,
      color: WHITE,
      opacity: style.largeCircleOpacity,
    }),
    drawCircle({
      x: width * (isLargeCircleOnRight ? 0.08 : 0.95),
      y: height * 0.62,
      radius: height * 0.3,
      color: WHITE,
      opacity: style.smallCircleOpacity,
    }),
    drawHill(width, height, style.hillOpacity),
  ].join('')
}

/** The hill in a picture of 100 × 100. */
const HILL_PATH = 'M0 80Q30 68 60 80T100 77V100H0Z'

function drawHill(width: number, height: number, opacity: number): string {
  const scale = `scale(${width / 100} ${height / 100})`
  return `<path transform="${scale}" d="${HILL_PATH}" fill="${WHITE}" opacity="${opacity}"/>`
}

/** Where the small emoji are. Positions are relative to the center of the main emoji, in multiples of its size. */
const SMALL_EMOJI_PLACES = [
  { x: 0.88, y: 0.28, size: 0.42, rotation: 10 },
  { x: -0.84, y: -0.26, size: 0.34, rotation: -12 },
  { x: 0.76, y: -0.42, size: 0.24, rotation: -8 },
]

/** The main emoji of a topic, with smaller ones around it. */
function drawTopicEmoji(topic: Topic, variant: number, { x, y, size }: EmojiPlace): string {
  const mainEmoji = topic.mainEmoji[variant % topic.mainEmoji.length]
  const otherEmoji = topic.smallEmoji.filter((name) => name !== mainEmoji)
  const isMirrored = variant % 2 === 1
  const direction = isMirrored ? -1 : 1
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

const AFTER_COMMA = /(?<=，)/

/** Draws the topic's slogan, with a line break after each comma. */
function drawSlogan(topic: Topic, { x, y, fontSize, isCentered }: SloganPlace): string {
  const color = topic.hasDarkBackground ? WHITE : toColor(topic.hues[0], 55, 24)
  const lineHeight = fontSize * 1.35
  return topic.slogan
    .split(AFTER_COMMA)
    .map((line, index) =>
      drawText(line, { x, y: y + index * lineHeight, size: fontSize, color, isBold: true, isCentered }),
    )
    .join('')
}
