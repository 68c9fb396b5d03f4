/** The pictures for the first three places of a ranking. */

import { svgImage } from '@/features/programme/kit/icons'

const CROWN_COLORS: Record<number, [light: string, dark: string]> = {
  1: ['#FFE066', '#D97706'],
  2: ['#FFFFFF', '#94A3B8'],
  3: ['#FED7AA', '#92400E'],
}

/** Only the first place has gems in its crown. */
const GEMS =
  '<g fill="#E11D48"><circle cx="14" cy="35" r="2"/><circle cx="24" cy="34" r="3"/><circle cx="34" cy="35" r="2"/></g>'

/** Returns a crown as a value for the style `background-image`. There are crowns only for the first three places. */
export function crownImage(rank: number): string {
  if (!CROWN_COLORS[rank]) return 'none'
  const [light, dark] = CROWN_COLORS[rank]
  return drawImage(
    `<linearGradient id="g" x2="0" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient>` +
      `<path d="M8 42 3 15l12 10 9-16 9 16 12-10-5 27z" fill="url(#g)" stroke="${dark}" stroke-linejoin="round"/>${rank === 1 ? GEMS : ''}`,
  )
}

const TROPHY_COLORS: Record<number, string> = { 1: '#D97D06', 3: '#A85827' }
const DEFAULT_TROPHY_COLOR = '#6A7F94'

/** Returns a trophy as a value for the style `background-image`. */
export const groupTrophyImage = (rank: number) =>
  drawImage(
    `<path fill="${TROPHY_COLORS[rank] ?? DEFAULT_TROPHY_COLOR}" fill-rule="evenodd" d="M13 5h22v4h8v5c0 6-4 10-10 11a11 11 0 0 1-7 5v7h7v6H15v-6h7v-7a11 11 0 0 1-7-5C9 24 5 20 5 14V9h8zM9 13c0 4 1 6 4 7v-7zm26 0v7c3-1 4-3 4-7z"/>`,
  )

/** `shapes` are SVG elements on a canvas of 48 by 48 units. */
const drawImage = (shapes: string) =>
  svgImage(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48">${shapes}</svg>`)
