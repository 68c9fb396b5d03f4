/*
 * Builds the pictures of the annual report as SVG strings and exports them as a table that pairs
 * path patterns with draw functions. Most entries share a few factories, which fix texts, colors
 * and emoji when the module loads and return a function that draws on demand. The full-page
 * pictures go through one function that lays their content over a common sky. Each draw function
 * may receive words and a number, but only the poster reads the number.
 */
import { drawEmoji, drawIcon, svg } from './artwork'
import { drawCircle, defineGradient, drawText, fillCanvas } from './scenes'

/** The pictures of the annual report: night skies. The upper half is empty, because the page shows light texts there. */

const GOLD = '#ffd98a'
/**
 * Here x is the middle of the text, not its start, because of the `text-anchor` that is handed to
 * `drawText` as extra attributes. y remains the baseline.
 */
const centred = (words: string, x: number, y: number, size: number, fill = '#fff', weight = 400) =>
  drawText(words, x, y, size, fill, `text-anchor="middle" font-weight="${weight}" letter-spacing="4"`)

/**
 * The positions come from the index alone, so the sky looks the same on every call. For example,
 * star 4 is at x 844 % 750 = 94 and y 592, with radius 2. No star is below y 999.
 */
const stars = Array.from({ length: 36 }, (_, i) =>
  drawCircle((i * 211) % 750, (i * i * 37) % 1000, 2 + (i % 2), '#fff', 0.3),
)

/**
 * Later parts cover earlier ones: the hills hide stars behind them, and the content is above both.
 * `fillCanvas` gets no color here, so it depends on the gradient defined just before it.
 */
const sky = (from: string, to: string, content: string) =>
  svg(
    750,
    1334,
    defineGradient(from, to, true) +
      fillCanvas(750, 1334) +
      stars.join('') +
      '<path d="M0 1180Q200 1090 420 1160T750 1120V1334H0Z" fill="#0d1838" opacity=".3"/>' +
      '<path d="M0 1250Q260 1180 480 1240T750 1220V1334H0Z" fill="#0d1838" opacity=".35"/>' +
      content,
  )

const scene = (from: string, to: string, main: string, beside: string) => () =>
  sky(
    from,
    to,
    drawCircle(570, 1070, 150, '#fff', 0.08) + drawEmoji(main, 570, 1080, 220) + drawEmoji(beside, 130, 1150, 110),
  )

const keyword = () =>
  sky(
    '#27205c',
    '#a4527a',
    centred('你的年度关键词', 375, 320, 40) +
      drawCircle(375, 600, 210, '#fff', 0.1) +
      centred('陪伴', 375, 652, 150, GOLD, 700) +
      centred('最好的教育，是一起慢慢长大', 375, 900, 32) +
      drawEmoji('sunflower', 610, 1130, 150),
  )

/**
 * The first argument is ignored. The number becomes the large golden line, so 128 gives "128堂课".
 */
const poster = (_: string, lessons: number) =>
  sky(
    '#16245a',
    '#b8626a',
    centred('我的2024学习报告', 375, 220, 56, '#fff', 700) +
      centred('这一年，我在Velmora学完了', 375, 380, 34) +
      centred(`${lessons}堂课`, 375, 540, 120, GOLD, 700) +
      centred('每一小步，都在向健康靠拢', 375, 650, 34) +
      drawEmoji('house-with-garden', 375, 980, 340) +
      centred('Velmora · 健康生活，从家开始', 375, 1290, 26),
  )

/**
 * The corner radius is half the height, which makes both ends round.
 */
const button = (words: string) => () =>
  svg(360, 100, `<rect width="360" height="100" rx="50" fill="${GOLD}"/>` + centred(words, 180, 63, 36, '#5a3410', 700))
const round = (name: string) => () =>
  svg(96, 96, drawCircle(48, 48, 46, '#fff', 0.22) + drawIcon(name, 48, 48, 52, '#fff'))

/**
 * The patterns aren't anchored at their end, so `bg-one` also matches `bg-one-second`, and
 * `bg-two` also matches `bg-two-btn`. The longer names have to stay first for a search that takes
 * the first match.
 */
export const reportPictures: [path: RegExp, draw: (words: string, number: number) => string][] = [
  [
    /\/annual\/bg-one-second/,
    () => svg(600, 300, centred('2024', 300, 150, 160, GOLD, 700) + centred('年度学习报告', 300, 260, 68, '#fff', 700)),
  ],
  [
    /\/annual\/bg-one/,
    () => sky('#16245a', '#6a4a8c', drawCircle(375, 800, 170, '#fff', 0.08) + drawEmoji('love-letter', 375, 800, 240)),
  ],
  [/\/annual\/bg-two-btn/, button('开启回忆')],
  [/\/annual\/bg-two/, scene('#16245a', '#3f6aa8', 'house-with-garden', 'deciduous-tree')],
  [/\/annual\/bg-three/, scene('#123a52', '#2f8a86', 'potted-plant', 'seedling')],
  [/\/annual\/bg-five/, scene('#1b2660', '#5560b0', 'books', 'headphone')],
  [/\/annual\/bg-six/, scene('#2a1f58', '#8a4f8c', 'rocket', 'glowing-star')],
  [/\/annual\/bg-seven/, scene('#33204a', '#a8643f', 'trophy', 'party-popper')],
  [/\/annual\/closing/, scene('#16245a', '#b8626a', 'red-paper-lantern', 'firecracker')],
  [/\/annual\/keyword/, keyword],
  [/\/annual\/poster/, poster],
  [/\/annual\/but-icon/, button('打开报告')],
  [/\/annual\/audio-btn/, button('听听新年寄语')],
  [/\/annual\/annual-play/, round('music-notes-fill')],
  [/\/annual\/annual-pause/, round('speaker-slash-fill')],
  [
    /\/annual\/seven-content/,
    () =>
      svg(
        600,
        460,
        drawEmoji('sports-medal', 300, 130, 220) +
          centred('勋章还在路上', 300, 330, 48, GOLD, 700) +
          centred('新的一年，等你来点亮', 300, 400, 34),
      ),
  ],
  [/\/icon\/turn-page\./, () => svg(96, 96, drawIcon('caret-double-up', 48, 48, 72, '#fff'))],
]
