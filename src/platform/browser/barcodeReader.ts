/** Reads QR, Aztec and PDF417 codes. Import this file on demand, because it is large. */

import { prepareZXingModule, purgeZXingModule, readBarcodes } from 'zxing-wasm/reader'
import wasmUrl from 'zxing-wasm/reader/zxing_reader.wasm?url'

const context = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!

// By default, the library downloads its WebAssembly file from a public server.
const prepareLibrary = () => prepareZXingModule({ overrides: { locateFile: () => wasmUrl } })
prepareLibrary()

/**
 * Reads the code in a picture or video frame. Resolves with its text, or with undefined if there is none. Rejects if
 * the library couldn't be loaded.
 */
export async function readBarcode(
  source: CanvasImageSource,
  width: number,
  height: number,
): Promise<string | undefined> {
  context.canvas.width = width
  context.canvas.height = height
  // A code on a transparent background can only be read if the canvas is light.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, width, height)
  context.drawImage(source, 0, 0, width, height)
  try {
    const [barcode] = await readBarcodes(context.getImageData(0, 0, width, height), {
      formats: ['QRCode', 'Aztec', 'PDF417'],
      maxNumberOfSymbols: 1,
    })
    return barcode?.text
  } catch (error) {
    // Without this, the library wouldn't try a failed download again.
    purgeZXingModule()
    prepareLibrary()
    throw error
  }
}
