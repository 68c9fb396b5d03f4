/*
 * Composes SVG pictures from strings: small helpers create shapes, two functions combine them into
 * a background and a group of emoji, and the exported functions place these on canvases of fixed
 * sizes. Nothing is random. A number selects hues, sides and emoji by remainders, so the same
 * arguments give the same arrangement. The order of the strings is the order of painting, so
 * backgrounds come first.
 */
import { drawEmoji, hasEmoji, svg } from './artwork'
import type { Topic } from './topics'

/**
 * Adding 360 before the remainder keeps slightly negative hues valid: -10 becomes 350, and 375
 * becomes 15.
 */
const hsl = (hue: number, saturation: number, light: number) => `hsl(${(hue + 360) % 360} ${saturation}% ${light}%)`

/**
 * The id is fixed, and the default fill of `fillCanvas` refers to it, so a picture should define
 * only one such gradient. Without `upright`, the gradient runs diagonally to the bottom right
 * corner.
 */
export function defineGradient(from: string, to: string, upright = false): string {
  return `<defs><linearGradient id="g" x2="${upright ? 0 : 1}" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs>`
}

export const fillCanvas = (width: number, height: number, fill = 'url(#g)') =>
  `<rect width="${width}" height="${height}" fill="${fill}"/>`

export const drawCircle = (x: number, y: number, radius: number, fill: string, opacity = 1) =>
  `<circle cx="${Math.round(x)}" cy="${Math.round(y)}" r="${Math.round(radius)}" fill="${fill}" opacity="${opacity}"/>`

/**
 * The ellipse is 6.5 times as wide as it is high. A width of 140.6 gives the radii 70 and 11.
 */
export const drawShadow = (x: number, y: number, width: number, opacity = 0.12) =>
  `<ellipse cx="${Math.round(x)}" cy="${Math.round(y)}" rx="${Math.round(width / 2)}" ry="${Math.round(width / 13)}" fill="#1c3450" opacity="${opacity}"/>`

/** A light background with a low hill, in the hues of the topic. The number varies them. */
function drawBackground(topic: Topic, number: number, width: number, height: number): string {
  // For numbers from 0, this shifts the hues by -10 to 13 degrees. Number 3 gives 21 - 10 = 11,
  // and number 4 gives 4 - 10 = -6.
  const turn = ((number * 7) % 24) - 10
  const [first, second] = number % 2 ? topic.hues : [topic.hues[1], topic.hues[0]]
  // Night topics get darker colors, on which the white text of `getTextColor` is readable.
  const [from, to] = topic.night
    ? [hsl(first + turn, 50, 38), hsl(second + turn, 52, 62)]
    : [hsl(first + turn, 82, 82), hsl(second + turn, 86, 92)]
  const hill = height * 0.8
  // The two pale circles change sides when the number is divisible by 3. The hill starts at 80% of
  // the height. In a cover of 640 x 360, it begins at y 288, rises toward a control point at y
  // 245, and ends at y 277 on the right edge. `T` mirrors that control point, so the second half
  // of the curve dips instead.
  return (
    defineGradient(from, to) +
    fillCanvas(width, height) +
    drawCircle(width * (number % 3 ? 0.06 : 0.94), height * 0.1, height * 0.42, '#fff', topic.night ? 0.07 : 0.25) +
    drawCircle(width * (number % 3 ? 0.95 : 0.08), height * 0.62, height * 0.3, '#fff', topic.night ? 0.06 : 0.22) +
    `<path d="M0 ${Math.round(hill)}Q${Math.round(width * 0.3)} ${Math.round(hill - height * 0.12)} ${Math.round(width * 0.6)} ${Math.round(hill)}T${width} ${Math.round(hill - height * 0.03)}V${height}H0Z" fill="#fff" opacity="${topic.night ? 0.14 : 0.5}"/>`
  )
}

/** The main emoji of a topic with smaller ones around it. Its center is at x and y. */
function drawObjects(topic: Topic, number: number, x: number, y: number, size: number): string {
  // The remainder lets any number from 0 select an emoji, provided that the list isn't empty.
  const main = topic.main[number % topic.main.length]!
  // The main emoji can also be in the other list, and would otherwise appear twice.
  const around = topic.around.filter((name) => name !== main)
  // Each spot holds the x and y offsets from the center and the size, all as fractions of the main
  // size, and then the rotation. Even numbers mirror the arrangement.
  const spots =
    number % 2
      ? [
          [-0.88, 0.28, 0.42, -10],
          [0.84, -0.26, 0.34, 12],
          [-0.76, -0.42, 0.24, 8],
        ]
      : [
          [0.88, 0.28, 0.42, 10],
          [-0.84, -0.26, 0.34, -12],
          [0.76, -0.42, 0.24, -8],
        ]
  return (
    drawCircle(x, y, size * 0.64, '#fff', topic.night ? 0.12 : 0.55) +
    drawShadow(x, y + size * 0.5, size * 0.74) +
    drawEmoji(main, x, y, size) +
    around
      .map((name, index) => {
        // There are three spots, so at most three names may remain after the filter. A fourth
        // would have no spot, and destructuring it would throw.
        const [dx, dy, part, turn] = spots[index]!
        // In a cover with an odd number, the first small emoji is at x 320 - 167.2 = 152.8 and y
        // 182 + 53.2 = 235.2, with size 79.8.
        return drawEmoji(name, x + dx! * size, y + dy! * size, part! * size, turn)
      })
      .join('')
  )
}

