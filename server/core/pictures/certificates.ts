import { drawEmoji } from './icons'
import { createSvg, drawBox, drawCircle, drawText, fillWithGradient, WHITE } from './svg'

const LICENSE_PATH = /^\/static\/license\/([\w-]+)\.png$/
const HEADING = { isBold: true, isCentered: true, letterSpacing: 8 }

/** Returns the path of a license with these texts. The path contains them. */
export const getLicensePath = (lines: string[]) =>
  `/static/license/${Buffer.from(lines.join('\n')).toString('base64url')}.png`

/** Returns the texts of the license that belongs to a path, or `undefined` if the picture isn't such a license. */
export function parseLicensePath(path: string): string[] | undefined {
  const encodedText = LICENSE_PATH.exec(path)?.[1]
  return encodedText ? Buffer.from(encodedText, 'base64url').toString().split('\n') : undefined
}

/**
 * Draws the license that students of the class programme receive. Its lines are name, class, date and issuer. Without
 * lines, this is the template into which the app writes the texts.
 */
export function drawLicense(lines: string[] = []): string {
  return createSvg(934, 1685, [
    fillWithGradient(934, 1685, '#fdf3df', '#fffdf8', 'vertical'),
    drawBox(36, 36, 862, 1613, { radius: 34, stroke: '#d9a961', strokeWidth: 6 }),
    drawBox(54, 54, 826, 1577, { radius: 24, stroke: '#ecd3a6', strokeWidth: 2 }),
    drawEmoji('graduation-cap', 467, 210, 170),
    drawText('家庭教育驾照', 467, 400, 78, '#8a5a2b', HEADING),
    drawText('Zarvic', 467, 480, 40, '#c08d48', HEADING),
    drawBox(76, 652, 782, 430, { radius: 28, color: WHITE, stroke: '#f0dfc0', strokeWidth: 2 }),
    drawCircle(246, 867, 126, '#fdf1d8'),
    drawEmoji('sports-medal', 246, 867, 190),
    ...lines.map((line, index) => drawText(line, 420, 754 + 82 * index, 27, '#543b32')),
    '<path d="M0 1420Q240 1320 520 1400T934 1360V1685H0Z" fill="#f6dfb4" opacity=".55"/>',
    drawEmoji('house-with-garden', 467, 1300, 260),
    drawEmoji('herb', 250, 1370, 96),
    drawEmoji('sunflower', 690, 1366, 96),
    drawText('健康生活，从家开始', 467, 1540, 38, '#a8743a', HEADING),
  ])
}

/** A certificate of a class. */
export const drawDiploma = () =>
  createSvg(800, 560, [
    fillWithGradient(800, 560, '#fdf3df', '#fffdf8', 'vertical'),
    drawBox(24, 24, 752, 512, { radius: 20, stroke: '#d9a961', strokeWidth: 6 }),
    drawBox(40, 40, 720, 480, { radius: 12, stroke: '#ecd3a6', strokeWidth: 2 }),
    drawEmoji('sports-medal', 400, 150, 130),
    drawText('荣誉证书', 400, 320, 76, '#8a5a2b', HEADING),
    drawText('学以致用，陪伴成长', 400, 400, 30, '#c08d48', HEADING),
    drawEmoji('herb', 130, 440, 90),
    drawEmoji('sunflower', 670, 440, 90),
  ])
