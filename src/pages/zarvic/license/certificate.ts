import type { CertificateData } from '@/apis/records/achievements'
import { textOf } from '@/features/programme/values'
import { base64ToFile } from '@/platform/files'
import { loadPicture, MissingPicture } from '@/services/pictures/loading'
import { canvasToPng } from '@/services/pictures/png'

const LICENSE_CANVAS = { width: 934, height: 1685 }
const LICENSE_TEMPLATE = '/static/zarvic/license-v4-template.png'
export const NOT_DRAWN = '驾照生成失败，请重试'
const TEXT = { x: 456, width: 376, largest: 30, smallest: 20, lineOffset: 12 }
const PATIENCE_MS = 20_000

/** Its message is for the student. */
export class CertificateError extends Error {}

function certificateRows(data: CertificateData) {
  const [name, period, issuedAt, issuer] = [data.name, data.periodName, data.issuedAt, data.issuer].map(textOf)
  if (!name || !period || !issuedAt || !issuer) throw new CertificateError('发证信息不完整，请刷新后重试')
  const date = /^(\d{4})-(\d\d)-(\d\d)(?:$|[ T])/.exec(issuedAt)
  if (!date) throw new CertificateError('领证日期格式不正确，请刷新后重试')
  return [
    { text: `姓名：${name}`, y: 744 },
    { text: `班级：${period}`, y: 826 },
    { text: `领证日期：${date[1]}年${date[2]}月${date[3]}日`, y: 906 },
    { text: `发证机关：${issuer}`, y: 990 },
  ]
}

function certificateTemplate({ templateLayout, templateUrl = '' }: CertificateData = {}): string {
  if (!templateLayout) return LICENSE_TEMPLATE
  if (templateLayout === 'FIXED_V4' && /^https?:\/\//.test(templateUrl)) return templateUrl
  throw new CertificateError('驾照底图配置无效，请联系班主任核对')
}

/** Sets the largest type in which the text fits one line, and breaks it where even the smallest doesn't. */
function fit(pen: CanvasRenderingContext2D, text: string): string[] {
  const tooWide = (line: string) => pen.measureText(line).width > TEXT.width
  for (let size = TEXT.largest; size >= TEXT.smallest; size--) {
    pen.font = `${size}px sans-serif`
    if (!tooWide(text)) break
  }
  const lines = ['']
  for (const letter of text) {
    const last = lines.length - 1
    if (lines[last] && tooWide(lines[last] + letter)) lines.push(letter)
    else lines[last] += letter
  }
  if (lines.length > 2) throw new CertificateError('发证信息过长，请联系班主任核对')
  return lines
}

export function paintCertificate(pen: CanvasRenderingContext2D, template: CanvasImageSource, data: CertificateData) {
  const rows = certificateRows(data)
  pen.drawImage(template, 0, 0, LICENSE_CANVAS.width, LICENSE_CANVAS.height)
  Object.assign(pen, { fillStyle: '#543b32', textAlign: 'left', textBaseline: 'middle' })
  for (const { text, y } of rows) {
    const [first, second] = fit(pen, text)
    pen.fillText(first, TEXT.x, second ? y - TEXT.lineOffset : y)
    if (second) pen.fillText(second, TEXT.x, y + TEXT.lineOffset)
  }
}

const pngFile = async (width: number, height: number, paint: (pen: CanvasRenderingContext2D) => void) =>
  base64ToFile(await canvasToPng(width, height, paint, 1), 'zarvic-license.png')

/** Answers the path of a PNG, which the caller has to release. */
export async function renderCertificate(data: CertificateData, wanted: () => boolean): Promise<string> {
  certificateRows(data)
  const template = await loadPicture(certificateTemplate(data), PATIENCE_MS).catch((error) => {
    throw error instanceof MissingPicture && error.late ? new CertificateError('驾照生成超时，请重试') : error
  })
  const { width, height } = LICENSE_CANVAS
  if (data.templateLayout && (template.naturalWidth !== width || template.naturalHeight !== height))
    throw new CertificateError('驾照底图尺寸应为934×1685，请联系班主任核对')
  if (!wanted()) throw new CertificateError(NOT_DRAWN)
  return pngFile(width, height, (pen) => paintCertificate(pen, template, data))
}

/** The same for a certificate that the server has drawn. */
export async function downloadCertificate(address: string): Promise<string> {
  const image = await loadPicture(address)
  return pngFile(image.naturalWidth, image.naturalHeight, (pen) => pen.drawImage(image, 0, 0))
}
