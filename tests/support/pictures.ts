import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Page } from '@playwright/test'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'

// By default, the library would download this file from the internet.
const wasm = readFileSync(createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm'))
prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(wasm).buffer } })

/** Returns the text of the QR code in a PNG file, or `undefined` if there is none. */
export async function readQrCode(png: Uint8Array): Promise<string | undefined> {
  const [code] = await readBarcodes(new Uint8Array(png), { formats: ['QRCode'], tryHarder: true })
  return code?.text
}

export const readPngSize = (png: Buffer) => ({ width: png.readUInt32BE(16), height: png.readUInt32BE(20) })

/** Calls `save`, and returns the picture that the app saves to the album. In a browser, this is a download. */
export async function captureSavedPicture(page: Page, save: () => Promise<unknown>): Promise<Buffer> {
  const [download] = await Promise.all([page.waitForEvent('download'), save()])
  return readFileSync(await download.path())
}

/**
 * Local storage of an app that already has access to the album, for `startApp`. Otherwise the app asks the user first.
 */
export const ALBUM_ALLOWED = {
  'runtime:permissions': { 'android.permission.READ_EXTERNAL_STORAGE': 'granted' },
  'runtime:albumAccess': 'authorized',
}

/** Local storage of an app that already has access to the camera and the album. */
export const CAMERA_ALLOWED = {
  'runtime:permissions': { ...ALBUM_ALLOWED['runtime:permissions'], 'android.permission.CAMERA': 'granted' },
}
