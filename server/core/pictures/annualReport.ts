import { drawEmoji, drawIcon } from './icons'
import { createSvg, drawBox, drawCircle, drawText, fillWithGradient, WHITE, type TextStyle } from './svg'

/**
 * The pictures of the annual report: night skies. The upper half is empty, because the page shows light texts there.
 */

const GOLD = '#ffd98a'
const WIDTH = 750
const HEIGHT = 1334

const STARS = Array.from({ length: 36 }, (_, index) => {
  const x = (index * 211) % WIDTH
  const y = (index * index * 37) % 1000
  return drawCircle(x, y, 2 + (index % 2), WHITE, 0.3)
})
const HILLS = [
  '<path d="M0 1180Q200 1090 420 1160T750 1120V1334H0Z" fill="#0d1838" opacity=".3"/>',
  '<path d="M0 1250Q260 1180 480 1240T750 1220V1334H0Z" fill="#0d1838" opacity=".35"/>',
]

const drawCenteredText = (text: string, x: number, y: number, size: number, color = WHITE, style?: TextStyle) =>
  drawText(text, x, y, size, color, { isCentered: true, letterSpacing: 4, ...style })

const drawNightSky = (from: string, to: string, parts: string[]) =>
  createSvg(WIDTH, HEIGHT, [fillWithGradient(WIDTH, HEIGHT, from, to, 'vertical'), ...STARS, ...HILLS, ...parts])

const drawSlide = (from: string, to: string, largeEmoji: string, smallEmoji: string) =>
  drawNightSky(from, to, [
    drawCircle(570, 1070, 150, WHITE, 0.08),
    drawEmoji(largeEmoji, 570, 1080, 220),
    drawEmoji(smallEmoji, 130, 1150, 110),
  ])

const drawButton = (label: string) =>
  createSvg(360, 100, [
    drawBox(0, 0, 360, 100, { radius: 50, color: GOLD }),
    drawCenteredText(label, 180, 63, 36, '#5a3410', { isBold: true }),
  ])

const drawRoundButton = (icon: string) =>
  createSvg(96, 96, [drawCircle(48, 48, 46, WHITE, 0.22), drawIcon(icon, 48, 48, 52, WHITE)])

const drawTitle = () =>
  createSvg(600, 300, [
    drawCenteredText('2024', 300, 150, 160, GOLD, { isBold: true }),
    drawCenteredText('年度学习报告', 300, 260, 68, WHITE, { isBold: true }),
  ])

const drawCoverSlide = () =>
  drawNightSky('#16245a', '#6a4a8c', [drawCircle(375, 800, 170, WHITE, 0.08), drawEmoji('love-letter', 375, 800, 240)])

const drawKeyword = () =>
  drawNightSky('#27205c', '#a4527a', [
    drawCenteredText('你的年度关键词', 375, 320, 40),
    drawCircle(375, 600, 210, WHITE, 0.1),
    drawCenteredText('陪伴', 375, 652, 150, GOLD, { isBold: true }),
    drawCenteredText('最好的教育，是一起慢慢长大', 375, 900, 32),
    drawEmoji('sunflower', 610, 1130, 150),
  ])

const drawPoster = (lessonCount: number) =>
  drawNightSky('#16245a', '#b8626a', [
    drawCenteredText('我的2024学习报告', 375, 220, 56, WHITE, { isBold: true }),
    drawCenteredText('这一年，我在Velmora学完了', 375, 380, 34),
    drawCenteredText(`${lessonCount}堂课`, 375, 540, 120, GOLD, { isBold: true }),
    drawCenteredText('每一小步，都在向健康靠拢', 375, 650, 34),
    drawEmoji('house-with-garden', 375, 980, 340),
    drawCenteredText('Velmora · 健康生活，从家开始', 375, 1290, 26),
  ])

const drawMissingMedals = () =>
  createSvg(600, 460, [
    drawEmoji('sports-medal', 300, 130, 220),
    drawCenteredText('勋章还在路上', 300, 330, 48, GOLD, { isBold: true }),
    drawCenteredText('新的一年，等你来点亮', 300, 400, 34),
  ])

/** By folder and name, without the year. */
export const annualReportPictures: Record<string, (number: number) => string> = {
  'annual/bg-one': drawCoverSlide,
  'annual/bg-one-second': drawTitle,
  'annual/but-icon': () => drawButton('打开报告'),
  'annual/bg-two': () => drawSlide('#16245a', '#3f6aa8', 'house-with-garden', 'deciduous-tree'),
  'annual/bg-two-btn': () => drawButton('开启回忆'),
  'annual/bg-three': () => drawSlide('#123a52', '#2f8a86', 'potted-plant', 'seedling'),
  'annual/bg-five': () => drawSlide('#1b2660', '#5560b0', 'books', 'headphone'),
  'annual/bg-six': () => drawSlide('#2a1f58', '#8a4f8c', 'rocket', 'glowing-star'),
  'annual/bg-seven': () => drawSlide('#33204a', '#a8643f', 'trophy', 'party-popper'),
  'annual/seven-content': drawMissingMedals,
  'annual/keyword': drawKeyword,
  'annual/closing': () => drawSlide('#16245a', '#b8626a', 'red-paper-lantern', 'firecracker'),
  'annual/audio-btn': () => drawButton('听听新年寄语'),
  // The number in the path is the number of lessons that the user has studied.
  'annual/poster': drawPoster,
  'annual/annual-play': () => drawRoundButton('music-notes-fill'),
  'annual/annual-pause': () => drawRoundButton('speaker-slash-fill'),
  'icon/turn-page': () => createSvg(96, 96, [drawIcon('caret-double-up', 48, 48, 72, WHITE)]),
}
