import { prepareZXingModule, purgeZXingModule, readBarcodes } from 'zxing-wasm/reader'
import wasmAddress from 'zxing-wasm/reader/zxing_reader.wasm?url'

/** Reads codes where no phone does it. Heavy, so import it on demand. */

// Left to itself, the library would fetch its other half from the internet.
const prepare = () => prepareZXingModule({ overrides: { locateFile: () => wasmAddress } })
prepare()

const pen = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!

/** What the code in a picture or a camera's frame says; nothing when there is none. Fails when the reader didn't load. */
export async function readCode(source: CanvasImageSource, width: number, height: number): Promise<string | undefined> {
  Object.assign(pen.canvas, { width, height })
  pen.fillStyle = '#fff' // a code may be drawn on nothing
  pen.fillRect(0, 0, width, height)
  pen.drawImage(source, 0, 0, width, height)
  try {
    const [found] = await readBarcodes(pen.getImageData(0, 0, width, height), {
      formats: ['QRCode', 'Aztec', 'PDF417'],
      maxNumberOfSymbols: 1,
    })
    return found?.text
  } catch (error) {
    // It would remember a download that failed.
    purgeZXingModule()
    prepare()
    throw error
  }
}
