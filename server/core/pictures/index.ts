import { drawCropExample, drawProfileShade, drawWechatIdExample } from './account'
import { campaignPictures } from './campaigns'
import { readLogo } from './logo'
import { drawAvatar, drawListeningFamily, drawPhoto } from './people'
import { drawPortions } from './portions'
import { drawDiploma, drawLicence, drawMaintenance, drawRoad, drawSteeringWheel, parseLicencePath } from './posters'
import { createQrCodePng, parseQrCodePath } from './qrCode'
import { reportPictures } from './report'
import { drawBackdrop, drawBanner, drawCover, drawEmptyState, drawPortrait, drawProduct, drawSquare } from './scenes'
import { selfCheckPictures } from './selfCheck'
import { findTopic, type Topic } from './topics'
import { drawEmojiIcon, drawSmallPicture, emojiByPath, findEmoji } from './words'

/**
 * Stands in for the platform's picture host. It draws a picture for every path, from the words in the path: so new pages have
 * pictures without further work. The same path always gives the same picture.
 */
export function drawPicture(path: string): { type: string; body: string | Buffer } {
  const qrCodeText = parseQrCodePath(path)
  if (qrCodeText) return { type: 'image/png', body: createQrCodePng(qrCodeText) }
  return { type: 'image/svg+xml', body: drawSvg(path) }
}

/** By folder: `/static/cover/sleep-1.png` is a cover about sleep. The number selects one of several variants. */
const drawByFolder: Record<string, (topic: Topic, number: number) => string> = {
  cover: drawCover,
  square: drawSquare,
  banner: drawBanner,
  tall: drawPortrait,
  photo: drawPhoto,
  avatar: (_, number) => drawAvatar(number),
}

/** Pictures that need a drawing of their own. The first pattern that matches the path is used. */
const specialPictures: [path: RegExp, draw: (name: string, number: number) => string][] = [
  ...campaignPictures,
  ...reportPictures,
  ...selfCheckPictures,
  [/\/goods\//, drawProduct],
  [/zarvic\/brand-logo/, drawSteeringWheel],
  [/logo\.\w+$/, readLogo],
  [/\/app-bind-wechat\.|\/app-?login\.|\/applet-auth\./, drawListeningFamily],
  [/\/mine\/address\./, () => drawEmptyState('house-with-garden')],
  [/\/practical\/avatar\./, () => drawEmptyState('busts-in-silhouette')],
  [/\/mine\/shade\./, drawProfileShade],
  [/\/mine\/example\./, drawCropExample],
  [/\/wx-bg\./, drawWechatIdExample],
  [/\/system\./, drawMaintenance],
  [/\/diet\/portions\./, drawPortions],
  [/\/license/, () => drawLicence()],
  [/\/diploma\//, drawDiploma],
  [/\/(learning-)?route/, drawRoad],
  [/\/health-package-button\./, () => drawCover(findTopic(['family']), 1)],
  [/\/home\/activity\./, () => drawCover(findTopic(['growth']), 1)],
  [/\/(zeng|home\/(health-package-|activity-)?bg)\./, (name) => drawBackdrop(name === 'zeng' ? 1 : 0)],
  [/mask-used/, (_, number) => drawBackdrop(number, true)],
  [/\.jpe?g$/, (name, number) => drawPortrait(findTopic(name.split('-')), number)],
  [/avatar|head\.\w+$|home\/person\./, (_, number) => drawAvatar(number)],
  [/(^|[-/])(bg|bgimg|headerbg|shade|mask)([-.]|$)|bg\.\w+$/, (_, number) => drawBackdrop(number)],
  [/\/(no|not)-(?!start)|empty|\/no(ticket|more)/, (name) => drawEmptyState(findEmoji(name) ?? 'open-file-folder')],
]

function drawSvg(path: string): string {
  // Here the spelling matters, because "app-login" is another picture.
  if (path.endsWith('/app_login.png')) return readLogo()
  const licenceRows = parseLicencePath(path)
  if (licenceRows) return drawLicence(licenceRows)

  const normalizedPath = normalizePath(path)
  const [, folder = '', name = ''] = /([^/]*)\/([^/]*?)(?:\.\w+)?$/.exec(normalizedPath) ?? []
  const number = Number(/\d+$/.exec(name)?.[0] ?? hash(path))
  const topic = findTopic(name.split('-'))

  if (Object.hasOwn(drawByFolder, folder)) return drawByFolder[folder](topic, number)
  const emoji = emojiByPath[`${folder}/${name}`]
  if (emoji) return drawEmojiIcon(emoji)
  const specialPicture = specialPictures.find(([pattern]) => pattern.test(normalizedPath))
  if (specialPicture) {
    const [, draw] = specialPicture
    return draw(name, number)
  }
  return drawSmallPicture(name) ?? drawSmallPicture(folder) ?? drawSquare(topic, number)
}

/** "addPicture_new" and "add-picture" become the same. */
const normalizePath = (path: string) =>
  path
    .replace(/([a-z])([A-Z])/g, '$1-$2')
    .replace(/_/g, '-')
    .replace(/-new(?=[-.]|$)/, '')
    .toLowerCase()

function hash(text: string): number {
  let value = 7
  for (const character of text) value = (value * 31 + character.codePointAt(0)!) % 9973
  return value
}
