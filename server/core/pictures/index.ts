/**
 * Replaces the platform's picture server. Draws a picture for every path, according to the words in the path, so that
 * new pages have pictures without any work. The same path always has the same picture.
 *
 * If a path gets a picture that doesn't fit, add it to `smallPictures.ts` if it is an icon, or else to
 * `specialPictures.ts`.
 */

import { readFileSync } from 'node:fs'
import { join, posix } from 'node:path'
import { drawLicense, parseLicensePath } from './certificates'
import { drawAvatar } from './people'
import { drawPhoto } from './photos'
import { createQrCodePng, parseQrCodePath } from './qrCode'
import { drawSmallPicture } from './smallPictures'
import { specialPictures } from './specialPictures'
import { drawEmptyState, drawPageBackground, drawProduct } from './standardPictures'
import { drawBanner, drawCover, drawSquareCover, drawTallCover } from './topicPictures'
import { getTopic } from './topics'

/** What the path says about a picture. */
interface PictureInfo {
  /** The last folder. */
  folder: string
  /** The name of the file without its extension and the number at its end, such as `sleep` for `sleep-1.png`. */
  name: string
  extension: string
  /** The words in the name. One of them may be the topic of the picture. */
  words: string[]
  /** The number at the end of the name, or else a hash of the path. Selects a variant of the drawing. */
  number: number
}

type Draw = (picture: PictureInfo) => string

const LOGO_FILE = join(import.meta.dirname, '../../../src/assets/logo.svg')
const readLogo = () => readFileSync(LOGO_FILE, 'utf8')

/** For example, `/static/cover/sleep-1.png` is a cover about sleep. */
const drawingsByFolder = new Map<string, Draw>([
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

/** For names such as `team-logo`, `default-head`, `live-bg` and `no-more`. */
const drawingsByNamePattern: Array<{ pattern: RegExp; draw: Draw }> = [
  { pattern: /logo$/, draw: readLogo },
  { pattern: /avatar$|head$|^person$/, draw: ({ number }) => drawAvatar(number) },
  { pattern: /bg$/, draw: ({ number }) => drawPageBackground(PAGE_COLORS[number % PAGE_COLORS.length]) },
  { pattern: /^no-|empty/, draw: () => drawEmptyState('open-file-folder') },
]

export function drawPicture(path: string): { type: string; body: string | Buffer } {
  const qrCodeText = parseQrCodePath(path)
  if (qrCodeText) return { type: 'image/png', body: createQrCodePng(qrCodeText) }
  return { type: 'image/svg+xml', body: drawSvg(path) }
}

/**
 * Draws the picture for a path. Tries the most specific drawings first. If none fits, the picture is a square cover.
 */
function drawSvg(path: string): string {
  // `normalizePath` would turn this into `app-login.png`, which is another picture.
  if (path.endsWith('/app_login.png')) return readLogo()
  const licenseLines = parseLicensePath(path)
  if (licenseLines) return drawLicense(licenseLines)

  const picture = parsePicturePath(path)
  const { folder, name, extension, words, number } = picture
  const drawSpecialPicture = specialPictures.get(`${folder}/${name}`)
  if (drawSpecialPicture) return drawSpecialPicture(number)

  const drawInFolder = drawingsByFolder.get(folder)
  if (drawInFolder) return drawInFolder(picture)

  // The platform stores large pictures as JPEG, and icons as PNG.
  if (extension === '.jpg' || extension === '.jpeg') return drawTallCover(getTopic(words), number)

  const smallPicture = drawSmallPicture(name)
  if (smallPicture) return smallPicture

  const drawing = drawingsByNamePattern.find(({ pattern }) => pattern.test(name))
  return drawing ? drawing.draw(picture) : drawSquareCover(getTopic(words), number)
}

function parsePicturePath(path: string): PictureInfo {
  const { dir, name: fullName, ext: extension } = posix.parse(normalizePath(path))
  const numberAtEnd = /\d+$/.exec(fullName)?.[0]
  return {
    folder: posix.basename(dir),
    name: fullName.replace(/-?\d+$/, ''),
    extension,
    words: fullName.split('-'),
    number: numberAtEnd ? Number(numberAtEnd) : computeHash(path),
  }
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
