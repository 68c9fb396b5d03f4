// Makes the app's icon font: add a name to the list, then `npm run icons` and commit what it writes.
// A name is an icon of the Phosphor set; `ours=theirs` gives it another name here.
import { readFile, writeFile } from 'node:fs/promises'
import { Readable } from 'node:stream'
import { SVGIcons2SVGFontStream } from 'svgicons2svgfont'
import svg2ttf from 'svg2ttf'
import { compress } from 'wawoff2'

const folder = new URL('../src/components/icon/', import.meta.url)
const fixed = { share: 0xe610 }
const first = 0xe700

const names = `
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

const { icons } = JSON.parse(
  await readFile(new URL('../node_modules/@iconify-json/ph/icons.json', import.meta.url), 'utf8'),
)
const glyphs = Object.fromEntries(
  names.map((entry, index) => {
    const [name, source = name] = entry.split('=')
    if (!icons[source]) throw new Error(`The set has no icon "${source}"`)
    return [name, { code: fixed[name] ?? first + index, body: icons[source].body }]
  }),
)

async function svgFont() {
  // The descent puts the icons' middle on the middle of Chinese characters.
  const font = new SVGIcons2SVGFontStream({ fontName: 'icons', fontHeight: 1024, descent: 123, log: () => {} })
  const parts = []
  font.on('data', (part) => parts.push(part))
  const done = new Promise((resolve, reject) => font.on('end', resolve).on('error', reject))
  for (const [name, { code, body }] of Object.entries(glyphs)) {
    const icon = Readable.from([`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256">${body}</svg>`])
    font.write(Object.assign(icon, { metadata: { name, unicode: [String.fromCharCode(code)] } }))
  }
  font.end()
  await done
  return parts.join('')
}

// A set time keeps the file the same from run to run.
const ttf = svg2ttf(await svgFont(), { ts: 0 }).buffer
const woff2 = await compress(ttf)
await writeFile(new URL('icons.woff2', folder), woff2)

const lines = Object.entries(glyphs).map(
  ([name, { code }]) => `  ${/^\w+$/.test(name) ? name : `'${name}'`}: 0x${code.toString(16)},`,
)
await writeFile(
  new URL('glyphs.ts', folder),
  `// Written by \`npm run icons\`.
export const glyphs = {
${lines.join('\n')}
} as const

export type IconName = keyof typeof glyphs
`,
)
console.log(`${lines.length} icons, ${Math.round(woff2.length / 1024)} KB`)
