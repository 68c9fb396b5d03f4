import { art, hasArt, svg } from './artwork'
import type { Topic } from './topics'

const hsl = (hue: number, saturation: number, light: number) => `hsl(${(hue + 360) % 360} ${saturation}% ${light}%)`

export function gradient(from: string, to: string, upright = false): string {
  return `<defs><linearGradient id="g" x2="${upright ? 0 : 1}" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs>`
}

export const whole = (width: number, height: number, fill = 'url(#g)') =>
  `<rect width="${width}" height="${height}" fill="${fill}"/>`

export const disc = (x: number, y: number, radius: number, fill: string, opacity = 1) =>
  `<circle cx="${Math.round(x)}" cy="${Math.round(y)}" r="${Math.round(radius)}" fill="${fill}" opacity="${opacity}"/>`

export const shadow = (x: number, y: number, width: number, opacity = 0.12) =>
  `<ellipse cx="${Math.round(x)}" cy="${Math.round(y)}" rx="${Math.round(width / 2)}" ry="${Math.round(width / 13)}" fill="#1c3450" opacity="${opacity}"/>`

/** Soft light ground with a low hill, in the topic's hues turned a little by the number. */
function ground(topic: Topic, number: number, width: number, height: number): string {
  const turn = ((number * 7) % 24) - 10
  const [first, second] = number % 2 ? topic.hues : [topic.hues[1], topic.hues[0]]
  const [from, to] = topic.night
    ? [hsl(first + turn, 50, 38), hsl(second + turn, 52, 62)]
    : [hsl(first + turn, 82, 82), hsl(second + turn, 86, 92)]
  const hill = height * 0.8
  return (
    gradient(from, to) +
    whole(width, height) +
    disc(width * (number % 3 ? 0.06 : 0.94), height * 0.1, height * 0.42, '#fff', topic.night ? 0.07 : 0.25) +
    disc(width * (number % 3 ? 0.95 : 0.08), height * 0.62, height * 0.3, '#fff', topic.night ? 0.06 : 0.22) +
    `<path d="M0 ${Math.round(hill)}Q${Math.round(width * 0.3)} ${Math.round(hill - height * 0.12)} ${Math.round(width * 0.6)} ${Math.round(hill)}T${width} ${Math.round(hill - height * 0.03)}V${height}H0Z" fill="#fff" opacity="${topic.night ? 0.14 : 0.5}"/>`
  )
}

/** The topic's main drawing with its small companions, around x and y. */
function still(topic: Topic, number: number, x: number, y: number, size: number): string {
  const main = topic.main[number % topic.main.length]!
  const around = topic.around.filter((name) => name !== main)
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
    disc(x, y, size * 0.64, '#fff', topic.night ? 0.12 : 0.55) +
    shadow(x, y + size * 0.5, size * 0.74) +
    art(main, x, y, size) +
    around
      .map((name, index) => {
        const [dx, dy, part, turn] = spots[index]!
        return art(name, x + dx! * size, y + dy! * size, part! * size, turn)
      })
      .join('')
  )
}

export function cover(topic: Topic, number: number): string {
  return svg(640, 360, ground(topic, number, 640, 360) + still(topic, number, 320, 182, 190))
}

export function square(topic: Topic, number: number): string {
  return svg(480, 480, ground(topic, number, 480, 480) + still(topic, number, 240, 236, 208))
}

/** A thing for sale on a plain ground: `teddy-bear-4`. The number picks the ground's hue and the view. */
export function product(words: string, number: number): string {
  const name = words.replace(/-\d+$/, '')
  const hue = (number * 47) % 360
  const [size, turn] = [
    [250, 0],
    [300, -12],
    [210, 10],
  ][number % 3]!
  return svg(
    480,
    480,
    gradient(hsl(hue, 70, 95), hsl(hue + 24, 62, 87), true) +
      whole(480, 480) +
      disc(240, 232, 178, '#fff', 0.55) +
      shadow(240, 240 + size! * 0.52, size! * 0.8, 0.1) +
      art(hasArt(name) ? name : 'package', 240, 232, size!, turn),
  )
}

export const text = (words: string, x: number, y: number, size: number, fill: string, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}" font-family="'PingFang SC','Noto Sans CJK SC','Noto Sans SC',sans-serif" ${more}>${words}</text>`

/** The line in at most two rows, broken at its comma. */
function lines(topic: Topic, x: number, y: number, size: number, fill: string, more = ''): string {
  const [first, second] = topic.line.split('，')
  return (
    text(`${first}${second ? '，' : ''}`, x, y, size, fill, `font-weight="700" ${more}`) +
    (second ? text(second, x, y + size * 1.35, size, fill, `font-weight="700" ${more}`) : '')
  )
}

const ink = (topic: Topic) => (topic.night ? '#fff' : hsl(topic.hues[0], 55, 24))

export function banner(topic: Topic, number: number): string {
  return svg(
    690,
    300,
    ground(topic, number, 690, 300) + lines(topic, 44, 136, 42, ink(topic)) + still(topic, number, 520, 150, 146),
  )
}

export function tall(topic: Topic, number: number): string {
  return svg(
    600,
    800,
    ground(topic, number, 600, 800) +
      lines(topic, 300, 150, 52, ink(topic), 'text-anchor="middle"') +
      still(topic, number, 300, 490, 236),
  )
}

/** What a picture of nothing shows: a quiet drawing without much colour. */
export function empty(name: string): string {
  return svg(
    400,
    320,
    disc(200, 150, 118, '#e8f3f8') +
      disc(66, 92, 10, '#dcebf2') +
      disc(338, 70, 14, '#e8f3f8') +
      disc(350, 214, 8, '#dcebf2') +
      shadow(200, 262, 210, 0.07) +
      `<g opacity=".72">${art(name, 200, 158, 150)}</g>`,
  )
}

/** A ground for words and buttons that a page lays over it. */
export function backdrop(number: number, faded = false): string {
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
    gradient(from!, to!, true) +
      whole(750, 420) +
      disc(660, 40, 150, '#fff', 0.4) +
      disc(60, 330, 110, '#fff', 0.4) +
      disc(560, 350, 46, '#fff', 0.35),
  )
}
