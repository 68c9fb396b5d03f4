/** Broadcasts that play in the app itself. */

import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import { getBroadcasts } from '../../server/live/broadcasts.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { isLessonPlaying, pressHeadsetPlayButton, startLesson } from '../support/lessonAudio.ts'
import { getButton, getTopPage, openLink, tap } from '../support/pageActions.ts'
import { getVideo, readVideoProperty } from './videoElement.ts'

const BROADCAST_ID = 1
const BROADCAST_PATH = `/pages/home/wxLive/WxLive?id=${BROADCAST_ID}`
const PREVIEW_PATH = `/pages/home/preLive/PreLive?id=${BROADCAST_ID}`
const PLAY_BUTTON = '播放直播'

/** The width of the video of all broadcasts. */
const STREAM_WIDTH = 768

/** How many users are watching according to the seed data. */
const INITIAL_VIEWER_COUNT = 326

/** What the page shows while the main user is watching, too. */
const VIEWER_COUNT_TEXT = `${INITIAL_VIEWER_COUNT + 1}人观看`

test.use(WITHOUT_ANIMATIONS)

/** Returns what the mock server knows about the broadcast that these tests open. */
const getBroadcast = (db: Database) => getBroadcasts(db).find(({ id }) => id === BROADCAST_ID)!

/** Makes the browser claim that it can't play HLS streams. The app then uses its own library. */
const disableNativeHls = (page: Page) =>
  page.addInitScript(() => {
    HTMLMediaElement.prototype.canPlayType = () => ''
  })

for (const { player, canPlayHls } of [
  { player: 'the web view', canPlayHls: true },
  { player: 'the HLS library', canPlayHls: false },
]) {
  test(`${player} resumes the stream after a pause, and can reload it after its end`, async ({ page, startApp }) => {
    if (!canPlayHls) await disableNativeHls(page)
    await startApp({ path: BROADCAST_PATH, user: 'main' })
    await expect.poll(() => readVideoProperty(page, 'videoWidth'), { timeout: 15_000 }).toBe(STREAM_WIDTH)

    // The phone can pause the stream by itself. The app then resumes it.
    await getVideo(page).evaluate((video: HTMLVideoElement) => video.pause())
    const pausedAt = await readVideoProperty(page, 'currentTime')
    await expect.poll(() => readVideoProperty(page, 'currentTime')).toBeGreaterThan(pausedAt + 0.3)

    // The stream of the mock server never ends, so the test simulates its end.
    await getVideo(page).evaluate((video: HTMLVideoElement) => {
      Object.defineProperty(video, 'ended', { value: true })
      video.dispatchEvent(new Event('ended'))
    })
    await Promise.all([page.waitForRequest('**/index.m3u8'), tap(page, PLAY_BUTTON)])
  })
}

test('a user counts as a viewer until they leave the broadcast', async ({ startApp, server }) => {
  const page = await startApp({ path: BROADCAST_PATH, user: 'main' })
  await expect(getTopPage(page)).toContainText(VIEWER_COUNT_TEXT)

  // Opening a related course closes the page of the broadcast.
  const { courseIds } = getBroadcast(server.db)
  await getTopPage(page)
    .getByRole('tab', { name: `相关课程(${courseIds.length})` })
    .click()
  await getButton(page, /#课程/).first().click()
  await expect(page).toHaveURL(new RegExp(`courseId=${courseIds[0]}`))
  await expect.poll(() => getBroadcast(server.db).currentViewers).toBe(INITIAL_VIEWER_COUNT)
})

for (const path of [BROADCAST_PATH, PREVIEW_PATH]) {
  test(`a stream that cannot be loaded causes no endless loop of requests: ${path}`, async ({ page, startApp }) => {
    let requestCount = 0
    // Each response contains a new URL for the stream, because URLs are signed. If the app loaded the stream again for
    // each new URL, it would never stop.
    await page.route('**/getBroadCastInfo*', async (route) => {
      requestCount++
      const response = await route.fetch()
      const text = await response.text()
      await route.fulfill({ response, body: text.replace('index.m3u8', `index.m3u8?sign=${requestCount}`) })
    })
    await page.route('**/broadcast/*.m3u8*', (route) => route.fulfill({ status: 404 }))
    await startApp({ path, user: 'main' })
    await tap(page, PLAY_BUTTON)
    // Long enough for dozens of requests in an endless loop.
    await page.waitForTimeout(1500)
    const maxRequestsWithRetries = 7
    expect(requestCount).toBeLessThanOrEqual(maxRequestsWithRetries)
    await expect(getButton(page, PLAY_BUTTON)).toBeVisible()
  })
}

test('a stream that stalls is replaced by a message until it is available again', async ({ page, startApp }) => {
  const MINUTE_MS = 60_000
  let isStreamAvailable = true
  await page.route('**/getBroadCastInfo*', async (route) => {
    const response = await route.fetch()
    const json = await response.json()
    json.data.status = isStreamAvailable
    await route.fulfill({ response, json })
  })
  await page.clock.install()
  await startApp({ path: BROADCAST_PATH, user: 'main' })
  // The stream stalls: its position no longer changes.
  await getVideo(page).evaluate((video) => Object.defineProperty(video, 'currentTime', { value: 5 }))
  isStreamAvailable = false
  // The app compares the position once a minute, so it notices the stall at the second check.
  await page.clock.runFor(2 * MINUTE_MS)
  await expect(getTopPage(page)).toContainText('正在等待直播画面')

  isStreamAvailable = true
  // The app asks for the stream every 30 to 90 seconds.
  await page.clock.runFor(1.5 * MINUTE_MS)
  await expect(getVideo(page)).toBeVisible()
})

test('a lesson pauses when a broadcast opens, and a headset button cannot resume it', async ({ page, startApp }) => {
  await startLesson(page, startApp)
  await openLink(page, BROADCAST_PATH, VIEWER_COUNT_TEXT)
  await expect.poll(() => readVideoProperty(page, 'currentTime')).toBeGreaterThan(0)
  expect(await isLessonPlaying(page)).toBe(false)

  await pressHeadsetPlayButton(page)
  const pressedAt = await readVideoProperty(page, 'currentTime')
  await expect.poll(() => readVideoProperty(page, 'currentTime')).toBeGreaterThan(pressedAt + 0.3)
  expect(await isLessonPlaying(page)).toBe(false)
})
