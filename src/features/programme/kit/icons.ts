/** The icons of the class programme: line drawings on a canvas of 24 by 24 units, and a medal. */

/** `muted`, `soft` and `neutral` are browns, from light to dark. */
const TONES = {
  gold: '#b98a3e',
  muted: '#b3a396',
  soft: '#9a897c',
  green: '#4d8a5c',
  blue: '#4f87a8',
  orange: '#e2552f',
  neutral: '#3d2e26',
  white: '#ffffff',
}
export type Tone = keyof typeof TONES

const LINE_STYLE = 'fill="none" stroke="currentColor" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round"'

const path = (commands: string) => `<path d="${commands}"/>`
const circle = (x: number, y: number, radius: number) => `<circle cx="${x}" cy="${y}" r="${radius}"/>`
const rectangle = (x: number, y: number, width: number, height: number) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="2.5"/>`
const clipboard = rectangle(5, 4.5, 14, 16.5) + path('M9.5 3h5v3h-5z')

/** Some icons are named after what they stand for. Their comments say what they show. */
const DRAWINGS = {
  // A sheet of paper
  record: path('M14 3H7a2 2 0 0 0-2 2v14a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2V8zM14 3v5h5M9 13h6M9 17h4'),
  loading: path('M21 12a9 9 0 1 1-9-9'),
  retry: path('M20 12a8 8 0 1 1-2.5-5.8L20 8.5M20 4v4.5h-4.5'),
  lock: rectangle(5, 10.5, 14, 10) + path('M8 10.5V8a4 4 0 0 1 8 0v2.5M12 14.5v2'),
  // A person
  profile: circle(12, 8, 4) + path('M4.5 20.5a7.5 6.5 0 0 1 15 0'),
  back: path('M20 12H4M10 6l-6 6 6 6'),
  chevron: path('M9 5l7 7-7 7'),
  check: path('M5 12.5l4.5 4.5L19 7.5'),
  clock: circle(12, 12, 9) + path('M12 7v5l3.5 2'),
  pin: path('M12 21s7-6 7-11a7 7 0 0 0-14 0c0 5 7 11 7 11z') + circle(12, 10, 2.5),
  pencil: path('M4 20l1-4.5L16 4.5a2.4 2.4 0 0 1 3.5 3.5L8.5 19zM14 6.5l3.5 3.5'),
  // A clipboard with lines
  survey: clipboard + path('M9 11.5h6M9 15.5h4'),
  // A clipboard with a check mark
  exam: clipboard + path('M9 13.5l2.2 2.2L15 11.5'),
  search: circle(11, 11, 6.5) + path('M16 16l4.5 4.5'),
  filter: path('M4 5h16l-6 7.5V20l-4-2v-5.5z'),
  // Two people
  group: circle(9, 8, 3.5) + path('M2.5 20a6.5 5.5 0 0 1 13 0M16 4.8a3.5 3.5 0 0 1 0 6.4M18.5 15.2c1.8 1 3 2.7 3 4.8'),
  fish: path('M6.5 12c2-4 5-5.5 7.5-5.5S19.5 8.5 22 12c-2.5 3.5-5.5 5.5-8 5.5S8.5 16 6.5 12L2.5 8v8zM17 11h.01'),
  // A trophy
  ranking: path(
    'M7 4h10v5a5 5 0 0 1-10 0zM7 6H4v1.5A3.5 3.5 0 0 0 7.5 11M17 6h3v1.5a3.5 3.5 0 0 1-3.5 3.5M12 14v3M8 20.5h8L15 17H9z',
  ),
  // A card with a portrait
  license: rectangle(2.5, 5, 19, 14) + circle(8.5, 10.5, 1.8) + path('M5.5 16a3 2.2 0 0 1 6 0M14.5 10h4M14.5 14h3'),
  // A rosette with a check mark
  points: path(
    'M9 4.8a3.3 3.3 0 0 1 6 0A3.3 3.3 0 0 1 19.2 9a3.3 3.3 0 0 1 0 6 3.3 3.3 0 0 1-4.2 4.2 3.3 3.3 0 0 1-6 0A3.3 3.3 0 0 1 4.8 15a3.3 3.3 0 0 1 0-6A3.3 3.3 0 0 1 9 4.8zM9 12l2.2 2.2L15 10',
  ),
  copy: rectangle(8.5, 8.5, 12, 12) + path('M15.5 5.5a2 2 0 0 0-2-2H6A2.5 2.5 0 0 0 3.5 6v7.5a2 2 0 0 0 2 2'),
  info: circle(12, 12, 9) + path('M12 11v5.5M12 7.8h.01'),
  book: path('M12 6.5C10 5 7 4.5 3 5v13.5c4-.5 7 0 9 1.5 2-1.5 5-2 9-1.5V5c-4-.5-7 0-9 1.5V20'),
  // A page with a list
  card: rectangle(3.5, 4, 17, 16) + path('M11 9h6M7.5 12.5H17M7.5 16H14M7.5 9h.01'),
  play: '<path d="M8 5.5v13L18.5 12z" fill="currentColor"/>',
  // `iconImage` replaces GLASS_COLOR.
  car:
    '<path d="M4 11.5 6.5 5h11L20 11.5V19h-2.5v-2h-11v2H4z" fill="currentColor"/>' +
    '<path d="M8 7h8l1.3 3.8H6.7zM6 13h3v2H6zM15 13h3v2h-3z" fill="GLASS_COLOR" stroke="none"/>',
}
export type IconName = keyof typeof DRAWINGS | 'medal'

const MEDAL =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 108">' +
  '<path d="M28 58 14 98l17-4 10 14 11-44z" fill="#d9482b"/><path d="m68 58 14 40-17-4-10 14-11-44z" fill="#b93520"/>' +
  '<circle cx="48" cy="40" r="38" fill="#e3a93c"/><circle cx="48" cy="40" r="30" fill="#f7cf6a"/>' +
  '<path d="m48 19 6.5 13.5L69 34.5 58.5 45 61 59.5 48 52.5l-13 7L37.5 45 27 34.5l14.5-2z" fill="#fff6d8" stroke="#d99a2b" stroke-width="2" stroke-linejoin="round"/></svg>'

/** Turns an SVG document into a value for the style `background-image`. */
export function svgImage(svg: string): string {
  // `encodeURIComponent` leaves these characters as they are. But the library that draws parts of a page as a picture
  // takes a quote or bracket for the end of `url(…)`.
  const encoded = encodeURIComponent(svg).replace(
    /[!'()*]/g,
    (character) => `%${character.charCodeAt(0).toString(16).toUpperCase()}`,
  )
  return `url("data:image/svg+xml,${encoded}")`
}

/** Returns an icon as a value for the style `background-image`. The medal has its own colors, and ignores `tone`. */
export function iconImage(name: IconName, tone: Tone): string {
  if (name === 'medal') return svgImage(MEDAL)
  // The windows of the car have to differ from its body.
  const glassColor = tone === 'white' ? TONES.orange : TONES.white
  const drawing = DRAWINGS[name].replace('GLASS_COLOR', glassColor)
  return svgImage(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" color="${TONES[tone]}" ${LINE_STYLE}>${drawing}</svg>`,
  )
}
