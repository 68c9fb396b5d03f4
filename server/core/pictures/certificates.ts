/**
 * The certificates of the class programme: the "driver's license for parents" for everyone who finishes it, and a
 * certificate of honor.
 */

import { drawEmoji } from './icons'
import { createSvg, drawBox, drawCircle, drawText, fillWithGradient, WHITE } from './svg'

const LICENSE_PATH_PATTERN = /^\/static\/license\/([\w-]+)\.png$/
const HEADING_STYLE = { isBold: true, isCentered: true, letterSpacing: 8 }
const FIRST_BASELINE = 754
const LINE_HEIGHT = 82
const GOLD = '#d9a961'
const LIGHT_GOLD = '#ecd3a6'

/**
 * Returns the path of a license with these lines of text, such as `姓名：…`. The path contains the lines in encoded form,
 * so the server needn't store them.
 */
export const getLicensePath = (lines: string[]) =>
  `/static/license/${Buffer.from(lines.join('\n')).toString('base64url')}.png`

/** Returns the lines that a path contains, or `undefined` if it isn't the path of a license. */
export function parseLicensePath(path: string): string[] | undefined {
  const encodedText = LICENSE_PATH_PATTERN.exec(path)?.[1]
  return encodedText ? Buffer.from(encodedText, 'base64url').toString().split('\n') : undefined
}

/** Draws a license with these lines of text. Without lines, it is an empty template, on which the app writes them. */
export function drawLicense(lines: string[] = []): string {
  return createSvg(934, 1685, [
    fillWithGradient(934, 1685, '#fdf3df', '#fffdf8', 'vertical'),
    drawBox({ x: 36, y: 36, width: 862, height: 1613, radius: 34, borderColor: GOLD, borderWidth: 6 }),
    drawBox({ x: 54, y: 54, width: 826, height: 1577, radius: 24, borderColor: LIGHT_GOLD, borderWidth: 2 }),
    drawEmoji('graduation-cap', { x: 467, y: 210, size: 170 }),
    drawText('家庭教育驾照', { x: 467, y: 400, size: 78, color: '#8a5a2b', ...HEADING_STYLE }),
    drawText('Zarvic', { x: 467, y: 480, size: 40, color: '#c08d48', ...HEADING_STYLE }),
    drawBox({
      x: 76,
      y: 652,
      width: 782,
      height: 430,
      radius: 28,
      color: WHITE,
      borderColor: '#f0dfc0',
      borderWidth: 2,
    }),
    drawCircle({ x: 246, y: 867, radius: 126, color: '#fdf1d8' }),
    drawEmoji('sports-medal', { x: 246, y: 867, size: 190 }),
    ...lines.map((line, index) =>
      drawText(line, { x: 420, y: FIRST_BASELINE + index * LINE_HEIGHT, size: 27, color: '#543b32' }),
    ),
    '<path d="M0 1420Q240 1320 520 1400T934 1360V1685H0Z" fill="#f6dfb4" opacity=".55"/>',
    drawEmoji('house-with-garden', { x: 467, y: 1300, size: 260 }),
    drawEmoji('herb', { x: 250, y: 1370, size: 96 }),
    drawEmoji('sunflower', { x: 690, y: 1366, size: 96 }),
    drawText('健康生活，从家开始', { x: 467, y: 1540, size: 38, color: '#a8743a', ...HEADING_STYLE }),
  ])
}

/** Draws the certificate of honor. Unlike the license, it contains nothing about the student. */
export const drawHonorCertificate = () =>
  createSvg(800, 560, [
    fillWithGradient(800, 560, '#fdf3df', '#fffdf8', 'vertical'),
    drawBox({ x: 24, y: 24, width: 752, height: 512, radius: 20, borderColor: GOLD, borderWidth: 6 }),
    drawBox({ x: 40, y: 40, width: 720, height: 480, radius: 12, borderColor: LIGHT_GOLD, borderWidth: 2 }),
    drawEmoji('sports-medal', { x: 400, y: 150, size: 130 }),
    drawText('荣誉证书', { x: 400, y: 320, size: 76, color: '#8a5a2b', ...HEADING_STYLE }),
    drawText('学以致用，陪伴成长', { x: 400, y: 400, size: 30, color: '#c08d48', ...HEADING_STYLE }),
    drawEmoji('herb', { x: 130, y: 440, size: 90 }),
    drawEmoji('sunflower', { x: 670, y: 440, size: 90 }),
  ])
