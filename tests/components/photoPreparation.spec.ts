import type { Page } from '@playwright/test'
import { createPhoto, pickFromAlbum } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { getButton, getSentFields, getTopPage, tap } from '../support/pageActions.ts'
import { ALBUM_ALLOWED } from '../support/pictures.ts'

/** In the page: each function finishes the preparation of one picked photo. */
declare const pendingPhotos: Array<() => void>

async function finishNextPhoto(page: Page) {
  await page.waitForFunction(() => pendingPhotos.length > 0)
  await page.evaluate(() => pendingPhotos.shift()!())
}

/** A browser prepares a photo by drawing it on a canvas. */
async function pickInBrowser(page: Page) {
  await page.evaluate(() => {
    const { toBlob } = HTMLCanvasElement.prototype
    HTMLCanvasElement.prototype.toBlob = function (...args) {
      pendingPhotos.push(() => toBlob.apply(this, args))
    }
  })
  await pickFromAlbum(page, [createPhoto('a'), createPhoto('b')])
}

/** In the packaged app, the phone prepares a photo when the app calls `prepareMedia`. */
async function pickInPackagedApp(page: Page) {
  const photoBytes = [...createPhoto('a').buffer]
  await page.evaluate((bytes) => {
    const createPath = () => URL.createObjectURL(new Blob([new Uint8Array(bytes)]))
    const operations: Record<string, (name: string) => unknown> = {
      systemInfo: () => ({ system: 'Android 14' }),
      pickMedia: () => ['a', 'b'],
      prepareMedia: (name) =>
        new Promise((resolve) => {
          pendingPhotos.push(() => resolve({ path: createPath(), name, size: 1, type: '' }))
        }),
    }
    const call = async (name: string, fields: string) => operations[name]?.(fields)
    Object.assign(window, { velmoraBridge: { os: 'android', on: () => () => {}, call } })
  }, photoBytes)
  await page.getByRole('menuitem', { name: '从相册选择' }).click()
}

for (const { place, pickTwoPhotos } of [
  { place: 'a browser', pickTwoPhotos: pickInBrowser },
  { place: 'the packaged app', pickTwoPhotos: pickInPackagedApp },
]) {
  test(`in ${place}, a post can’t be published until its photos are prepared`, async ({
    startApp,
    server,
    getToasts,
  }) => {
    const page = await startApp({
      path: '/pages/cycle/issueTrends/IssueTrends',
      user: 'customer',
      localStorage: ALBUM_ALLOWED,
    })
    await page.evaluate(() => Object.assign(window, { pendingPhotos: [] }))
    await tap(page, '添加图片')
    await pickTwoPhotos(page)
    await tap(page, '选择要发布的版块')
    await finishNextPhoto(page)
    await tap(page, /育儿日常/)
    await getButton(page, '发布').click({ force: true })
    await expect.poll(getToasts).toEqual(['图片处理中，请稍候'])

    await finishNextPhoto(page)
    await expect(getTopPage(page).getByAltText('查看图片1')).not.toHaveJSProperty('naturalWidth', 0)
    await expect(getTopPage(page).getByAltText('查看图片2')).not.toHaveJSProperty('naturalWidth', 0)
    await tap(page, '发布')
    await expect.poll(getToasts).toContain('发布成功')
    const posts = getSentFields(server, 'saveLearningCircle')
    expect(posts).toHaveLength(1)
    expect(String(posts[0].imgList).split(',')).toHaveLength(2)
  })
}
