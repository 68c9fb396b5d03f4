import type { CertificateData } from '@/apis/records/achievements'
import { toTrimmedText } from '@/features/programme/values'
import { base64ToFile } from '@/platform/files'
import { loadPicture, ImageLoadError } from '@/services/pictures/loading'
import { canvasToPng } from '@/services/pictures/png'

const LICENSE_CANVAS = { width: 934, height: 1685 }
const LICENSE_TEMPLATE = '/static/zarvic/license-v4-template.png'
const TEMPLATE_TIMEOUT_MS = 20_000

/** Where the texts stand on the template, in px. */
const TEXT_LEFT = 456
const MAX_TEXT_WIDTH = 376
const MAX_FONT_SIZE = 30
const MIN_FONT_SIZE = 20
/** How far the two lines of a long text are above and below its normal position. */
const LINE_OFFSET = 12

export const RENDER_FAILED = '驾照生成失败，请重试'

/** An error whose message is meant for the student. */
export class CertificateError extends Error {}

/**
 * Draws the licence. Resolves with the path of a PNG file, which the caller has to release. Rejects if `isNeeded`
 * returns false.
 */
export async function renderCertificate(data: CertificateData, isNeeded: () => boolean): Promise<string> {
  certificateRows(data) // Throws if something is missing, before the template is loaded.
  const template = await loadTemplate(certificateTemplate(data))
  const { width, height } = LICENSE_CANVAS
  const hasRightSize = template.naturalWidth === width && template.naturalHeight === height
  if (data.templateLayout && !hasRightSize) {
    throw new CertificateError('驾照底图尺寸应为934×1685，请联系班主任核对')
  }
  if (!isNeeded()) throw new CertificateError(RENDER_FAILED)
  return createPngFile(width, height, (context) => paintCertificate(context, template, data))
}

/** Turns a picture from the server into a PNG file, which the caller has to release. */
export async function downloadCertificate(address: string): Promise<string> {
  const image = await loadPicture(address)
  return createPngFile(image.naturalWidth, image.naturalHeight, (context) => context.drawImage(image, 0, 0))
}

export function paintCertificate(
  context: CanvasRenderingContext2D,
  template: CanvasImageSource,
  data: CertificateData,
) {
  const rows = certificateRows(data)
  context.drawImage(template, 0, 0, LICENSE_CANVAS.width, LICENSE_CANVAS.height)
  Object.assign(context, { fillStyle: '#543b32', textAlign: 'left', textBaseline: 'middle' })
  for (const { text, y } of rows) {
    const [firstLine, secondLine] = fitText(context, text)
    context.fillText(firstLine, TEXT_LEFT, secondLine ? y - LINE_OFFSET : y)
    if (secondLine) context.fillText(secondLine, TEXT_LEFT, y + LINE_OFFSET)
  }
}

function certificateRows(data: CertificateData) {
  const name = toTrimmedText(data.name)
  const periodName = toTrimmedText(data.periodName)
  const issuedAt = toTrimmedText(data.issuedAt)
  const issuer = toTrimmedText(data.issuer)
  if (!name || !periodName || !issuedAt || !issuer) throw new CertificateError('发证信息不完整，请刷新后重试')
  const date = /^(\d{4})-(\d\d)-(\d\d)(?:$|[ T])/.exec(issuedAt)
  if (!date) throw new CertificateError('领证日期格式不正确，请刷新后重试')
  const [, year, month, day] = date
  return [
    { text: `姓名：${name}`, y: 744 },
    { text: `班级：${periodName}`, y: 826 },
    { text: `领证日期：${year}年${month}月${day}日`, y: 906 },
    { text: `发证机关：${issuer}`, y: 990 },
  ]
}

/** Reduces the font size until the text fits one line. If it is too long even so, it is broken into two lines. */
function fitText(context: CanvasRenderingContext2D, text: string): string[] {
  const isTooWide = (line: string) => context.measureText(line).width > MAX_TEXT_WIDTH
  for (let fontSize = MAX_FONT_SIZE; fontSize >= MIN_FONT_SIZE; fontSize--) {
    context.font = `${fontSize}px sans-serif`
    if (!isTooWide(text)) break
  }
  const lines = ['']
  for (const character of text) {
    const lastLine = lines.length - 1
    if (lines[lastLine] && isTooWide(lines[lastLine] + character)) lines.push(character)
    else lines[lastLine] += character
  }
  if (lines.length > 2) throw new CertificateError('发证信息过长，请联系班主任核对')
  return lines
}

/** The address of the picture on which the texts are drawn. */
function certificateTemplate({ templateLayout, templateUrl = '' }: CertificateData): string {
  if (!templateLayout) return LICENSE_TEMPLATE
  if (templateLayout === 'FIXED_V4' && /^https?:\/\//.test(templateUrl)) return templateUrl
  throw new CertificateError('驾照底图配置无效，请联系班主任核对')
}

async function loadTemplate(address: string): Promise<HTMLImageElement> {
  try {
    return await loadPicture(address, TEMPLATE_TIMEOUT_MS)
  } catch (error) {
    const isTimeout = error instanceof ImageLoadError && error.isTimeout
    throw isTimeout ? new CertificateError('驾照生成超时，请重试') : error
  }
}

async function createPngFile(width: number, height: number, draw: (context: CanvasRenderingContext2D) => void) {
  const png = await canvasToPng(width, height, draw, 1)
  return base64ToFile(png, 'zarvic-license.png')
}