export function drawCover(topic: Topic, number: number): string {
  return svg(640, 360, drawBackground(topic, number, 640, 360) + drawObjects(topic, number, 320, 182, 190))
}

export function drawSquare(topic: Topic, number: number): string {
  return svg(480, 480, drawBackground(topic, number, 480, 480) + drawObjects(topic, number, 240, 236, 208))
}

/** Goods of the shop, such as `teddy-bear-4`. The number selects the color of the background, the size and the rotation. */
export function drawProduct(words: string, number: number): string {
  const name = words.replace(/-\d+$/, '')
  // 47 and 360 have no common factor, so hues repeat only after 360 numbers, and neighbors differ
  // clearly: 1 gives 47, and 2 gives 94.
  const hue = (number * 47) % 360
  const [size, turn] = [
    [250, 0],
    [300, -12],
    [210, 10],
  ][number % 3]!
  // The shadow follows the size of the emoji. Number 4 selects size 300, which puts the shadow at
  // y 396 with a width of 240. Names that aren't those of an emoji show a package.
  return svg(
    480,
    480,
    defineGradient(hsl(hue, 70, 95), hsl(hue + 24, 62, 87), true) +
      fillCanvas(480, 480) +
      drawCircle(240, 232, 178, '#fff', 0.55) +
      drawShadow(240, 240 + size! * 0.52, size! * 0.8, 0.1) +
      drawEmoji(hasEmoji(name) ? name : 'package', 240, 232, size!, turn),
  )
}

/**
 * y is the baseline. `more` is inserted as raw attributes.
 */
export const drawText = (words: string, x: number, y: number, size: number, fill: string, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}" font-family="'PingFang SC','Noto Sans CJK SC','Noto Sans SC',sans-serif" ${more}>${words}</text>`

/** The slogan of a topic. After a comma, a second line starts. */
function drawSlogan(topic: Topic, x: number, y: number, size: number, fill: string, more = ''): string {
  // The split removes the full-width comma, so the first line gets it back below. Text after a
  // second comma wouldn't be drawn.
  const [first, second] = topic.slogan.split('，')
  return (
    drawText(`${first}${second ? '，' : ''}`, x, y, size, fill, `font-weight="700" ${more}`) +
    (second ? drawText(second, x, y + size * 1.35, size, fill, `font-weight="700" ${more}`) : '')
  )
}

/**
 * By day, the text has the first hue of the topic at a low lightness, to stand out from the pale
 * background.
 */
const getTextColor = (topic: Topic) => (topic.night ? '#fff' : hsl(topic.hues[0], 55, 24))

/**
 * The slogan starts at the left, and the objects are centered at x 520. They are drawn last, so
 * they would cover a slogan that reaches them.
 */
export function drawBanner(topic: Topic, number: number): string {
  return svg(
    690,
    300,
    drawBackground(topic, number, 690, 300) +
      drawSlogan(topic, 44, 136, 42, getTextColor(topic)) +
      drawObjects(topic, number, 520, 150, 146),
  )
}

/**
 * The slogan has its baselines at y 150 and about 220, above the white disc, which starts at about
 * y 339.
 */
export function drawPortrait(topic: Topic, number: number): string {
  return svg(
    600,
    800,
    drawBackground(topic, number, 600, 800) +
      drawSlogan(topic, 300, 150, 52, getTextColor(topic), 'text-anchor="middle"') +
      drawObjects(topic, number, 300, 490, 236),
  )
}

/** For an empty list: an emoji in pale colors. */
export function drawEmptyState(name: string): string {
  return svg(
    400,
    320,
    drawCircle(200, 150, 118, '#e8f3f8') +
      drawCircle(66, 92, 10, '#dcebf2') +
      drawCircle(338, 70, 14, '#e8f3f8') +
      drawCircle(350, 214, 8, '#dcebf2') +
      drawShadow(200, 262, 210, 0.07) +
      `<g opacity=".72">${drawEmoji(name, 200, 158, 150)}</g>`,
  )
}

/** A background for the texts and buttons of a page. */
export function drawBackdrop(number: number, faded = false): string {
  // A faded backdrop is gray whatever the number is. Otherwise the colors repeat after three
  // numbers, so 4 looks like 1.
  const [from, to] = faded
    ? ['#e6eaee', '#f5f7f8']
    : [
        ['#d6f1fb', '#f4fbfe'],
        ['#ffeeda', '#fffaf3'],
        ['#dff5ea', '#f6fcf9'],
      ][number % 3]!
  return svg(
    750,
    420,
    defineGradient(from!, to!, true) +
      fillCanvas(750, 420) +
      drawCircle(660, 40, 150, '#fff', 0.4) +
      drawCircle(60, 330, 110, '#fff', 0.4) +
      drawCircle(560, 350, 46, '#fff', 0.35),
  )
}
