import type { Page } from '@playwright/test'
import { qrPng } from '../../server/pictures/qrCode.ts'

/** Adds so many different photos to a page's picture grid. The album has to be allowed already. */
export async function addPhotos(page: Page, count: number) {
  await page.getByRole('button', { name: '添加图片' }).click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('menuitem', { name: '从相册选择' }).click()
  const photos = Array.from({ length: count }, (_, i) => ({
    name: `${i}.png`,
    mimeType: 'image/png',
    buffer: qrPng(`photo ${i}`),
  }))
  await (await chooser).setFiles(photos)
}
