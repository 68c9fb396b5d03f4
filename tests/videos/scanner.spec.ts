import { readFileSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Page } from '@playwright/test'
import { encode } from 'uqr'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import { homePage } from '../../server/database/home/homePage.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { tapAnywhere } from '../support/pageActions.ts'
import { CAMERA_ALLOWED } from '../support/pictures.ts'
import { standsOn, TAB } from './steps.ts'

const SCANNER = '/pages/home/scanQRcode/ScanQRcode'

async function pictureOf(text: string, format: 'Aztec' | 'PDF417') {
  const wasm = readFileSync(createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm'))
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(wasm).buffer } })
  const { image } = await writeBarcode(text, { format, scale: 6 })
  return Buffer.from(await image!.arrayBuffer())
}

async function choose(page: Page, buffer: Buffer) {
  await pickFiles(page, () => tapAnywhere(page, '相册'), createPhoto('code', buffer))
}

test('without a camera the scanner says so, and reads codes from the album', async ({
  page,
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const elsewhere: string[] = []
  page.on('request', (request) => {
    if (!request.url().includes(server.url) && request.url().startsWith('http')) elsewhere.push(request.url())
  })
  homePage(server.db).popups.length = 0
  await startApp({ path: SCANNER, user: 'main', localStorage: CAMERA_ALLOWED })
  await expect(page.getByRole('alert')).toContainText('相机')
  await choose(page, Buffer.from(await (await fetch(`${server.url}/codes/video.png`)).arrayBuffer()))
  await standsOn(page, '孩子大哭的时候')

  await tapAnywhere(page, '首页')
  await tapAnywhere(page, '扫一扫')
  await choose(page, await pictureOf(`https://theirs.example/?${server.url}${TAB}?vId=7001`, 'PDF417'))
  await expect.poll(getToasts).toContain('非Velmora二维码，系统无法识别')
  await expect(page).toHaveURL(/index\/Index/)

  await tapAnywhere(page, '扫一扫')
  await choose(page, await pictureOf(`${server.url}/pages/home/mutualDetail/MutualDetail?id=801`, 'Aztec'))
  await expect(page.getByText('开始互动，有惊喜')).toBeVisible()
  await tapAnywhere(page, '返回')
  await expect(page).toHaveURL(/index\/Index/)
  expect(elsewhere).toEqual([])
})

/** A film of one frame that shows a QR code, as the browser's fake camera takes it. */
function filmOf(text: string): Buffer {
  const { size, data } = encode(text, { border: 4 })
  const dot = 8
  const side = size * dot
  const light = Buffer.alloc(side * side).map((_, at) =>
    data[Math.floor(at / side / dot)][Math.floor((at % side) / dot)] ? 16 : 235,
  )
  const header = `YUV4MPEG2 W${side} H${side} F10:1 Ip A1:1 C420jpeg\nFRAME\n`
  return Buffer.concat([Buffer.from(header), light, Buffer.alloc((side * side) / 2, 128)])
}

// The code holds the server's address, so the browser with the camera starts after the server.
const withCamera = test.extend({
  context: async ({ playwright, launchOptions, viewport, server }, use, info) => {
    const film = info.outputPath('camera.y4m')
    writeFileSync(film, filmOf(`${server.url}${TAB}?promoteId=1002&vId=7005`))
    const camera = ['--use-fake-ui-for-media-stream', '--use-fake-device-for-media-stream']
    const args = [...(launchOptions.args ?? []), ...camera, `--use-file-for-fake-video-capture=${film}`]
    const browser = await playwright.chromium.launch({ ...launchOptions, args })
    await use(await browser.newContext({ viewport }))
    await browser.close()
  },
})

withCamera("the camera reads a friend's code", async ({ startApp }) => {
  withCamera.slow()
  const page = await startApp({ path: SCANNER, user: 'main' })
  await expect(page).toHaveURL(/SwiperVideoList/, { timeout: 30_000 })
  await standsOn(page, '客厅里的体能课')
})
