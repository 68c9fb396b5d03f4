/**
 * Replaces the platform's picture server. Draws a picture for every path, according to the words in the path, so that
 * new pages have pictures without any work. The same path always has the same picture.
 */

import { readFileSync } from 'node:fs'
import { join, posix } from 'node:path'
import { drawLicense, parseLicensePath } from './certificates'
import { drawAvatar, drawPhoto } from './people'
import { createQrCodePng, parseQrCodePath } from './qrCode'
import { drawSmallPicture, findEmoji } from './smallPictures'
import { specialPictures } from './specialPictures'
import { drawEmptyState, drawPageBackground, drawProduct } from './standardPictures'
import { drawBanner, drawCover, drawSquareCover, drawTallCover } from './topicPictures'
import { getTopic } from './topics'

/** What the path says about a picture. */
interface PictureInfo {
  /** The name of the file without its extension and the number at its end, such as `sleep` for `sleep-1.png`. */
  name: string
  words: string[]
  /** The number at the end of the name, or else a hash of the path. Selects a variant of the drawing. */
  number: number
}

type Draw = (picture: PictureInfo) => string

const LOGO_FILE = join(import.meta.dirname, '../../../src/assets/logo.svg')
const readLogo = () => readFileSync(LOGO_FILE, 'utf8')

/** Drawings by folder. For example, `/static/cover/sleep-1.png` is a cover about sleep. */
const drawByFolder = new Map<string, Draw>([
  ['cover', ({ words, number }) => drawCover(getTopic(words), number)],
  ['square', ({ words, number }) => drawSquareCover(getTopic(words), number)],
  ['banner', ({ words, number }) => drawBanner(getTopic(words), number)],
  ['tall', ({ words, number }) => drawTallCover(getTopic(words), number)],
  ['photo', ({ words, number }) => drawPhoto(getTopic(words), number)],
  ['avatar', ({ number }) => drawAvatar(number)],
  // The files of products are named after emoji, such as `teddy-bear-4.png`.
  ['goods', ({ name, number }) => drawProduct(name, number)],
])

const PAGE_COLORS = ['blue', 'orange', 'green'] as const

/** Drawings by the name of the file. The first pattern that matches is used. */
const drawByName: Array<[name: RegExp, draw: Draw]> = [
  [/logo$/, readLogo], // team_logo
  [/avatar$|head$|^person$/, ({ number }) => drawAvatar(number)], // defaultHead
  [/bg$/, ({ number }) => drawPageBackground(PAGE_COLORS[number % PAGE_COLORS.length])], // live_bg
  // no_more, noticket, cartEmpty
  [/^no-|^noticket$|empty/, ({ name }) => drawEmptyState(findEmoji(name) ?? 'open-file-folder')],
]

export function drawPicture(path: string): { type: string; body: string | Buffer } {
  const qrCodeText = parseQrCodePath(path)
  if (qrCodeText) return { type: 'image/png', body: createQrCodePng(qrCodeText) }
  return { type: 'image/svg+xml', body: drawSvg(path) }
}

/** Tries the most specific drawings first. If none fits, the picture is a square cover. */
function drawSvg(path: string): string {
  // `normalizePath` would turn this into `app-login.png`, which is another picture.
  if (path.endsWith('/app_login.png')) return readLogo()
  const licenseLines = parseLicensePath(path)
  if (licenseLines) return drawLicense(licenseLines)

  const { dir, name: fullName, ext: extension } = posix.parse(normalizePath(path))
  const folder = posix.basename(dir)
  const name = fullName.replace(/-?\d+$/, '')
  const numberAtEnd = /\d+$/.exec(fullName)?.[0]
  const number = numberAtEnd ? Number(numberAtEnd) : computeHash(path)
  const words = fullName.split('-')
  const picture: PictureInfo = { name, words, number }

  const drawSpecialPicture = specialPictures.get(`${folder}/${name}`)
  if (drawSpecialPicture) return drawSpecialPicture(number)

  const drawInFolder = drawByFolder.get(folder)
  if (drawInFolder) return drawInFolder(picture)

  // The platform stores large pictures as JPEG, and icons as PNG.
  if (extension === '.jpg' || extension === '.jpeg') return drawTallCover(getTopic(words), number)

  const rule = drawByName.find(([pattern]) => pattern.test(name))
  if (rule) {
    const [, draw] = rule
    return draw(picture)
  }
  return drawSmallPicture(name) ?? drawSmallPicture(folder) ?? drawSquareCover(getTopic(words), number)
}

/** Writes a path in lower case, with hyphens, and without `_new`: `addPicture_new.png` becomes `add-picture.png`. */
const normalizePath = (path: string) =>
  path
    .replace(/([a-z])([A-Z])/g, '$1-$2')
    .replace(/_/g, '-')
    .toLowerCase()
    .replace(/-new(?=[-.]|$)/, '')

/** Returns a number that is always the same for the same text. */
function computeHash(text: string): number {
  let hash = 7
  for (const character of text) hash = (hash * 31 + character.codePointAt(0)!) % 9973
  return hash
}
