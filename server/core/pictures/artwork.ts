// The open icon sets that the pictures are made of, read when the first picture is asked for.
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'

interface IconSet {
  icons: Record<string, { body: string }>
}

const require = createRequire(import.meta.url)
const sets = new Map<string, IconSet>()

function iconsOf(set: string): IconSet['icons'] {
  if (!sets.has(set))
    sets.set(set, JSON.parse(readFileSync(require.resolve(`@iconify-json/${set}/icons.json`), 'utf8')))
  return sets.get(set)!.icons
}

export const hasArt = (name: string) => Object.hasOwn(iconsOf('fluent-emoji-flat'), name)

function body(set: string, name: string): string {
  const icon = iconsOf(set)[name]
  if (!icon) throw new Error(`No artwork "${name}" in ${set}`)
  return icon.body
}

const short = (value: number) => Math.round(value * 100) / 100

/** A colourful drawing, centred on x and y. */
export function art(name: string, x: number, y: number, size: number, turn = 0): string {
  const place = `translate(${short(x)} ${short(y)}) scale(${short(size / 32)})${turn ? ` rotate(${turn})` : ''} translate(-16 -16)`
  return `<g transform="${place}">${body('fluent-emoji-flat', name)}</g>`
}

/** A one-colour sign, centred on x and y. */
export function sign(name: string, x: number, y: number, size: number, colour: string): string {
  return `<g transform="translate(${short(x - size / 2)} ${short(y - size / 2)}) scale(${short(size / 256)})" color="${colour}">${body('ph', name)}</g>`
}

export function svg(width: number, height: number, content: string): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`
}

/** A drawing as the answer to a request. */
export const svgResponse = (drawing: string) => new Response(drawing, { headers: { 'content-type': 'image/svg+xml' } })
