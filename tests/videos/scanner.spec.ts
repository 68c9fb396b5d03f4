import { readFileSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Page } from '@playwright/test'
import { encode } from 'uqr'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import { getHomePage } from '../../server/database/home/homePage.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { tapAnywhere } from '../support/pageActions.ts'
import { CAMERA_ALLOWED } from '../support/pictures.ts'
import { expectCurrentVideo, VIDEO_TAB_PATH } from './feedActions.ts'

const SCANNER_PATH = '/pages/home/scanQRcode/ScanQRcode'

/** Creates a PNG with a code. The scanner reads several kinds of codes, not only QR codes. */
async function createCode(text: string, format: 'Aztec' | 'PDF417'): Promise<Buffer> {
  const wasmPath = createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm')
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(readFileSync(wasmPath)).buffer } })
  const { image } = await writeBarcode(text, { format, scale: 6 })
  return Buffer.from(await image!.arrayBuffer())
}

async function scanFromAlbum(page: Page, png: Buffer) {
  await pickFiles(page, () => tapAnywhere(page, '相册'), createPhoto('code', png))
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
    const isOtherSite = request.url().startsWith('http') && !request.url().includes(server.url)
    if (isOtherSite) requestsToOtherSites.push(request.url())
  })
  // A popup would cover the scanner's button on the home page.
  getHomePage(server.db).popups.length = 0
  await startApp({ path: SCANNER_PATH, user: 'main', localStorage: CAMERA_ALLOWED })
  await expect(page.getByRole('alert')).toContainText('相机')

  const response = await fetch(`${server.url}/codes/video.png`)
  await scanFromAlbum(page, Buffer.from(await response.arrayBuffer()))
  await expectCurrentVideo(page, '孩子大哭的时候')

  await tapAnywhere(page, '首页')
  await tapAnywhere(page, '扫一扫')
  const linkToOtherSite = `https://theirs.example/?${server.url}${VIDEO_TAB_PATH}?vId=7001`
  await scanFromAlbum(page, await createCode(linkToOtherSite, 'PDF417'))
  await expect.poll(getToasts).toContain('非Velmora二维码，系统无法识别')
  await expect(page).toHaveURL(/index\/Index/)

  await tapAnywhere(page, '扫一扫')
  const linkToLesson = `${server.url}/pages/home/mutualDetail/MutualDetail?id=801`
  await scanFromAlbum(page, await createCode(linkToLesson, 'Aztec'))
  await expect(page.getByText('开始互动，有惊喜')).toBeVisible()
  await tapAnywhere(page, '返回')
  await expect(page).toHaveURL(/index\/Index/)
  expect(requestsToOtherSites).toEqual([])
})

/**
 * Creates a video for the browser's fake camera, in the format Y4M. Its only frame shows a QR code: first the brightness of each
 * pixel, and then the colors, which are all neutral.
 */
function createCameraVideo(text: string): Buffer {
  const { size, data: modules } = encode(text, { border: 4 })
  const MODULE_PX = 8
  const BLACK = 16
  const WHITE = 235
  const NEUTRAL_COLOR = 128
  const width = size * MODULE_PX
  const brightness = Buffer.alloc(width * width).map((_, pixel) => {
    const row = Math.floor(pixel / width / MODULE_PX)
    const column = Math.floor((pixel % width) / MODULE_PX)
    return modules[row][column] ? BLACK : WHITE
  })
  const header = `YUV4MPEG2 W${width} H${width} F10:1 Ip A1:1 C420jpeg\nFRAME\n`
  return Buffer.concat([Buffer.from(header), brightness, Buffer.alloc((width * width) / 2, NEUTRAL_COLOR)])
}

/** A browser with a camera. It starts after the mock server, because the code that it sees contains the server's address. */
const testWithCamera = test.extend({
  context: async ({ playwright, launchOptions, viewport, server }, use, testInfo) => {
    const videoPath = testInfo.outputPath('camera.y4m')
    writeFileSync(videoPath, createCameraVideo(`${server.url}${VIDEO_TAB_PATH}?promoteId=1002&vId=7005`))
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

testWithCamera('the camera scans the code of a friend, which opens a video', async ({ startApp }) => {
  testWithCamera.slow()
  const page = await startApp({ path: SCANNER_PATH, user: 'main' })
  await expect(page).toHaveURL(/SwiperVideoList/, { timeout: 30_000 })
  await expectCurrentVideo(page, '客厅里的体能课')
})
