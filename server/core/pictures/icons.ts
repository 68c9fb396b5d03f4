import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'

/** Emoji and icons from two open icon sets. Each set is loaded when it is first needed. */

interface IconSet {
  icons: Record<string, { body: string }>
}

const EMOJI_SET = 'fluent-emoji-flat'
const ICON_SET = 'ph'
/** The width and height of the drawings in each set. */
const EMOJI_SIZE = 32
const ICON_SIZE = 256

const require = createRequire(import.meta.url)
const loadedSets = new Map<string, IconSet>()

export const hasEmoji = (name: string) => Object.hasOwn(loadIcons(EMOJI_SET), name)

/** Draws an emoji with its center at x and y. `rotation` is in degrees. */
export function drawEmoji(name: string, x: number, y: number, size: number, rotation = 0): string {
  const center = EMOJI_SIZE / 2
  const transform = [
    `translate(${round(x)} ${round(y)})`,
    `scale(${round(size / EMOJI_SIZE)})`,
    ...(rotation ? [`rotate(${rotation})`] : []),
    `translate(-${center} -${center})`,
  ]
  return `<g transform="${transform.join(' ')}">${getSvgContent(EMOJI_SET, name)}</g>`
}

/** Draws an icon in one color, with its center at x and y. */
export function drawIcon(name: string, x: number, y: number, size: number, color: string): string {
  const transform = `translate(${round(x - size / 2)} ${round(y - size / 2)}) scale(${round(size / ICON_SIZE)})`
  return `<g transform="${transform}" color="${color}">${getSvgContent(ICON_SET, name)}</g>`
}

function getSvgContent(setName: string, name: string): string {
  const icon = loadIcons(setName)[name]
  if (!icon) throw new Error(`There is no "${name}" in the icon set ${setName}.`)
  return icon.body
}

function loadIcons(setName: string): IconSet['icons'] {
  let set = loadedSets.get(setName)
  if (!set) {
    set = JSON.parse(readFileSync(require.resolve(`@iconify-json/${setName}/icons.json`), 'utf8')) as IconSet
    loadedSets.set(setName, set)
  }
  return set.icons
}

const round = (value: number) => Math.round(value * 100) / 100
