import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'

/** Building blocks of the pictures: emoji and icons from open icon sets, which are read when they are needed first. */

interface IconSet {
  icons: Record<string, { body: string }>
}

const EMOJI_SET = 'fluent-emoji-flat'
const ICON_SET = 'ph'

const require = createRequire(import.meta.url)
const loadedSets = new Map<string, IconSet>()

function loadIcons(setName: string): IconSet['icons'] {
  let set = loadedSets.get(setName)
  if (!set) {
    set = JSON.parse(readFileSync(require.resolve(`@iconify-json/${setName}/icons.json`), 'utf8')) as IconSet
    loadedSets.set(setName, set)
  }
  return set.icons
}

function getSvgContent(setName: string, name: string): string {
  const icon = loadIcons(setName)[name]
  if (!icon) throw new Error(`There is no "${name}" in the icon set ${setName}.`)
  return icon.body
}

export const hasEmoji = (name: string) => Object.hasOwn(loadIcons(EMOJI_SET), name)

/** Draws an emoji with its center at x and y. `rotation` is in degrees. */
export function drawEmoji(name: string, x: number, y: number, size: number, rotation = 0): string {
  const scale = round(size / 32)
  const rotate = rotation ? ` rotate(${rotation})` : ''
  const transform = `translate(${round(x)} ${round(y)}) scale(${scale})${rotate} translate(-16 -16)`
  return `<g transform="${transform}">${getSvgContent(EMOJI_SET, name)}</g>`
}

/** Draws an icon in one color, with its center at x and y. */
export function drawIcon(name: string, x: number, y: number, size: number, color: string): string {
  const transform = `translate(${round(x - size / 2)} ${round(y - size / 2)}) scale(${round(size / 256)})`
  return `<g transform="${transform}" color="${color}">${getSvgContent(ICON_SET, name)}</g>`
}

export function svg(width: number, height: number, content: string): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`
}

/** For endpoints that send a picture. */
export const svgResponse = (svgText: string) => new Response(svgText, { headers: { 'content-type': 'image/svg+xml' } })

const round = (value: number) => Math.round(value * 100) / 100
