/**
 * Draws the certificate, which is the picture of a student's license: four lines of text on a template. All lengths are
 * in px of the template.
 */

import type { LicenseContent } from '@/apis/records/achievements'
import { toTrimmedText } from '@/features/programme/values'
import { base64ToFile } from '@/platform/files'
import { ImageLoadError, loadPicture } from '@/services/pictures/loading'
import { drawPng } from '@/services/pictures/png'

/** The size of every template, and of the certificate. */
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

/** An error that tells the student, in its message, why the certificate can't be drawn. */
export class CertificateError extends Error {}

/**
 * Draws the certificate. Resolves with the path of a PNG file, which the caller has to release. `isNeeded` is called
 * after the template has loaded, which may take long. If it returns false, nothing is drawn, and the promise rejects.
 */
export async function renderCertificate(data: LicenseContent, isNeeded: () => boolean): Promise<string> {
  certificateRows(data) // Throws if a text is missing. Checked first, because loading the template may take long.
  const template = await loadTemplate(certificateTemplate(data))
  const { width, height } = LICENSE_CANVAS
  const hasRightSize = template.naturalWidth === width && template.naturalHeight === height
  // Only a template that the staff have uploaded can have the wrong size.
  if (data.templateLayout && !hasRightSize) {
    throw new CertificateError('驾照底图尺寸应为934×1685，请联系班主任核对')
  }
  if (!isNeeded()) throw new CertificateError(RENDER_FAILED)
  return createPngFile(width, height, (context) => paintCertificate(context, template, data))
}

/** Saves a finished certificate from the server as a PNG file. Resolves with its path. The caller has to release it. */
export async function downloadCertificate(url: string): Promise<string> {
  const image = await loadPicture(url)
  return createPngFile(image.naturalWidth, image.naturalHeight, (context) => context.drawImage(image, 0, 0))
}

export function paintCertificate(context: CanvasRenderingContext2D, template: CanvasImageSource, data: LicenseContent) {
  const rows = certificateRows(data)
  context.drawImage(template, 0, 0, LICENSE_CANVAS.width, LICENSE_CANVAS.height)
  context.fillStyle = '#543b32'
  context.textAlign = 'left'
  context.textBaseline = 'middle'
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

/**
 * Reduces the font size until the text fits into one line. If the text is still too long, breaks it into two lines.
 * Returns the lines, and leaves the font on `context`.
 */
function fitText(context: CanvasRenderingContext2D, text: string): string[] {
  const isTooWide = (line: string) => context.measureText(line).width > MAX_TEXT_WIDTH
  for (let fontSize = MAX_FONT_SIZE; fontSize >= MIN_FONT_SIZE; fontSize--) {
    context.font = `${fontSize}px sans-serif`
    if (!isTooWide(text)) return [text]
  }
  let firstLine = ''
  for (const character of text) {
    if (isTooWide(firstLine + character)) break
    firstLine += character
  }
  const secondLine = text.slice(firstLine.length)
  if (isTooWide(secondLine)) throw new CertificateError('发证信息过长，请联系班主任核对')
  return [firstLine, secondLine]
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
