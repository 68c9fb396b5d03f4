import { escapeHtml } from '../../../src/utils/html'
import { drawPicture } from '.'
import { svg } from './artwork'
import { text } from './scenes'

/** Long pictures that tell all about something, drawn block by block from the top down. */
export type Block =
  | { hero: string; title: string; line: string }
  | { heading: string }
  | { text: string }
  | { points: string[] }
  | { picture: string; title: string; line: string }

const WIDTH = 750
const EDGE = 56
const INK = '#22404d'
const SOFT = '#5d6f78'
const BRAND = '#109dc9'

const embedded = (drawing: string | Buffer, place: string) =>
  `<image href="data:image/svg+xml;base64,${Buffer.from(drawing).toString('base64')}" ${place}/>`

/** Lines of so many characters; none begins with a closing mark. */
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

/** Draws a block at a height; answers how much room it took. */
function draw(block: Block, y: number): [height: number, drawing: string] {
  const paragraph = (words: string, x: number, from: number) =>
    wrap(words, Math.floor((WIDTH - EDGE - x) / 31)).map((line, at) =>
      text(escapeHtml(line), x, from + at * 48, 30, SOFT),
    )
  if ('hero' in block) {
    return [
      650,
      embedded(drawPicture(block.hero).body, 'width="750" height="422"') +
        text(escapeHtml(block.title), WIDTH / 2, 534, 58, INK, 'text-anchor="middle" font-weight="700"') +
        text(escapeHtml(block.line), WIDTH / 2, 600, 32, SOFT, 'text-anchor="middle"'),
    ]
  }
  if ('heading' in block)
    return [
      84,
      `<rect x="${EDGE}" y="${y + 14}" width="8" height="36" rx="4" fill="${BRAND}"/>${text(escapeHtml(block.heading), EDGE + 26, y + 46, 38, INK, 'font-weight="700"')}`,
    ]
  if ('picture' in block) {
    return [
      196,
      `<rect x="${EDGE - 16}" y="${y}" width="${WIDTH - 2 * EDGE + 32}" height="172" rx="24" fill="#fff"/>` +
        embedded(drawPicture(block.picture).body, `x="${EDGE + 8}" y="${y + 23}" width="224" height="126"`) +
        text(escapeHtml(block.title), EDGE + 262, y + 66, 34, INK, 'font-weight="700"') +
        wrap(block.line, 14)
          .slice(0, 2)
          .map((line, at) => text(escapeHtml(line), EDGE + 262, y + 110 + at * 36, 26, SOFT))
          .join(''),
    ]
  }
  const rows =
    'text' in block
      ? paragraph(block.text, EDGE, y + 34)
      : block.points
          .flatMap((point) => {
            const lines = wrap(point, Math.floor((WIDTH - 2 * EDGE - 34) / 31))
            return lines.map(
              (line, at) => (lineAt: number) =>
                (at ? '' : `<circle cx="${EDGE + 8}" cy="${lineAt - 10}" r="7" fill="${BRAND}"/>`) +
                text(escapeHtml(line), EDGE + 34, lineAt, 30, SOFT),
            )
          })
          .map((line, at) => line(y + 34 + at * 48))
  return [rows.length * 48 + 24, rows.join('')]
}

export function introduction(blocks: Block[]): string {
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
