import { crc32, deflateSync } from 'node:zlib'
import { encode } from 'uqr'

/** The width of a module, which is one of the small squares in a QR code, in pixels. */
const MODULE_SIZE = 10
/** The white border, in modules. */
const BORDER = 4
const QR_CODE_PATH = /^\/static\/qr\/([\w-]+)\.png$/

/** Returns the path of a picture with this QR code. The path contains the text. */
export const getQrCodePath = (text: string) => `/static/qr/${Buffer.from(text).toString('base64url')}.png`

/** Returns the text of the QR code that belongs to a path, or `undefined` if the picture isn't a QR code. */
export function parseQrCodePath(path: string): string | undefined {
  const encodedText = QR_CODE_PATH.exec(path)?.[1]
  if (encodedText) return Buffer.from(encodedText, 'base64url').toString()
  // Pictures of the app such as `/static/home/qrCode.png`.
  const isNamedQrCode = /qr[-_]?code[^/]*$/i.test(path)
  return isNamedQrCode ? '你好，我是Velmora的助教。' : undefined
}

/**
 * Creates a grayscale PNG. A PNG consists of a signature and several chunks: the header, the compressed pixels, and the
 * end.
 */
export function createQrCodePng(text: string): Buffer {
  const { size, data } = encode(text, { border: BORDER })
  const header = Buffer.alloc(13)
  header.writeUInt32BE(size * MODULE_SIZE, 0) // width
  header.writeUInt32BE(size * MODULE_SIZE, 4) // height
  header.writeUInt8(8, 8) // bits per pixel
  const lines = data.flatMap((row) => {
    const filterType = Buffer.alloc(1) // Each line starts with the type of its filter. 0 means none.
    const pixels = row.map((isDark) => Buffer.alloc(MODULE_SIZE, isDark ? 0 : 255))
    return Array<Buffer>(MODULE_SIZE).fill(Buffer.concat([filterType, ...pixels]))
  })
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    createPngChunk('IHDR', header),
    createPngChunk('IDAT', deflateSync(Buffer.concat(lines))),
    createPngChunk('IEND'),
  ])
}

/** A chunk consists of the length of its data, its name, the data, and a checksum of name and data. */
function createPngChunk(name: string, data = Buffer.alloc(0)): Buffer {
  const content = Buffer.concat([Buffer.from(name), data])
  const chunk = Buffer.alloc(content.length + 8)
  chunk.writeUInt32BE(data.length)
  content.copy(chunk, 4)
  chunk.writeUInt32BE(crc32(content), content.length + 4)
  return chunk
}
