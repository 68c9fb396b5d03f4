/** How browser tests read the pictures that the app saves, and give the app access to the album and the camera. */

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
 * Local storage of an app that already has access to the album, for `startApp`. Without this, the app asks the user for
 * permission first.
 */
export const ALBUM_ALLOWED = {
  'runtime:permissions': { 'android.permission.READ_EXTERNAL_STORAGE': 'granted' },
  'runtime:albumAccess': 'authorized',
}

/** Local storage of an app that already has access to the camera and the album. */
export const CAMERA_ALLOWED = {
  'runtime:permissions': { ...ALBUM_ALLOWED['runtime:permissions'], 'android.permission.CAMERA': 'granted' },
}

/**
 * Returns the fraction of a PNG's pixels that are colored, from 0 to 1. The texts of a poster are black and gray, so
 * colored pixels belong to pictures.
 */
export function measureColoredFraction(page: Page, png: Buffer): Promise<number> {
  return page.evaluate(
    async (url) => {
      const SAMPLE_SIZE = 100
      /** The channels of a gray pixel are almost equal. */
      const MAX_GRAY_DIFFERENCE = 15
      const response = await fetch(url)
      const bitmap = await createImageBitmap(await response.blob())
      const context = new OffscreenCanvas(SAMPLE_SIZE, SAMPLE_SIZE).getContext('2d')!
      context.drawImage(bitmap, 0, 0, SAMPLE_SIZE, SAMPLE_SIZE)
      const { data } = context.getImageData(0, 0, SAMPLE_SIZE, SAMPLE_SIZE)
      let coloredPixels = 0
      for (let i = 0; i < data.length; i += 4) {
        const channels = [...data.slice(i, i + 3)]
        const isColored = Math.max(...channels) - Math.min(...channels) > MAX_GRAY_DIFFERENCE
        if (isColored) coloredPixels++
      }
      return coloredPixels / (SAMPLE_SIZE * SAMPLE_SIZE)
    },
    `data:image/png;base64,${png.toString('base64')}`,
  )
}
