import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { tapOnScreen } from '../support/pageActions.ts'

/** This course has a video, as an HLS stream and as a file. */
const COURSE_PAGE = { path: '/pages/home/courseDetail/CourseDetail?courseId=2011', user: 'main' } as const
const STREAM_URL = /\.m3u8\?/
const FILE_URL = /rainbow-plate\.webm\?/

/** While hls.js plays a stream, the URL of the video is that of a `MediaSource`. */
const HLS_JS_URL = /^blob:/
const STREAM_OR_HLS_JS_URL = new RegExp(`${STREAM_URL.source}|${HLS_JS_URL.source}`)

/** Waits until the position of the video moves. Loading can be slow while other tests are running. */
async function expectPlaying(page: Page, expectedUrl: RegExp) {
  const video = page.locator('video')
  const getPosition = () => video.evaluate((element: HTMLVideoElement) => element.currentTime)
  await expect.poll(getPosition, { timeout: 20_000 }).toBeGreaterThan(0.2)
  const currentUrl = await video.evaluate((element: HTMLVideoElement) => element.currentSrc)
  expect(currentUrl).toMatch(expectedUrl)
}

test('a video plays as a stream, in whichever way this browser can', async ({ page, startApp }) => {
  await startApp(COURSE_PAGE)
  await tapOnScreen(page, '播放视频')
  await expectPlaying(page, STREAM_OR_HLS_JS_URL)
})

test.describe('in a browser that can’t play streams by itself', () => {
  test.beforeEach(async ({ page }) => {
    await page.addInitScript(() => {
      HTMLVideoElement.prototype.canPlayType = () => ''
    })
  })

  test('the app plays a stream with hls.js', async ({ page, startApp }) => {
    await startApp(COURSE_PAGE)
    await tapOnScreen(page, '播放视频')
    await expectPlaying(page, HLS_JS_URL)
  })

  test('the app shows an error if stream and file fail, and plays the file after a retry', async ({
    page,
    startApp,
  }) => {
    // The app first tries the stream, then the file.
    await page.route(STREAM_URL, (route) => route.fulfill({ status: 404 }))
    await page.route(FILE_URL, (route) => route.abort())
    await startApp(COURSE_PAGE)
    // The app loads the beginning of the video immediately, so the error appears without a tap.
    await expect(page.getByRole('alert')).toContainText('视频加载失败')
    await page.unroute(FILE_URL) // From now on, only the stream fails.
    await tapOnScreen(page, '重新播放')
    await expectPlaying(page, FILE_URL)
  })
})
