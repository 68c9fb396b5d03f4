/** QR codes as PNG files, and the paths under which the mock server sends them. */

import { crc32, deflateSync } from 'node:zlib'
import { encode } from 'uqr'

/** A module is one of the small squares of a QR code. */
const MODULE_SIZE_PX = 10

/** The width of the white border. */
const BORDER_MODULES = 4
const QR_CODE_PATH_PATTERN = /^\/static\/qr\/([\w-]+)\.png$/

/** "Hello, I'm the teaching assistant of Velmora." */
const DEFAULT_TEXT = '你好，我是Velmora的助教。'

/** Returns the path of a picture with this QR code. The path contains the text. */
export const getQrCodePath = (text: string) => `/static/qr/${Buffer.from(text).toString('base64url')}.png`

/** Returns the text of the QR code at a path, or `undefined` if the path isn't that of a QR code. */
export function parseQrCodePath(path: string): string | undefined {
  const encodedText = QR_CODE_PATH_PATTERN.exec(path)?.[1]
  if (encodedText) return Buffer.from(encodedText, 'base64url').toString()
  // Paths such as `/static/home/qrCode.png` contain no text.
  const isNamedQrCode = /qr[-_]?code[^/]*$/i.test(path)
  return isNamedQrCode ? DEFAULT_TEXT : undefined
}

/**
 * Creates a grayscale PNG. A PNG consists of a signature and several chunks: the header, the compressed pixels, and the
 * end.
 */
export function createQrCodePng(text: string): Buffer {
  // The size is the number of modules on each side, including the border.
  const { size, data: rows } = encode(text, { border: BORDER_MODULES })
  const header = Buffer.alloc(13)
  header.writeUInt32BE(size * MODULE_SIZE_PX, 0) // width
  header.writeUInt32BE(size * MODULE_SIZE_PX, 4) // height
  header.writeUInt8(8, 8) // bits per pixel
  // The other bytes stay 0: grayscale, with the default compression and filters, and not interlaced.

  const lines = rows.flatMap((row) => {
    const filterType = Buffer.alloc(1) // Each line starts with the type of its filter. 0 means none.
    const pixels = row.map((isDark) => Buffer.alloc(MODULE_SIZE_PX, isDark ? 0 : 255))
    const line = Buffer.concat([filterType, ...pixels])
    return Array<Buffer>(MODULE_SIZE_PX).fill(line)
  })

  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    createPngChunk('IHDR', header),
    createPngChunk('IDAT', deflateSync(Buffer.concat(lines))),
    createPngChunk('IEND'),
  ])
}

/** Creates a chunk, which consists of the length of its data, its name, the data, and a checksum of name and data. */
function createPngChunk(name: string, data = Buffer.alloc(0)): Buffer {
  const content = Buffer.concat([Buffer.from(name), data])
  const chunk = Buffer.alloc(content.length + 8)
  chunk.writeUInt32BE(data.length)
  content.copy(chunk, 4)
  chunk.writeUInt32BE(crc32(content), content.length + 4)
  return chunk
}
