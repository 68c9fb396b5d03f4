/** Emoji and icons from two open icon sets. Each set is loaded when it is first needed. */

import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'

interface IconSet {
  /** `ph` stands for the npm package `@iconify-json/ph`. */
  name: string
  /** The width and height of the set's drawings. */
  drawingSize: number
}

type Icons = Record<string, { body: string }>

interface Placement {
  /** The center of the icon. */
  x: number
  y: number
  /** The width and height. */
  size: number
  /** In degrees. */
  rotation?: number
}

const EMOJI_SET: IconSet = { name: 'fluent-emoji-flat', drawingSize: 32 }

/** Phosphor Icons. They are drawn in `currentColor`. */
const ICON_SET: IconSet = { name: 'ph', drawingSize: 256 }

const require = createRequire(import.meta.url)
const loadedSets = new Map<IconSet, Icons>()

export const hasEmoji = (name: string) => Object.hasOwn(loadIcons(EMOJI_SET), name)

/** Returns the SVG of an emoji. Throws an error if the set has no emoji of this name. */
export const drawEmoji = (name: string, placement: Placement) =>
  `<g transform="${createTransform(EMOJI_SET, placement)}">${getSvgContent(EMOJI_SET, name)}</g>`

/** Returns the SVG of an icon in one color. Throws an error if the set has no icon of this name. */
export const drawIcon = (name: string, { color, ...placement }: Placement & { color: string }) =>
  `<g transform="${createTransform(ICON_SET, placement)}" color="${color}">${getSvgContent(ICON_SET, name)}</g>`

function createTransform({ drawingSize }: IconSet, { x, y, size, rotation = 0 }: Placement): string {
  const center = drawingSize / 2
  // SVG applies these from right to left: the drawing is turned around its center, which then moves to x and y.
  return `translate(${x} ${y}) scale(${size / drawingSize}) rotate(${rotation}) translate(-${center} -${center})`
}

function getSvgContent(set: IconSet, name: string): string {
  const icon = loadIcons(set)[name]
  if (!icon) throw new Error(`There is no "${name}" in the icon set ${set.name}.`)
  return icon.body
}

function loadIcons(set: IconSet): Icons {
  let icons = loadedSets.get(set)
  if (!icons) {
    const file = require.resolve(`@iconify-json/${set.name}/icons.json`)
    icons = (JSON.parse(readFileSync(file, 'utf8')) as { icons: Icons }).icons
    loadedSets.set(set, icons)
  }
  return icons
}
