/** The page that scans QR codes and bar codes, with the camera or from a picture in the album. */

import { writeFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { getHomePage } from '../../server/database/home/homePage.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { tapOnScreen } from '../support/pageActions.ts'
import { CAMERA_ALLOWED } from '../support/pictures.ts'
import { expectCurrentVideo, VIDEO_TAB_PATH, VIDEOS } from './feedActions.ts'
import { createBarcodePng, createCameraVideo } from './scannerCodes.ts'

const SCANNER_PATH = '/pages/home/scanQRcode/ScanQRcode'

async function scanFromAlbum(page: Page, png: Buffer) {
  await pickFiles(page, () => tapOnScreen(page, '相册'), createPhoto('code', png))
}

test('without a camera, the user can scan codes from the album, and only links to the app are opened', async ({
  page,
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const requestsToOtherSites: string[] = []
  page.on('request', (request) => {
    const { protocol, origin } = new URL(request.url())
    const isOtherSite = protocol.startsWith('http') && origin !== new URL(server.url).origin
    if (isOtherSite) requestsToOtherSites.push(request.url())
  })
  // A popup would cover the scanner's button on the home page.
  getHomePage(server.db).popups.length = 0
  // The user has allowed the camera, but the device has none.
  await startApp({ path: SCANNER_PATH, user: 'main', localStorage: CAMERA_ALLOWED })
  await expect(page.getByRole('alert')).toContainText('相机')

  await test.step('a QR code opens a video', async () => {
    // The mock server draws this code for developers. It contains a link to `VIDEOS.cryingChild`.
    const response = await fetch(`${server.url}/codes/video.png`)
    await scanFromAlbum(page, Buffer.from(await response.arrayBuffer()))
    await expectCurrentVideo(page, VIDEOS.cryingChild)
  })

  await test.step('a link to another site is rejected, even if it contains the address of the app', async () => {
    await tapOnScreen(page, '首页')
    await tapOnScreen(page, '扫一扫')
    const link = `https://theirs.example/?${server.url}${VIDEO_TAB_PATH}?vId=${VIDEOS.bedtime.id}`
    await scanFromAlbum(page, await createBarcodePng(link, 'PDF417'))
    await expect.poll(getToasts).toContain('非Velmora二维码，系统无法识别')
    // The scanner has closed.
    await expect(page).toHaveURL(/index\/Index/)
    expect(requestsToOtherSites).toEqual([])
  })

  await test.step('a code of another kind opens a lesson, which leads back to the home page', async () => {
    await tapOnScreen(page, '扫一扫')
    const CHAT_LESSON_ID = 801
    const link = `${server.url}/pages/home/mutualDetail/MutualDetail?id=${CHAT_LESSON_ID}`
    await scanFromAlbum(page, await createBarcodePng(link, 'Aztec'))
    await expect(page.getByText('开始互动，有惊喜')).toBeVisible()
    await tapOnScreen(page, '返回')
    await expect(page).toHaveURL(/index\/Index/)
  })
})

/**
 * Starts a browser of its own, because the video of the fake camera can only be set when a browser starts. The code in
 * the video contains the address of the mock server, which is different for each test.
 */
const testWithCamera = test.extend({
  context: async ({ playwright, launchOptions, viewport, server }, use, testInfo) => {
    const videoPath = testInfo.outputPath('camera.y4m')
    const link = `${server.url}${VIDEO_TAB_PATH}?promoteId=1002&vId=${VIDEOS.exercise.id}`
    writeFileSync(videoPath, createCameraVideo(link))
    const cameraArgs = [
      '--use-fake-ui-for-media-stream',
      '--use-fake-device-for-media-stream',
      `--use-file-for-fake-video-capture=${videoPath}`,
    ]
    const args = [...(launchOptions.args ?? []), ...cameraArgs]
    const browser = await playwright.chromium.launch({ ...launchOptions, args })
    await use(await browser.newContext({ viewport }))
    await browser.close()
  },
})

testWithCamera('a code in front of the camera opens its video', async ({ startApp }) => {
  testWithCamera.slow()
  const page = await startApp({ path: SCANNER_PATH, user: 'main' })
  await expect(page).toHaveURL(/SwiperVideoList/, { timeout: 30_000 })
  await expectCurrentVideo(page, VIDEOS.exercise)
})
