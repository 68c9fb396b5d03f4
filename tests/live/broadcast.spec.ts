import { getBroadcasts } from '../../server/live/broadcasts.ts'
import { expect, test } from '../support/app.ts'
import { captureLessonAudio, isLessonPlaying, resumeLesson } from '../support/lessonAudio.ts'
import { getButton, getTopPage, openLink, tap } from '../support/pageActions.ts'
import { getVideo, readVideoProperty } from './videoElement.ts'

/** Broadcasts that play in the app itself. */

const BROADCAST_PATH = '/pages/home/wxLive/WxLive?id=1'
const PREVIEW_PATH = '/pages/home/preLive/PreLive?id=1'
/** How many users are watching according to the seed data. */
const INITIAL_VIEWER_COUNT = 326

test.use({ contextOptions: { reducedMotion: 'reduce' } })

for (const { player, canPlayHls } of [
  { player: 'the web view', canPlayHls: true },
  { player: 'the HLS library', canPlayHls: false },
]) {
  test(`the stream plays on after a pause, can be reloaded after its end, and its viewer is counted, with ${player}`, async ({
    page,
    startApp,
    server,
  }) => {
    if (!canPlayHls) await page.addInitScript(() => (HTMLMediaElement.prototype.canPlayType = () => ''))
    await startApp({ path: '/pages/home/live/Live?id=1', user: 'main' })
    await expect(getTopPage(page)).toContainText(`${INITIAL_VIEWER_COUNT + 1}人观看`)
    await getTopPage(page).getByRole('tab', { name: '相关课程(3)' }).click()
    if (await getButton(page, '播放直播').isVisible()) await tap(page, '播放直播')
    await expect.poll(() => readVideoProperty(page, 'videoWidth'), { timeout: 15_000 }).toBe(768)

    await getVideo(page).evaluate((video: HTMLVideoElement) => video.pause())
    const pausedAt = await readVideoProperty(page, 'currentTime')
    await expect.poll(() => readVideoProperty(page, 'currentTime')).toBeGreaterThan(pausedAt + 0.3)

    await getVideo(page).evaluate((video: HTMLVideoElement) => {
      Object.defineProperty(video, 'ended', { value: true })
      video.dispatchEvent(new Event('ended'))
    })
    await Promise.all([page.waitForRequest('**/index.m3u8'), tap(page, '播放直播')])

    // A related course opens in place of the broadcast, so the user is no longer watching.
    await getButton(page, /#课程/).first().click()
    await expect(page).toHaveURL(/courseId=2001/)
    await expect.poll(() => getBroadcasts(server.db)[0].currentViewers).toBe(INITIAL_VIEWER_COUNT)
  })
}

for (const path of [BROADCAST_PATH, PREVIEW_PATH])
  test(`a stream that cannot be loaded causes no endless loop of requests: ${path}`, async ({ page, startApp }) => {
    let requestCount = 0
    // Each response has a new URL, as with signed URLs.
    await page.route('**/getBroadCastInfo*', async (route) => {
      requestCount++
      const response = await route.fetch()
      const text = await response.text()
      await route.fulfill({ response, body: text.replace('index.m3u8', `index.m3u8?sign=${requestCount}`) })
    })
    await page.route('**/broadcast/*.m3u8*', (route) => route.fulfill({ status: 404 }))
    await startApp({ path, user: 'main' })
    await tap(page, '播放直播')
    await page.waitForTimeout(1500)
    expect(requestCount).toBeLessThan(8)
    await expect(getButton(page, '播放直播')).toBeVisible()
  })

test('a stream that stalls is replaced by a message until it is available again', async ({ page, startApp }) => {
  let isStreamAvailable = true
  await page.route('**/getBroadCastInfo*', async (route) => {
    const response = await route.fetch()
    const json = await response.json()
    json.data.status = isStreamAvailable
    await route.fulfill({ response, json })
  })
  await page.clock.install()
  await startApp({ path: BROADCAST_PATH, user: 'main' })
  await getVideo(page).evaluate((video) => Object.defineProperty(video, 'currentTime', { value: 5 }))
  isStreamAvailable = false
  await page.clock.runFor(120_000)
  await expect(getTopPage(page)).toContainText('正在等待直播画面')

  isStreamAvailable = true
  await page.clock.runFor(90_000)
  await expect(getVideo(page)).toBeVisible()
})

test('a lesson pauses when a broadcast opens, and a headset button cannot resume it', async ({ page, startApp }) => {
  await captureLessonAudio(page)
  await startApp({ path: '/pages/home/audioDetail/audioDetail?audioId=3003', user: 'main' })
  await tap(page, '播放音频')
  await expect.poll(() => isLessonPlaying(page)).toBe(true)
  await openLink(page, BROADCAST_PATH, `${INITIAL_VIEWER_COUNT + 1}人观看`)
  await expect.poll(() => readVideoProperty(page, 'currentTime')).toBeGreaterThan(0)
  expect(await isLessonPlaying(page)).toBe(false)

  await resumeLesson(page)
  const getState = async () => ({
    isLessonPlaying: await isLessonPlaying(page),
    isStreamPaused: await readVideoProperty(page, 'paused'),
  })
  await expect.poll(getState).toEqual({ isLessonPlaying: false, isStreamPaused: false })
})
