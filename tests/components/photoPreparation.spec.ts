import type { Page } from '@playwright/test'
import { createPhoto, pickFromAlbum } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { getButton, getSentFields, getTopPage, tap } from '../support/pageActions.ts'
import { ALBUM_ALLOWED } from '../support/pictures.ts'

/** A global variable of the browser page: picked photos whose preparation waits until the test finishes it. */
declare const pendingPhotos: Array<{ finish(): void }>
const createPendingPhotos = (page: Page) => page.evaluate(() => Object.assign(window, { pendingPhotos: [] }))

async function finishNextPhoto(page: Page) {
  await page.waitForFunction(() => pendingPhotos.length > 0)
  await page.evaluate(() => pendingPhotos.shift()!.finish())
}

/** Picks two photos in a browser, which prepares each with `canvas.toBlob`. Each call waits for `finishNextPhoto`. */
async function pickInBrowser(page: Page) {
  await createPendingPhotos(page)
  await page.evaluate(() => {
    const { toBlob } = HTMLCanvasElement.prototype
    HTMLCanvasElement.prototype.toBlob = function (...args) {
      pendingPhotos.push({ finish: () => toBlob.apply(this, args) })
    }
  })
  await pickFromAlbum(page, [createPhoto('a'), createPhoto('b')])
}

/** Picks two photos in the packaged app, where the phone prepares a photo when the app calls `prepareMedia`. */
async function pickInPackagedApp(page: Page) {
  await createPendingPhotos(page)
  await installFakeBridge(page)
  // The fake bridge picks the photos, so there is no file dialog.
  await page.getByRole('menuitem', { name: '从相册选择' }).click()
}

async function installFakeBridge(page: Page) {
  const photoBytes = [...createPhoto('a').buffer]
  await page.evaluate((bytes) => {
    const createPhotoUrl = () => URL.createObjectURL(new Blob([new Uint8Array(bytes)]))
    const bridgeFunctions: Record<string, (argument: string) => unknown> = {
      systemInfo: () => ({ system: 'Android 14' }),
      pickMedia: () => ['a', 'b'],
      prepareMedia: (name) =>
        new Promise((resolve) => {
          pendingPhotos.push({ finish: () => resolve({ path: createPhotoUrl(), name, size: 1, type: '' }) })
        }),
    }
    const call = async (functionName: string, argument: string) => bridgeFunctions[functionName]?.(argument)
    const ignoreEvents = () => () => {} // Like the real `on`, it returns a function that unsubscribes.
    // The app looks up the bridge for each call, so it can still be replaced after the start.
    Object.assign(window, { velmoraBridge: { os: 'android', on: ignoreEvents, call } })
  }, photoBytes)
}

/** Expects that a picture has loaded, so that it isn't shown as a broken image. */
const expectPictureLoaded = (page: Page, position: number) =>
  expect(getTopPage(page).getByAltText(`查看图片${position}`)).not.toHaveJSProperty('naturalWidth', 0)

for (const { environment, pickTwoPhotos } of [
  { environment: 'a browser', pickTwoPhotos: pickInBrowser },
  { environment: 'the packaged app', pickTwoPhotos: pickInPackagedApp },
]) {
  test(`in ${environment}, a post can’t be published until its photos are prepared`, async ({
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
    // The first photo is finished while the list of forums covers the post.
    await finishNextPhoto(page)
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
