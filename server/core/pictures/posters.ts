import { drawEmoji, drawIcon, svg } from './artwork'
import { drawCircle, defineGradient, drawShadow, drawText, fillCanvas } from './scenes'
import { escapeHtml } from '../../../src/utils/html'

/** For the page that users see while the platform is under maintenance. */
export function drawMaintenance(): string {
  return svg(
    600,
    460,
    drawCircle(300, 220, 180, '#e3f4fb') +
      drawCircle(92, 116, 16, '#d2ebf5') +
      drawCircle(520, 90, 22, '#e3f4fb') +
      drawEmoji('cloud', 128, 190, 84) +
      drawEmoji('cloud', 478, 160, 100) +
      drawShadow(300, 372, 390, 0.08) +
      drawEmoji('house-with-garden', 300, 256, 224) +
      drawEmoji('hammer-and-wrench', 438, 318, 96) +
      drawEmoji('construction', 160, 328, 84),
  )
}

/** The logo of the class programme. */
export const drawSteeringWheel = () =>
  svg(
    120,
    120,
    '<rect width="120" height="120" rx="34" fill="#e2552f"/>' + drawIcon('steering-wheel-bold', 60, 60, 84, '#fff'),
  )

/** The route through a course, as a road through hills. If the name ends in "car", there is a car on the road. */
export function drawRoad(name: string): string {
  const way = 'M90 640C330 590 660 560 560 450S150 400 210 310 470 280 452 214'
  return svg(
    750,
    620,
    defineGradient('#bfe8f7', '#f1fafd', true) +
      fillCanvas(750, 620) +
      drawCircle(640, 90, 44, '#fff3b8') +
      drawEmoji('cloud', 170, 84, 100) +
      drawEmoji('cloud', 480, 60, 66) +
      '<path d="M0 260Q190 150 400 220T750 190V620H0Z" fill="#b9e2b1"/><path d="M0 400Q260 300 480 380T750 340V620H0Z" fill="#94d09b"/>' +
      `<path d="${way}" fill="none" stroke="#fff" stroke-width="58" stroke-linecap="round"/><path d="${way}" fill="none" stroke="#f2c879" stroke-width="5" stroke-dasharray="20 18"/>` +
      drawEmoji('house-with-garden', 462, 158, 122) +
      drawEmoji('deciduous-tree', 660, 300, 120) +
      drawEmoji('evergreen-tree', 70, 320, 100) +
      drawEmoji('triangular-flag', 300, 296, 56) +
      drawEmoji('triangular-flag', 622, 430, 64) +
      (name.endsWith('car') ? drawEmoji('automobile', 410, 356, 96) : ''),
  )
}

const WRITTEN_LICENCE = /^\/static\/licence\/([\w-]+)\.png$/

/** Returns the path of a licence with these texts. The path contains them. */
export const getLicencePath = (rows: string[]) =>
  `/static/licence/${Buffer.from(rows.join('\n')).toString('base64url')}.png`

/** Returns the texts of the licence that belongs to a path, or nothing if the picture is another one. */
export function parseLicencePath(path: string): string[] | undefined {
  const written = WRITTEN_LICENCE.exec(path)?.[1]
  return written ? Buffer.from(written, 'base64url').toString().split('\n') : undefined
}

/** The rows are name, class, date and issuer. Without them, it is the template on which the app writes them itself. */
export function drawLicence(rows: string[] = []): string {
  const written = (row: string, at: number) => drawText(escapeHtml(row), 420, 754 + 82 * at, 27, '#543b32')
  const centred = (words: string, y: number, size: number, fill: string) =>
    drawText(words, 467, y, size, fill, 'text-anchor="middle" font-weight="700" letter-spacing="8"')
  return svg(
    934,
    1685,
    defineGradient('#fdf3df', '#fffdf8', true) +
      fillCanvas(934, 1685) +
      '<rect x="36" y="36" width="862" height="1613" rx="34" fill="none" stroke="#d9a961" stroke-width="6"/><rect x="54" y="54" width="826" height="1577" rx="24" fill="none" stroke="#ecd3a6" stroke-width="2"/>' +
      drawEmoji('graduation-cap', 467, 210, 170) +
      centred('家庭教育驾照', 400, 78, '#8a5a2b') +
      centred('Zarvic', 480, 40, '#c08d48') +
      '<rect x="76" y="652" width="782" height="430" rx="28" fill="#fff" stroke="#f0dfc0" stroke-width="2"/>' +
      drawCircle(246, 867, 126, '#fdf1d8') +
      drawEmoji('sports-medal', 246, 867, 190) +
      rows.map(written).join('') +
      '<path d="M0 1420Q240 1320 520 1400T934 1360V1685H0Z" fill="#f6dfb4" opacity=".55"/>' +
      drawEmoji('house-with-garden', 467, 1300, 260) +
      drawEmoji('herb', 250, 1370, 96) +
      drawEmoji('sunflower', 690, 1366, 96) +
      centred('健康生活，从家开始', 1540, 38, '#a8743a'),
  )
}

/** A certificate of a class. */
export function drawDiploma(): string {
  const centred = (words: string, y: number, size: number, fill: string) =>
    drawText(words, 400, y, size, fill, 'text-anchor="middle" font-weight="700" letter-spacing="8"')
  return svg(
    800,
    560,
    defineGradient('#fdf3df', '#fffdf8', true) +
      fillCanvas(800, 560) +
      '<rect x="24" y="24" width="752" height="512" rx="20" fill="none" stroke="#d9a961" stroke-width="6"/>' +
      '<rect x="40" y="40" width="720" height="480" rx="12" fill="none" stroke="#ecd3a6" stroke-width="2"/>' +
      drawEmoji('sports-medal', 400, 150, 130) +
      centred('荣誉证书', 320, 76, '#8a5a2b') +
      centred('学以致用，陪伴成长', 400, 30, '#c08d48') +
      drawEmoji('herb', 130, 440, 90) +
      drawEmoji('sunflower', 670, 440, 90),
  )
}
