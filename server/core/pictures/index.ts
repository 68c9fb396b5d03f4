import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { drawLicense, parseLicensePath } from './certificates'
import { drawAvatar, drawPhoto } from './people'
import { createQrCodePng, parseQrCodePath } from './qrCode'
import { drawSmallPicture, findEmoji } from './smallPictures'
import { specialPictures } from './specialPictures'
import {
  drawBackdrop,
  drawBanner,
  drawCover,
  drawEmptyState,
  drawPortrait,
  drawProduct,
  drawSquare,
} from './topicPictures'
import { getTopic } from './topics'

/** What is known about a picture from its path. */
interface PictureName {
  /** The name of the file, without its extension, such as `sleep-1`. */
  name: string
  words: string[]
  /** The number at the end of the name, or one that depends on the path. Selects a variant of the drawing. */
  number: number
}

type Draw = (picture: PictureName) => string

/**
 * Replaces the platform's picture server. Draws a picture for every path, according to the words in the path, so that
 * new pages have pictures without any work. The same path always has the same picture.
 */
export function drawPicture(path: string): { type: string; body: string | Buffer } {
  const qrCodeText = parseQrCodePath(path)
  if (qrCodeText) return { type: 'image/png', body: createQrCodePng(qrCodeText) }
  return { type: 'image/svg+xml', body: drawSvg(path) }
}

const LOGO_FILE = join(import.meta.dirname, '../../../src/assets/logo.svg')
const readLogo = () => readFileSync(LOGO_FILE, 'utf8')

/** For example, `/static/cover/sleep-1.png` is a cover about sleep. */
const drawByFolder = new Map<string, Draw>([
  ['cover', ({ words, number }) => drawCover(getTopic(words), number)],
  ['square', ({ words, number }) => drawSquare(getTopic(words), number)],
  ['banner', ({ words, number }) => drawBanner(getTopic(words), number)],
  ['tall', ({ words, number }) => drawPortrait(getTopic(words), number)],
  ['photo', ({ words, number }) => drawPhoto(getTopic(words), number)],
  ['avatar', ({ number }) => drawAvatar(number)],
  ['goods', ({ name, number }) => drawProduct(name, number)],
])

const drawBackdropOf: Draw = ({ number }) => drawBackdrop(number)
const drawEmptyStateOf: Draw = ({ name }) => drawEmptyState(findEmoji(name) ?? 'open-file-folder')

/** By the name of the file. The first pattern that matches is used. */
const drawByName: Array<[name: RegExp, draw: Draw]> = [
  [/logo$/, readLogo], // team_logo
  [/avatar$|head$|^person$/, ({ number }) => drawAvatar(number)], // defaultHead
  [/bg$/, drawBackdropOf], // live_bg
  [/^no-/, drawEmptyStateOf], // no_more
  [/^noticket$/, drawEmptyStateOf],
  [/empty/, drawEmptyStateOf], // cartEmpty, ticket_empty
]

function drawSvg(path: string): string {
  // A different picture from `app-login.png`.
  if (path.endsWith('/app_login.png')) return readLogo()
  const licenseLines = parseLicensePath(path)
  if (licenseLines) return drawLicense(licenseLines)

  const [, folder = '', name = '', extension = ''] = /([^/]*)\/([^/]*?)(?:\.(\w+))?$/.exec(normalizePath(path)) ?? []
  const number = Number(/\d+$/.exec(name)?.[0] ?? computeHash(path))
  const words = name.split('-')
  const picture: PictureName = { name, words, number }

  const drawSpecialPicture = specialPictures.get(`${folder}/${name.replace(/-\d+$/, '')}`)
  if (drawSpecialPicture) return drawSpecialPicture(number)

  const drawInFolder = drawByFolder.get(folder)
  if (drawInFolder) return drawInFolder(picture)

  if (extension === 'jpg' || extension === 'jpeg') return drawPortrait(getTopic(words), number)
  const rule = drawByName.find(([pattern]) => pattern.test(name))
  if (rule) {
    const [, draw] = rule
    return draw(picture)
  }
  return drawSmallPicture(name) ?? drawSmallPicture(folder) ?? drawSquare(getTopic(words), number)
}

/** `addPicture_new` and `add-picture` become the same. */
const normalizePath = (path: string) =>
  path
    .replace(/([a-z])([A-Z])/g, '$1-$2')
    .replace(/_/g, '-')
    .replace(/-new(?=[-.]|$)/, '')
    .toLowerCase()

/** Returns a number that is always the same for the same text. */
function computeHash(text: string): number {
  let hash = 7
  for (const character of text) hash = (hash * 31 + character.codePointAt(0)!) % 9973
  return hash
}
