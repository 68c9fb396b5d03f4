import { escapeHtml } from '../../../src/utils/html'
import { drawPicture } from '.'
import { svg } from './artwork'
import { drawText } from './scenes'

/** Long pictures that introduce a product. They consist of blocks, which are drawn from top to bottom. */
export type Block =
  | { hero: string; title: string; line: string }
  | { heading: string }
  | { text: string }
  | { points: string[] }
  | { picture: string; title: string; line: string }

const WIDTH = 750
const PADDING = 56
const TEXT_COLOR = '#22404d'
const SOFT_COLOR = '#5d6f78'
const BRAND_COLOR = '#109dc9'

const embedImage = (drawing: string | Buffer, place: string) =>
  `<image href="data:image/svg+xml;base64,${Buffer.from(drawing).toString('base64')}" ${place}/>`

/** Breaks a text into lines of `length` characters. No line starts with a closing punctuation mark. */
function wrap(words: string, length: number): string[] {
  const lines: string[] = []
  for (const letter of words.replace(/\*\*/g, '')) {
    const last = lines.at(-1)
    if (last !== undefined && (last.length < length || '，。！？、；：”》）'.includes(letter)))
      lines[lines.length - 1] += letter
    else lines.push(letter)
  }
  return lines
}

/** Draws a block that starts at `y`. Also returns its height. */
function draw(block: Block, y: number): [height: number, drawing: string] {
  const paragraph = (words: string, x: number, from: number) =>
    wrap(words, Math.floor((WIDTH - PADDING - x) / 31)).map((line, at) =>
      drawText(escapeHtml(line), x, from + at * 48, 30, SOFT_COLOR),
    )
  if ('hero' in block) {
    return [
      650,
      embedImage(drawPicture(block.hero).body, 'width="750" height="422"') +
        drawText(escapeHtml(block.title), WIDTH / 2, 534, 58, TEXT_COLOR, 'text-anchor="middle" font-weight="700"') +
        drawText(escapeHtml(block.line), WIDTH / 2, 600, 32, SOFT_COLOR, 'text-anchor="middle"'),
    ]
  }
  if ('heading' in block)
    return [
      84,
      `<rect x="${PADDING}" y="${y + 14}" width="8" height="36" rx="4" fill="${BRAND_COLOR}"/>${drawText(escapeHtml(block.heading), PADDING + 26, y + 46, 38, TEXT_COLOR, 'font-weight="700"')}`,
    ]
  if ('picture' in block) {
    return [
      196,
      `<rect x="${PADDING - 16}" y="${y}" width="${WIDTH - 2 * PADDING + 32}" height="172" rx="24" fill="#fff"/>` +
        embedImage(drawPicture(block.picture).body, `x="${PADDING + 8}" y="${y + 23}" width="224" height="126"`) +
        drawText(escapeHtml(block.title), PADDING + 262, y + 66, 34, TEXT_COLOR, 'font-weight="700"') +
        wrap(block.line, 14)
          .slice(0, 2)
          .map((line, at) => drawText(escapeHtml(line), PADDING + 262, y + 110 + at * 36, 26, SOFT_COLOR))
          .join(''),
    ]
  }
  const rows =
    'text' in block
      ? paragraph(block.text, PADDING, y + 34)
      : block.points
          .flatMap((point) => {
            const lines = wrap(point, Math.floor((WIDTH - 2 * PADDING - 34) / 31))
            return lines.map(
              (line, at) => (lineAt: number) =>
                (at ? '' : `<circle cx="${PADDING + 8}" cy="${lineAt - 10}" r="7" fill="${BRAND_COLOR}"/>`) +
                drawText(escapeHtml(line), PADDING + 34, lineAt, 30, SOFT_COLOR),
            )
          })
          .map((line, at) => line(y + 34 + at * 48))
  return [rows.length * 48 + 24, rows.join('')]
}

export function drawIntroduction(blocks: Block[]): string {
  let y = 0
  let drawing = ''
  for (const block of blocks) {
    if ('heading' in block) y += 28
    const [height, drawn] = draw(block, y)
    y += height
    drawing += drawn
  }
  return svg(WIDTH, y + 60, `<rect width="${WIDTH}" height="${y + 60}" fill="#f1f9fc"/>${drawing}`)
}
