import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { tapAnywhere } from '../support/pageActions.ts'

/** A course with a video, as an HLS stream and as a file. */
const COURSE = { path: '/pages/home/courseDetail/CourseDetail?courseId=2011', user: 'main' } as const
const STREAM = /\.m3u8\?/
const FILE = /rainbow-plate\.webm\?/
/** The address of a video that hls.js plays. */
const PLAYED_BY_HLS_JS = /^blob:/

async function expectPlaying(page: Page, source: RegExp) {
  const video = page.locator('video')
  const getPosition = () => video.evaluate((element: HTMLVideoElement) => element.currentTime)
  await expect.poll(getPosition, { timeout: 20_000 }).toBeGreaterThan(0.2)
  const currentSource = await video.evaluate((element: HTMLVideoElement) => element.currentSrc)
  expect(currentSource).toMatch(source)
}

test('plays a stream, in whichever way this browser can', async ({ startApp }) => {
  const page = await startApp(COURSE)
  await tapAnywhere(page, '播放视频')
  await expectPlaying(page, new RegExp(`${STREAM.source}|${PLAYED_BY_HLS_JS.source}`))
})

test.describe('in a browser that can’t play streams', () => {
  test.beforeEach(async ({ page }) => {
    await page.addInitScript(() => {
      HTMLVideoElement.prototype.canPlayType = () => ''
    })
  })

  test('plays a stream with hls.js', async ({ startApp }) => {
    const page = await startApp(COURSE)
    await tapAnywhere(page, '播放视频')
    await expectPlaying(page, PLAYED_BY_HLS_JS)
  })

  test('plays the file after a retry if the stream is missing', async ({ page, startApp }) => {
    await page.route(STREAM, (route) => route.fulfill({ status: 404 }))
    await page.route(FILE, (route) => route.abort())
    await startApp(COURSE)
    await expect(page.getByRole('alert')).toContainText('视频加载失败')
    await page.unroute(FILE)
    await tapAnywhere(page, '重新播放')
    await expectPlaying(page, FILE)
  })
})
