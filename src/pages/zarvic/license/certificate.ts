import type { LicenseContent } from '@/apis/records/achievements'
import { toTrimmedText } from '@/features/programme/values'
import { base64ToFile } from '@/platform/files'
import { ImageLoadError, loadPicture } from '@/services/pictures/loading'
import { drawPng } from '@/services/pictures/png'

/** Draws the license of a student: four lines of text on a template. All lengths are in px of the template. */

const LICENSE_CANVAS = { width: 934, height: 1685 }
const LICENSE_TEMPLATE = '/static/zarvic/license-v4-template.png'
const TEMPLATE_TIMEOUT_MS = 20_000

const TEXT_LEFT = 456
const MAX_TEXT_WIDTH = 376
const MAX_FONT_SIZE = 30
const MIN_FONT_SIZE = 20
/** A long text has two lines. This is how far they are above and below the normal position. */
const LINE_OFFSET = 12

export const RENDER_FAILED = '驾照生成失败，请重试'

/** An error whose message is meant for the student. */
export class CertificateError extends Error {}

/**
 * Draws the license. Resolves with the path of a PNG file, which the caller has to release. `isNeeded` is called after
 * the template has been loaded. If it returns false, nothing is drawn, and the promise rejects.
 */
export async function renderCertificate(data: LicenseContent, isNeeded: () => boolean): Promise<string> {
  certificateRows(data) // Throws if a text is missing, so that the template isn't loaded in vain.
  const template = await loadTemplate(certificateTemplate(data))
  const { width, height } = LICENSE_CANVAS
  const hasRightSize = template.naturalWidth === width && template.naturalHeight === height
  if (data.templateLayout && !hasRightSize) {
    throw new CertificateError('驾照底图尺寸应为934×1685，请联系班主任核对')
  }
  if (!isNeeded()) throw new CertificateError(RENDER_FAILED)
  return createPngFile(width, height, (context) => paintCertificate(context, template, data))
}

/** Converts a picture from the server to a PNG file, which the caller has to release. Resolves with its path. */
export async function downloadCertificate(url: string): Promise<string> {
  const image = await loadPicture(url)
  return createPngFile(image.naturalWidth, image.naturalHeight, (context) => context.drawImage(image, 0, 0))
}

export function paintCertificate(context: CanvasRenderingContext2D, template: CanvasImageSource, data: LicenseContent) {
  const rows = certificateRows(data)
  context.drawImage(template, 0, 0, LICENSE_CANVAS.width, LICENSE_CANVAS.height)
  Object.assign(context, { fillStyle: '#543b32', textAlign: 'left', textBaseline: 'middle' })
  for (const { text, y } of rows) {
    const [firstLine, secondLine] = fitText(context, text)
    context.fillText(firstLine, TEXT_LEFT, secondLine ? y - LINE_OFFSET : y)
    if (secondLine) context.fillText(secondLine, TEXT_LEFT, y + LINE_OFFSET)
  }
}

/** For example `2024-03-05` or `2024-03-05 19:30:00`. The groups are the year, the month and the day. */
const ISO_DATE = /^(\d{4})-(\d\d)-(\d\d)(?:$|[ T])/

/** Returns the texts on the license, with their vertical positions. Throws if the server hasn't sent all of them. */
function certificateRows(data: LicenseContent) {
  const name = toTrimmedText(data.name)
  const periodName = toTrimmedText(data.periodName)
  const issuedAt = toTrimmedText(data.issuedAt)
  const issuer = toTrimmedText(data.issuer)
  if (!name || !periodName || !issuedAt || !issuer) throw new CertificateError('发证信息不完整，请刷新后重试')
  const date = ISO_DATE.exec(issuedAt)
  if (!date) throw new CertificateError('领证日期格式不正确，请刷新后重试')
  const [, year, month, day] = date
  return [
    { text: `姓名：${name}`, y: 744 },
    { text: `班级：${periodName}`, y: 826 },
    { text: `领证日期：${year}年${month}月${day}日`, y: 906 },
    { text: `发证机关：${issuer}`, y: 990 },
  ]
}

/** Reduces the font size until the text fits into one line. If the text is still too long, breaks it into two lines. */
function fitText(context: CanvasRenderingContext2D, text: string): string[] {
  const isTooWide = (line: string) => context.measureText(line).width > MAX_TEXT_WIDTH
  for (let fontSize = MAX_FONT_SIZE; fontSize >= MIN_FONT_SIZE; fontSize--) {
    context.font = `${fontSize}px sans-serif`
    if (!isTooWide(text)) return [text]
  }
  const lines = ['']
  for (const character of text) {
    const lastIndex = lines.length - 1
    const extendedLine = lines[lastIndex] + character
    if (lines[lastIndex] && isTooWide(extendedLine)) lines.push(character)
    else lines[lastIndex] = extendedLine
  }
  if (lines.length > 2) throw new CertificateError('发证信息过长，请联系班主任核对')
  return lines
}

/**
 * Returns the path or URL of the picture on which the texts are drawn. The staff can configure another picture for a
 * period. `templateLayout` then says where the texts belong. The app supports only one layout.
 */
function certificateTemplate({ templateLayout, templateUrl = '' }: LicenseContent): string {
  if (!templateLayout) return LICENSE_TEMPLATE
  const isValid = templateLayout === 'FIXED_V4' && /^https?:\/\//.test(templateUrl)
  if (!isValid) throw new CertificateError('驾照底图配置无效，请联系班主任核对')
  return templateUrl
}

async function loadTemplate(url: string): Promise<HTMLImageElement> {
  try {
    return await loadPicture(url, TEMPLATE_TIMEOUT_MS)
  } catch (error) {
    const isTimeout = error instanceof ImageLoadError && error.isTimeout
    throw isTimeout ? new CertificateError('驾照生成超时，请重试') : error
  }
}

/** The file has the size of the template, whatever the resolution of the screen is. */
const PIXEL_RATIO = 1

async function createPngFile(
  width: number,
  height: number,
  draw: (context: CanvasRenderingContext2D) => void,
): Promise<string> {
  const png = await drawPng(width, height, draw, PIXEL_RATIO)
  return base64ToFile(png, 'zarvic-license.png')
}
