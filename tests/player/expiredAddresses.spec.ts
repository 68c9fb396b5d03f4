import { statSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { expect, test, type StartOptions } from '../support/app.ts'
import { getButtonAnywhere, tapAnywhere } from '../support/pageActions.ts'

/**
 * The addresses of recordings expire after some hours. If the user leaves a recording overnight, the phone can't load the rest of
 * it the next day. The app then fetches a new address and goes on at the same position.
 */

const CHUNK_BYTES = 60_000
const HOUR_MS = 3600_000

/**
 * Phones load recordings in chunks. This function holds back the chunks of the second half, until the test calls the returned
 * function. The last chunks aren't held back, because phones need them before they start to play.
 */
async function holdSecondHalf(page: Page) {
  let release = () => {}
  const releaseSignal = new Promise<void>((resolve) => {
    release = resolve
  })
  await page.route(/\/media\/.*\.webm/, async (route) => {
    const request = route.request()
    const headers = request.headers()
    const firstByte = Number(/bytes=(\d+)/.exec(headers.range ?? '')?.[1] ?? 0)
    const recording = statSync(`server${new URL(request.url()).pathname}`)
    /** 0 at the start of the recording, and 1 at its end. */
    const chunkPosition = firstByte / recording.size
    const isAmongLastChunks = chunkPosition >= 0.85
    if (chunkPosition > 0.5 && !isAmongLastChunks) await releaseSignal
    await route.continue({ headers: { ...headers, range: `bytes=${firstByte}-${firstByte + CHUNK_BYTES - 1}` } })
  })
  return release
}

// These return the position in seconds.
const getVideoPosition = (page: Page) =>
  page.locator('video').evaluate((video: HTMLVideoElement) => Math.floor(video.currentTime))
async function getAudioPosition(page: Page) {
  const time = await page.getByLabel('音频播放进度').getAttribute('aria-valuetext')
  return Number(/^00:(\d+)/.exec(time ?? '')?.[1])
}

interface Recording {
  title: string
  start: StartOptions
  getPosition: typeof getVideoPosition
  /** The name of the button that starts the recording. Missing if it starts by itself. */
  startButton?: string
  /** The name of the button that appears when the recording can't go on. */
  retryButton: string
}

const recordings: Recording[] = [
  {
    title: 'a film',
    start: { path: '/pages/home/videodDetail/videodDetail?videoId=6002' },
    getPosition: getVideoPosition,
    startButton: '播放视频',
    retryButton: '重新播放',
  },
  {
    title: 'a short video',
    start: { path: '/pages/home/swiperVideoList/SwiperVideoList', localStorage: { skip_videoList_videoId: 7005 } },
    getPosition: getVideoPosition,
    retryButton: '播放',
  },
  {
    title: 'the recording of a live lesson',
    start: { path: '/pages/live/replay?recordFileId=801' },
    getPosition: getVideoPosition,
    retryButton: '重试续播',
  },
  {
    title: 'an audio lesson',
    start: { path: '/pages/home/audioDetail/audioDetail?audioId=3026' },
    getPosition: getAudioPosition,
    startButton: '播放音频',
    retryButton: '播放音频',
  },
]

for (const { title, start, getPosition, startButton, retryButton } of recordings) {
  test(`${title} goes on at its position after its address has expired`, async ({ page, startApp, server }) => {
    test.slow()
    const releaseSecondHalf = await holdSecondHalf(page)
    await startApp({ ...start, user: 'learner' })
    if (startButton) await tapAnywhere(page, startButton)
    const expectPositionAfter = (seconds: number) =>
      expect.poll(() => getPosition(page), { timeout: 20_000 }).toBeGreaterThan(seconds)
    await expectPositionAfter(2)
    const eveningPosition = await getPosition(page)

    server.db.now = () => Date.now() + 8 * HOUR_MS
    releaseSecondHalf()
    await expect(getButtonAnywhere(page, retryButton)).toBeVisible({ timeout: 30_000 })
    // A video that has failed may have gone back to 0.
    const lastPosition = Math.max(eveningPosition, await getPosition(page))
    await tapAnywhere(page, retryButton)
    await expectPositionAfter(lastPosition + 1)
  })
}
