/**
 * Paints the certificate of a license: four rows of text on a template. All lengths are in px of the template, which
 * has free space for the texts.
 */

import type { LicenseContent } from '@/apis/records/achievements'
import { toTrimmedText } from '@/features/programme/values'

/** The size of every template, and of the finished picture. */
export const LICENSE_CANVAS = { width: 934, height: 1685 }

const TEXT_COLOR = '#543b32'
const TEXT_LEFT = 456
const MAX_TEXT_WIDTH = 376
const MAX_FONT_SIZE = 30
const MIN_FONT_SIZE = 20

/** A long text takes two lines. This is how far they are above and below the normal position. */
const LINE_OFFSET = 12

/** Matches a date such as `2024-03-05` or `2024-03-05 19:30:00`. The groups are the year, the month and the day. */
const ISO_DATE = /^(\d{4})-(\d\d)-(\d\d)(?:$|[ T])/

interface CertificateRow {
  text: string
  /** The vertical center of the row. */
  y: number
}

/** An error that tells the student, in its message, why the certificate can't be drawn. */
export class CertificateError extends Error {}

/** Returns the texts of the certificate. Throws if the server hasn't sent all of them. */
export function getCertificateRows(data: LicenseContent): CertificateRow[] {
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

/** Paints the texts on the template. Throws if a text is too long for two lines. */
export function paintCertificate(
  context: CanvasRenderingContext2D,
  template: CanvasImageSource,
  rows: CertificateRow[],
) {
  context.drawImage(template, 0, 0, LICENSE_CANVAS.width, LICENSE_CANVAS.height)
  context.fillStyle = TEXT_COLOR
  context.textAlign = 'left'
  context.textBaseline = 'middle'
  for (const { text, y } of rows) {
    setFontSize(context, text)
    const [firstLine, secondLine] = splitIntoLines(context, text)
    context.fillText(firstLine, TEXT_LEFT, secondLine ? y - LINE_OFFSET : y)
    if (secondLine) context.fillText(secondLine, TEXT_LEFT, y + LINE_OFFSET)
  }
}

/** Sets the largest font size with which the text fits into one line. If there is none, sets the smallest size. */
function setFontSize(context: CanvasRenderingContext2D, text: string) {
  for (let fontSize = MAX_FONT_SIZE; fontSize >= MIN_FONT_SIZE; fontSize--) {
    context.font = `${fontSize}px sans-serif`
    if (fitsIntoLine(context, text)) return
  }
}

/** Returns the text in two lines. The second one is empty if the first has enough room. */
function splitIntoLines(context: CanvasRenderingContext2D, text: string): [string, string] {
  let firstLine = ''
  for (const character of text) {
    if (!fitsIntoLine(context, firstLine + character)) break
    firstLine += character
  }
  const secondLine = text.slice(firstLine.length)
  if (!fitsIntoLine(context, secondLine)) throw new CertificateError('发证信息过长，请联系班主任核对')
  return [firstLine, secondLine]
}

const fitsIntoLine = (context: CanvasRenderingContext2D, line: string) =>
  context.measureText(line).width <= MAX_TEXT_WIDTH

// The platform's name for this function.
export { getCertificateRows as certificateRows }
