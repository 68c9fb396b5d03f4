// Creates the app's icon font from the Phosphor icon set: `npm run icons`.
//
// To add an icon, append its name to the list, run the script, and commit the generated files. An icon in the middle of
// the list would change the characters of all icons after it, and so the whole generated list.
import { readFile, writeFile } from 'node:fs/promises'
import { Readable } from 'node:stream'
import { SVGIcons2SVGFontStream } from 'svgicons2svgfont'
import svg2ttf from 'svg2ttf'
import { compress } from 'wawoff2'

/** `wechat=chats-circle-fill` means that the app's icon `wechat` is called `chats-circle-fill` in the icon set. */
const ICON_NAMES = `
  house house-fill play-circle play-circle-fill users-three users-three-fill user-circle user-circle-fill user
  user-plus users crown-fill identification-card share caret-left caret-right caret-down caret-up arrow-up arrow-down
  arrow-clockwise arrows-clockwise arrows-out arrows-in sign-out swap x x-circle x-circle-fill check check-circle-fill
  square circle circle-fill circle-notch plus plus-circle minus list list-checks squares-four funnel sort-ascending
  magnifying-glass bell bell-fill lock lock-fill key eye eye-slash shield-check shield-check-fill warning
  warning-circle-fill info question prohibit heart heart-fill star star-fill thumbs-up thumbs-up-fill flag chat
  chat-dots chat-dots-fill wechat=chats-circle-fill chats headset pencil pencil-simple note-pencil trash camera image
  microphone-fill play play-fill pause pause-fill skip-back-fill skip-forward-fill clock-counter-clockwise
  speaker-high repeat playlist video-camera video broadcast monitor-play headphones timer hourglass gift gift-fill
  wallet coins money hand-coins shopping-cart storefront tag ticket ticket-fill package truck receipt bank credit-card
  percent phone device-mobile map-pin map-pin-fill clock clock-fill calendar=calendar-blank calendar-check
  download=download-simple upload=upload-simple copy link qr-code scan file clipboard-text book book-open
  book-open-fill books article graduation-cap-fill chalkboard-teacher exam student medal medal-fill trophy-fill
  certificate seal-check seal-check-fill target chart-line-up ranking heartbeat pill sun-fill fire-fill leaf drop
  bowl-food wifi-slash power check-square-fill
`
  .trim()
  .split(/\s+/)

/** In Unicode's private use area, where each font can define its own characters. */
const FIRST_CODE_POINT = 0xe700

const OUTPUT_FOLDER = new URL('../src/components/icon/', import.meta.url)
const ICON_SET = new URL('../node_modules/@iconify-json/ph/icons.json', import.meta.url)

const icons = await loadIcons()
// With a fixed timestamp, the file only changes if the icons do.
const ttf = svg2ttf(await createSvgFont(icons), { ts: 0 })
const woff2 = await compress(ttf.buffer)
await writeFile(new URL('icons.woff2', OUTPUT_FOLDER), woff2)
await writeFile(new URL('glyphs.ts', OUTPUT_FOLDER), createCodePointList(icons))
console.log(`${icons.length} icons, ${Math.round(woff2.length / 1024)} KB`)

async function loadIcons() {
  const { icons: iconSet } = JSON.parse(await readFile(ICON_SET, 'utf8'))
  return ICON_NAMES.map((entry, index) => {
    const [name, sourceName = name] = entry.split('=')
    const source = iconSet[sourceName]
    if (!source) throw new Error(`The icon set has no icon "${sourceName}".`)
    return { name, codePoint: FIRST_CODE_POINT + index, svgContent: source.body }
  })
}

async function createSvgFont(icons) {
  // With this descent, icons and Chinese characters in the same line have the same center.
  const font = new SVGIcons2SVGFontStream({ fontName: 'icons', fontHeight: 1024, descent: 123, log: () => {} })
  const parts = []
  font.on('data', (part) => parts.push(part))
  const finished = new Promise((resolve, reject) => font.on('end', resolve).on('error', reject))
  for (const { name, codePoint, svgContent } of icons) {
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256">${svgContent}</svg>`
    const metadata = { name, unicode: [String.fromCharCode(codePoint)] }
    // The library reads the name and the character of an icon from the `metadata` of its stream.
    font.write(Object.assign(Readable.from([svg]), { metadata }))
  }
  font.end()
  await finished
  return parts.join('')
}

function createCodePointList(icons) {
  const lines = icons.map(({ name, codePoint }) => {
    const key = /^\w+$/.test(name) ? name : `'${name}'`
    return `  ${key}: 0x${codePoint.toString(16)},`
  })
  return [
    '// Generated file, do not edit it. To add an icon, add it to the list in `build/icons.mjs`, then `npm run icons`.',
    '/** The character of each icon in the icon font. Most names are those of the Phosphor icon set. */',
    'export const iconCodePoints = {',
    ...lines,
    '} as const',
    '',
    'export type IconName = keyof typeof iconCodePoints',
    '',
  ].join('\n')
}
