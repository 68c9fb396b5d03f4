import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Page } from '@playwright/test'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'

// Left to itself, the reader would fetch its other half from the internet.
const wasm = readFileSync(createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm'))
prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(wasm).buffer } })

/** What the QR code in a PNG says; nothing when none can be read. */
export async function readQrCode(png: Uint8Array): Promise<string | undefined> {
  const [found] = await readBarcodes(new Uint8Array(png), { formats: ['QRCode'], tryHarder: true })
  return found?.text
}

export const sizeOfPng = (png: Buffer) => ({ width: png.readUInt32BE(16), height: png.readUInt32BE(20) })

/** The picture that `save` puts into the album, which in a browser is a download. */
export async function savedPicture(page: Page, save: () => Promise<unknown>): Promise<Buffer> {
  const [download] = await Promise.all([page.waitForEvent('download'), save()])
  return readFileSync(await download.path())
}

/** `records` of a phone that has let the app into its album before. */
export const albumAllowed = {
  'runtime:permissions': { 'android.permission.READ_EXTERNAL_STORAGE': 'granted' },
  'runtime:albumAccess': 'authorized',
}

export const cameraAllowed = {
  'runtime:permissions': { ...albumAllowed['runtime:permissions'], 'android.permission.CAMERA': 'granted' },
}
