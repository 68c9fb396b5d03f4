/** Creates the codes that the tests of the scanner scan: as pictures, and as a video for the camera. */

import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { encode } from 'uqr'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'

/** Creates a PNG with a code that isn't a QR code. The scanner reads these, too. */
export async function createBarcodePng(text: string, format: 'Aztec' | 'PDF417'): Promise<Buffer> {
  // By default, the library would download this file from the internet.
  const wasmPath = createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm')
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(readFileSync(wasmPath)).buffer } })
  const { image } = await writeBarcode(text, { format, scale: 6 })
  return Buffer.from(await image!.arrayBuffer())
}

/**
 * Creates a video for the browser's fake camera, in the format Y4M. Its only frame shows a QR code: first the
 * brightness of each pixel, and then the colors, which are all neutral.
 */
export function createCameraVideo(text: string): Buffer {
  const { size, data: modules } = encode(text, { border: 4 })
  const MODULE_PX = 8
  const BLACK = 16
  const WHITE = 235
  const NEUTRAL_COLOR = 128
  const width = size * MODULE_PX
  const pixelCount = width * width
  const brightness = Buffer.alloc(pixelCount).map((_, pixel) => {
    const row = Math.floor(pixel / width / MODULE_PX)
    const column = Math.floor((pixel % width) / MODULE_PX)
    return modules[row][column] ? BLACK : WHITE
  })
  // Two color channels, each with one value for four pixels.
  const colors = Buffer.alloc(pixelCount / 2, NEUTRAL_COLOR)
  const header = `YUV4MPEG2 W${width} H${width} F10:1 Ip A1:1 C420jpeg\nFRAME\n`
  return Buffer.concat([Buffer.from(header), brightness, colors])
}
