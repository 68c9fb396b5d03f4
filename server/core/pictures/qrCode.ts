import { crc32, deflateSync } from 'node:zlib'
import { encode } from 'uqr'

const DOT = 10
const QUIET = 4
const ADDRESS = /^\/static\/qr\/([\w-]+)\.png$/

/** The path of a picture that scans as this text. */
export const qrPicture = (text: string) => `/static/qr/${Buffer.from(text).toString('base64url')}.png`

/** What the code under a path says, if it is a code's. One that is only named so is the assistant's card. */
export function qrTextOf(path: string): string | undefined {
  const written = ADDRESS.exec(path)?.[1]
  if (written) return Buffer.from(written, 'base64url').toString()
  return /qr[-_]?code[^/]*$/i.test(path) ? '你好，我是Velmora的助教。' : undefined
}

function chunk(name: string, data = Buffer.alloc(0)): Buffer {
  const body = Buffer.concat([Buffer.from(name), data])
  const whole = Buffer.alloc(body.length + 8)
  whole.writeUInt32BE(data.length)
  body.copy(whole, 4)
  whole.writeUInt32BE(crc32(body), body.length + 4)
  return whole
}

/** A text's QR code as a grey PNG. */
export function qrPng(text: string): Buffer {
  const { size, data } = encode(text, { border: QUIET })
  const header = Buffer.alloc(13)
  header.writeUInt32BE(size * DOT, 0)
  header.writeUInt32BE(size * DOT, 4)
  header.writeUInt8(8, 8) // bits to the pixel
  const lines = data.flatMap((row) => {
    // The first byte of a line says that it isn't filtered.
    const line = Buffer.concat([Buffer.alloc(1), ...row.map((dark) => Buffer.alloc(DOT, dark ? 0 : 255))])
    return Array<Buffer>(DOT).fill(line)
  })
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(Buffer.concat(lines))),
    chunk('IEND'),
  ])
}
