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
  house house-fill play-circle play-circle-fill users-three users-three-fill user-circle user-circle-fill
  user user-plus users crown crown-fill identification-card
  share share-network export paper-plane-tilt
  caret-left caret-right caret-down caret-up caret-double-right arrow-left arrow-right arrow-up arrow-down
  arrow-clockwise arrow-counter-clockwise arrows-clockwise arrows-out arrows-in arrow-square-out sign-out swap
  x x-circle x-circle-fill check check-circle check-circle-fill check-square check-square-fill square
  circle circle-fill radio-button-fill circle-notch plus plus-circle plus-circle-fill minus minus-circle
  dots-three dots-three-vertical list list-bullets list-checks squares-four funnel sliders-horizontal sort-ascending
  magnifying-glass gear bell bell-fill lock lock-fill lock-open key eye eye-slash shield-check shield-check-fill
  warning warning-circle warning-circle-fill info info-fill question prohibit
  heart heart-fill star star-fill star-half-fill thumbs-up thumbs-up-fill bookmark bookmark-fill flag
  chat chat-dots chat-dots-fill chat-text chat-circle wechat=chats-circle-fill chats headset megaphone smiley
  pencil pencil-simple note-pencil trash camera image images microphone microphone-fill microphone-slash
  play play-fill pause pause-fill play-pause stop-fill skip-back skip-back-fill skip-forward skip-forward-fill
  clock-counter-clockwise clock-clockwise rewind fast-forward speaker-high speaker-slash speedometer=gauge
  repeat repeat-once shuffle playlist queue video-camera video broadcast monitor-play headphones headphones-fill
  music-notes waveform timer hourglass
  gift gift-fill wallet wallet-fill coins coin currency-cny money hand-coins shopping-cart shopping-cart-fill
  shopping-bag storefront tag ticket ticket-fill package truck receipt bank credit-card percent
  phone phone-call device-mobile map-pin map-pin-fill navigation-arrow clock clock-fill calendar=calendar-blank
  calendar-check calendar-dots envelope globe
  download=download-simple upload=upload-simple copy link qr-code scan paperclip folder file file-text files clipboard-text
  book book-open book-open-fill books notebook article newspaper graduation-cap graduation-cap-fill chalkboard-teacher
  exam student medal medal-fill trophy trophy-fill certificate certificate-fill seal-check seal-check-fill
  target lightbulb puzzle-piece chart-bar chart-line-up trend-up ranking sparkle confetti handshake
  first-aid first-aid-kit heartbeat stethoscope pill thermometer tooth eyeglasses barbell person-simple-run
  moon moon-fill sun sun-fill fire fire-fill leaf drop carrot bowl-food baby flower tree cloud wifi-high wifi-slash power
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
