/** How browser tests pick photos, from the album or with the browser's file dialog. */

import type { FileChooser, Page } from '@playwright/test'
import { createQrCodePng } from '../../server/core/pictures/qrCode.ts'

type Files = Parameters<FileChooser['setFiles']>[0]

/**
 * Creates a PNG file for `pickFiles`. By default, the picture is a QR code of the name, so that no two photos are
 * the same.
 */
export const createPhoto = (name: string, buffer: Buffer = createQrCodePng(name)) => ({
  name: `${name}.png`,
  mimeType: 'image/png',
  buffer,
})

/**
 * Calls `openFileDialog`, which has to open the browser's file dialog, and picks these files. Use this for buttons that
 * open the dialog directly, and `pickFromAlbum` for those that first ask whether to use the camera or the album.
 */
export async function pickFiles(page: Page, openFileDialog: () => Promise<unknown>, files: Files) {
  const [fileChooser] = await Promise.all([page.waitForEvent('filechooser'), openFileDialog()])
  await fileChooser.setFiles(files)
}

/**
 * Taps "从相册选择" in the sheet that offers camera and album, and picks these files. The app must already have access to
 * the album: `startApp({ localStorage: ALBUM_ALLOWED })`.
 */
export const pickFromAlbum = (page: Page, files: Files) =>
  pickFiles(page, () => page.getByRole('menuitem', { name: '从相册选择' }).click(), files)

/**
 * Taps "添加图片" in a form, and adds `count` different photos. The app must already have access to the album.
 */
export async function addPhotos(page: Page, count: number) {
  await page.getByRole('button', { name: '添加图片' }).click()
  const photos = Array.from({ length: count }, (_, index) => createPhoto(String(index)))
  await pickFromAlbum(page, photos)
}
