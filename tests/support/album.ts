import type { FileChooser, Page } from '@playwright/test'
import { createQrCodePng } from '../../server/core/pictures/qrCode.ts'

type Files = Parameters<FileChooser['setFiles']>[0]

/** A PNG in the album; without one of the test's own, a picture that differs with its name. */
export const photo = (name: string, buffer: Buffer = createQrCodePng(name)) => ({
  name: `${name}.png`,
  mimeType: 'image/png',
  buffer,
})

/** Picks these files in the album that `open` leads to. The album has to be allowed already. */
export async function pickFiles(page: Page, open: () => Promise<unknown>, files: Files) {
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), open()])
  await chooser.setFiles(files)
}

/** The same while the sheet that offers camera and album is open. */
export const pickFromAlbum = (page: Page, files: Files) =>
  pickFiles(page, () => page.getByRole('menuitem', { name: '从相册选择' }).click(), files)

/** Adds so many different photos to a page's picture grid. */
export async function addPhotos(page: Page, count: number) {
  await page.getByRole('button', { name: '添加图片' }).click()
  await pickFromAlbum(
    page,
    Array.from({ length: count }, (_, i) => photo(String(i))),
  )
}
