import { cropExample, shade, wechatIdExample } from './account'
import { campaignPictures } from './campaigns'
import { logo } from './logo'
import { avatar, listening, photo } from './people'
import { portions } from './portions'
import { diploma, licence, licenceRowsOf, maintenance, road, steeringWheel } from './posters'
import { qrPng, qrTextOf } from './qrCode'
import { reportPictures } from './report'
import { backdrop, banner, cover, empty, product, square, tall } from './scenes'
import { selfCheckPictures } from './selfCheck'
import { topicOf, type Topic } from './topics'
import { drawingFor, icon, icons, small } from './words'

const families: Record<string, (topic: Topic, number: number) => string> = {
  cover,
  square,
  banner,
  tall,
  photo,
  avatar: (_, number) => avatar(number),
}

const settings: [path: RegExp, draw: (words: string, number: number) => string][] = [
  ...campaignPictures,
  ...reportPictures,
  ...selfCheckPictures,
  [/\/goods\//, product],
  [/zarvic\/brand-logo/, steeringWheel],
  [/logo\.\w+$/, logo],
  [/\/app-bind-wechat\.|\/app-?login\.|\/applet-auth\./, listening],
  [/\/mine\/address\./, () => empty('house-with-garden')],
  [/\/practical\/avatar\./, () => empty('busts-in-silhouette')],
  [/\/mine\/shade\./, shade],
  [/\/mine\/example\./, cropExample],
  [/\/wx-bg\./, wechatIdExample],
  [/\/system\./, maintenance],
  [/\/diet\/portions\./, portions],
  [/\/license/, () => licence()],
  [/\/diploma\//, diploma],
  [/\/(learning-)?route/, road],
  [/\/health-package-button\./, () => cover(topicOf(['family']), 1)],
  [/\/home\/activity\./, () => cover(topicOf(['growth']), 1)],
  [/\/(zeng|home\/(health-package-|activity-)?bg)\./, (name) => backdrop(name === 'zeng' ? 1 : 0)],
  [/mask-used/, (_, number) => backdrop(number, true)],
  [/\.jpe?g$/, (words, number) => tall(topicOf(words.split('-')), number)],
  [/avatar|head\.\w+$|home\/person\./, (_, number) => avatar(number)],
  [/(^|[-/])(bg|bgimg|headerbg|shade|mask)([-.]|$)|bg\.\w+$/, (_, number) => backdrop(number)],
  [/\/(no|not)-(?!start)|empty|\/no(ticket|more)/, (words) => empty(drawingFor(words) ?? 'open-file-folder')],
]

function hash(text: string): number {
  let value = 7
  for (const letter of text) value = (value * 31 + letter.codePointAt(0)!) % 9973
  return value
}

function draw(path: string): string {
  // The one name whose spelling matters: "app-login" is an illustration.
  if (path.endsWith('/app_login.png')) return logo()
  const rows = licenceRowsOf(path)
  if (rows) return licence(rows)
  // "addPicture_new" and "add-picture" say the same.
  const plain = path
    .replace(/([a-z])([A-Z])/g, '$1-$2')
    .replace(/_/g, '-')
    .replace(/-new(?=[-.]|$)/, '')
    .toLowerCase()
  const [, folder = '', name = ''] = /([^/]*)\/([^/]*?)(?:\.\w+)?$/.exec(plain) ?? []
  const number = Number(/\d+$/.exec(name)?.[0] ?? hash(path))
  const family = Object.hasOwn(families, folder) ? families[folder] : undefined
  if (family) return family(topicOf(name.split('-')), number)
  const named = icons[`${folder}/${name}`]
  if (named) return icon(named)
  const setting = settings.find(([fits]) => fits.test(plain))
  if (setting) return setting[1](name, number)
  return small(name) ?? small(folder) ?? square(topicOf(name.split('-')), number)
}

/** The picture under a path of the picture host: a drawing or a QR code, and always the same one. */
export function drawPicture(path: string): { type: string; body: string | Buffer } {
  const code = qrTextOf(path)
  return code ? { type: 'image/png', body: qrPng(code) } : { type: 'image/svg+xml', body: draw(path) }
}
