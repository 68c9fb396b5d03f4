/** The pictures of the annual report, which tells users in several slides what they have learned in the past year. */

import { drawEmoji, drawIcon } from './icons'
import { createSvg, drawBox, drawCircle, drawText, fillWithGradient, WHITE, type TextStyle } from './svg'

const GOLD = '#ffd98a'
const REPORT_YEAR = 2024
const WIDTH = 750
const HEIGHT = 1334

/** The hills begin below this. */
const SKY_HEIGHT = 1000

// The factors only scatter the stars. They are fixed, so that the picture is always the same.
const STARS = Array.from({ length: 36 }, (_, index) => {
  const x = (index * 211) % WIDTH
  const y = (index * index * 37) % SKY_HEIGHT
  return drawCircle({ x, y, radius: 2 + (index % 2), color: WHITE, opacity: 0.3 })
})
const HILLS = [
  '<path d="M0 1180Q200 1090 420 1160T750 1120V1334H0Z" fill="#0d1838" opacity=".3"/>',
  '<path d="M0 1250Q260 1180 480 1240T750 1220V1334H0Z" fill="#0d1838" opacity=".35"/>',
]

/** Draws a text that is white and centered by default. */
const drawCenteredText = (text: string, style: Partial<TextStyle> & { x: number; y: number; size: number }) =>
  drawText(text, { color: WHITE, isCentered: true, letterSpacing: 4, ...style })

const drawNightSky = (topColor: string, bottomColor: string, parts: string[]) =>
  createSvg(WIDTH, HEIGHT, [
    fillWithGradient(WIDTH, HEIGHT, topColor, bottomColor, 'vertical'),
    ...STARS,
    ...HILLS,
    ...parts,
  ])

/** A night sky with two emoji at the bottom. The upper half is empty, because the page shows white texts there. */
const drawSlide = (topColor: string, bottomColor: string, largeEmoji: string, smallEmoji: string) =>
  drawNightSky(topColor, bottomColor, [
    drawCircle({ x: 570, y: 1070, radius: 150, color: WHITE, opacity: 0.08 }),
    drawEmoji(largeEmoji, { x: 570, y: 1080, size: 220 }),
    drawEmoji(smallEmoji, { x: 130, y: 1150, size: 110 }),
  ])

const drawButton = (label: string) =>
  createSvg(360, 100, [
    drawBox({ x: 0, y: 0, width: 360, height: 100, radius: 50, color: GOLD }),
    drawCenteredText(label, { x: 180, y: 63, size: 36, color: '#5a3410', isBold: true }),
  ])

const drawRoundButton = (icon: string) =>
  createSvg(96, 96, [
    drawCircle({ x: 48, y: 48, radius: 46, color: WHITE, opacity: 0.22 }),
    drawIcon(icon, { x: 48, y: 48, size: 52, color: WHITE }),
  ])

const drawCoverSlide = () =>
  drawNightSky('#16245a', '#6a4a8c', [
    drawCircle({ x: 375, y: 800, radius: 170, color: WHITE, opacity: 0.08 }),
    drawEmoji('love-letter', { x: 375, y: 800, size: 240 }),
  ])

const drawCoverTitle = () =>
  createSvg(600, 300, [
    drawCenteredText(String(REPORT_YEAR), { x: 300, y: 150, size: 160, color: GOLD, isBold: true }),
    drawCenteredText('年度学习报告', { x: 300, y: 260, size: 68, isBold: true }),
  ])

const drawKeywordSlide = () =>
  drawNightSky('#27205c', '#a4527a', [
    drawCenteredText('你的年度关键词', { x: 375, y: 320, size: 40 }),
    drawCircle({ x: 375, y: 600, radius: 210, color: WHITE, opacity: 0.1 }),
    drawCenteredText('陪伴', { x: 375, y: 652, size: 150, color: GOLD, isBold: true }),
    drawCenteredText('最好的教育，是一起慢慢长大', { x: 375, y: 900, size: 32 }),
    drawEmoji('sunflower', { x: 610, y: 1130, size: 150 }),
  ])

/** Draws the slide for users who have no medals yet. */
const drawNoMedalsMessage = () =>
  createSvg(600, 460, [
    drawEmoji('sports-medal', { x: 300, y: 130, size: 220 }),
    drawCenteredText('勋章还在路上', { x: 300, y: 330, size: 48, color: GOLD, isBold: true }),
    drawCenteredText('新的一年，等你来点亮', { x: 300, y: 400, size: 34 }),
  ])

const drawPoster = (lessonCount: number) =>
  drawNightSky('#16245a', '#b8626a', [
    drawCenteredText(`我的${REPORT_YEAR}学习报告`, { x: 375, y: 220, size: 56, isBold: true }),
    drawCenteredText('这一年，我在Velmora学完了', { x: 375, y: 380, size: 34 }),
    drawCenteredText(`${lessonCount}堂课`, { x: 375, y: 540, size: 120, color: GOLD, isBold: true }),
    drawCenteredText('每一小步，都在向健康靠拢', { x: 375, y: 650, size: 34 }),
    drawEmoji('house-with-garden', { x: 375, y: 980, size: 340 }),
    drawCenteredText('Velmora · 健康生活，从家开始', { x: 375, y: 1290, size: 26 }),
  ])

/**
 * The keys are paths as `specialPictures` describes them. Only the poster uses the number in its file's name: this is
 * how many lessons the user has studied.
 */
export const annualReportPictures: Record<string, (lessonCount: number) => string> = {
  'annual/bg-one': drawCoverSlide,
  'annual/bg-one-second': drawCoverTitle,
  'annual/but-icon': () => drawButton('打开报告'),
  'annual/bg-two': () => drawSlide('#16245a', '#3f6aa8', 'house-with-garden', 'deciduous-tree'),
  'annual/bg-two-btn': () => drawButton('开启回忆'),
  'annual/bg-three': () => drawSlide('#123a52', '#2f8a86', 'potted-plant', 'seedling'),
  // There is no `bg-four`.
  'annual/keyword': drawKeywordSlide,
  'annual/bg-five': () => drawSlide('#1b2660', '#5560b0', 'books', 'headphone'),
  'annual/bg-six': () => drawSlide('#2a1f58', '#8a4f8c', 'rocket', 'glowing-star'),
  'annual/bg-seven': () => drawSlide('#33204a', '#a8643f', 'trophy', 'party-popper'),
  'annual/seven-content': drawNoMedalsMessage,
  'annual/closing': () => drawSlide('#16245a', '#b8626a', 'red-paper-lantern', 'firecracker'),
  'annual/audio-btn': () => drawButton('听听新年寄语'),
  'annual/poster': drawPoster,
  // The button shows whether the music is playing or paused.
  'annual/annual-play': () => drawRoundButton('music-notes-fill'),
  'annual/annual-pause': () => drawRoundButton('speaker-slash-fill'),
  'icon/turn-page': () => createSvg(96, 96, [drawIcon('caret-double-up', { x: 48, y: 48, size: 72, color: WHITE })]),
}
