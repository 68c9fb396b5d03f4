import type { Page } from '@playwright/test'
import { createPhoto, pickFromAlbum } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { getButton, getSentFields, getTopPage, tap } from '../support/pageActions.ts'
import { ALBUM_ALLOWED } from '../support/pictures.ts'

/** Exists in the page. Each function finishes the preparation of one picked photo. */
declare const photoFinishers: Array<() => void>
const createPhotoFinishers = (page: Page) => page.evaluate(() => Object.assign(window, { photoFinishers: [] }))

async function finishNextPhoto(page: Page) {
  await page.waitForFunction(() => photoFinishers.length > 0)
  await page.evaluate(() => {
    const finishPhoto = photoFinishers.shift()!
    finishPhoto()
  })
}

/** A browser prepares a photo with `canvas.toBlob`. Each call now waits until the test finishes the photo. */
async function pickInBrowser(page: Page) {
  await createPhotoFinishers(page)
  await page.evaluate(() => {
    const { toBlob } = HTMLCanvasElement.prototype
    HTMLCanvasElement.prototype.toBlob = function (...args) {
      photoFinishers.push(() => toBlob.apply(this, args))
    }
  })
  await pickFromAlbum(page, [createPhoto('a'), createPhoto('b')])
}

/** In the packaged app, the phone prepares a photo when the app calls `prepareMedia`. */
async function pickInPackagedApp(page: Page) {
  await createPhotoFinishers(page)
  const photoBytes = [...createPhoto('a').buffer]
  await page.evaluate((bytes) => {
    const createPath = () => URL.createObjectURL(new Blob([new Uint8Array(bytes)]))
    const phoneFunctions: Record<string, (argument: string) => unknown> = {
      systemInfo: () => ({ system: 'Android 14' }),
      pickMedia: () => ['a', 'b'],
      prepareMedia: (name) =>
        new Promise((resolve) => {
          photoFinishers.push(() => resolve({ path: createPath(), name, size: 1, type: '' }))
        }),
    }
    const call = async (functionName: string, argument: string) => phoneFunctions[functionName]?.(argument)
    // The app looks for the bridge whenever it needs the phone, so it uses this one although it is already running.
    Object.assign(window, { velmoraBridge: { os: 'android', on: () => () => {}, call } })
  }, photoBytes)
  await page.getByRole('menuitem', { name: '从相册选择' }).click()
}

/** Expects that a picture has loaded, so that it isn't shown as a broken image. */
const expectPictureLoaded = (page: Page, position: number) =>
  expect(getTopPage(page).getByAltText(`查看图片${position}`)).not.toHaveJSProperty('naturalWidth', 0)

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
    await tap(page, '添加图片')
    await pickTwoPhotos(page)
    await tap(page, '选择要发布的版块')
    await finishNextPhoto(page) // While the page with the forums covers the post.
    await tap(page, /育儿日常/)
    // Forced, because the button is marked as disabled, and Playwright would wait until it isn't.
    await getButton(page, '发布').click({ force: true })
    await expect.poll(getToasts).toEqual(['图片处理中，请稍候'])

    await finishNextPhoto(page)
    await expectPictureLoaded(page, 1)
    await expectPictureLoaded(page, 2)
    await tap(page, '发布')
    await expect.poll(getToasts).toContain('发布成功')
    const posts = getSentFields(server, 'saveLearningCircle')
    expect(posts).toHaveLength(1)
    expect(String(posts[0].imgList).split(',')).toHaveLength(2)
  })
}
