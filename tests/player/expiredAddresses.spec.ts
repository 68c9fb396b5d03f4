/**
 * The addresses of recordings expire after some hours. If the user leaves a recording overnight, the phone can't load
 * the rest of it the next day. The app then fetches a new address and goes on at the same position.
 */

import { statSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { expect, test, type StartOptions } from '../support/app.ts'
import { getButtonAnywhere, tapButtonAnywhere } from '../support/pageActions.ts'

const CHUNK_BYTES = 60_000
const HOUR_MS = 3600_000

/**
 * Holds back the second half of each recording until the test calls the returned function. The end isn't held back,
 * because browsers need it before they start to play.
 */
async function holdSecondHalf(page: Page) {
  let release!: () => void
  const released = new Promise<void>((resolve) => {
    release = resolve
  })
  await page.route(/\/media\/.*\.webm/, async (route) => {
    const request = route.request()
    const headers = request.headers()
    const rangeStart = /bytes=(\d+)/.exec(headers.range ?? '')?.[1]
    const firstByte = Number(rangeStart ?? 0)
    const recording = statSync(`server${new URL(request.url()).pathname}`)
    /** 0 at the start of the recording, and 1 at its end. */
    const chunkPosition = firstByte / recording.size
    const isHeld = chunkPosition > 0.5 && chunkPosition < 0.85
    if (isHeld) await released
    // The browser would load the whole recording at once, so each response is limited to one chunk, as on a phone.
    await route.continue({ headers: { ...headers, range: `bytes=${firstByte}-${firstByte + CHUNK_BYTES - 1}` } })
  })
  return release
}

// These return the position in seconds.
const getVideoPosition = (page: Page) =>
  page.locator('video').evaluate((video: HTMLVideoElement) => Math.floor(video.currentTime))
async function getAudioPosition(page: Page) {
  const time = await page.getByLabel('音频播放进度').getAttribute('aria-valuetext')
  const [minutes, seconds] = (time ?? '').split(':').map((part) => Number.parseInt(part, 10))
  return minutes * 60 + seconds
}

interface Recording {
  description: string
  startOptions: StartOptions
  getPosition: typeof getVideoPosition
  /** The name of the button that starts the recording. Missing if it starts by itself. */
  startButton?: string
  /** The name of the button that appears when the recording can't go on. */
  retryButton: string
}

const recordings: Recording[] = [
  {
    description: 'a film',
    startOptions: { path: '/pages/home/videodDetail/videodDetail?videoId=6002' },
    getPosition: getVideoPosition,
    startButton: '播放视频',
    retryButton: '重新播放',
  },
  {
    description: 'a short video',
    startOptions: {
      path: '/pages/home/swiperVideoList/SwiperVideoList',
      localStorage: { skip_videoList_videoId: 7005 },
    },
    getPosition: getVideoPosition,
    retryButton: '播放',
  },
  {
    description: 'the recording of a live lesson',
    startOptions: { path: '/pages/live/replay?recordFileId=801' },
    getPosition: getVideoPosition,
    retryButton: '重试续播',
  },
  {
    description: 'an audio lesson',
    startOptions: { path: '/pages/home/audioDetail/audioDetail?audioId=3026' },
    getPosition: getAudioPosition,
    startButton: '播放音频',
    retryButton: '播放音频',
  },
]

for (const { description, startOptions, getPosition, startButton, retryButton } of recordings) {
  test(`${description} goes on at its position after its address has expired`, async ({ page, startApp, server }) => {
    test.slow() // the recording plays in real time
    const releaseSecondHalf = await holdSecondHalf(page)
    await startApp({ ...startOptions, user: 'learner' })
    if (startButton) await tapButtonAnywhere(page, startButton)
    /** Returns the positions that the recording has passed on the way. */
    async function waitUntilPlayedBeyond(seconds: number) {
      const positions: number[] = []
      async function readPosition() {
        positions.push(await getPosition(page))
        return positions.at(-1)
      }
      await expect.poll(readPosition, { timeout: 20_000, intervals: [200] }).toBeGreaterThan(seconds)
      return positions
    }
    await waitUntilPlayedBeyond(2)
    const positionBeforeExpiry = await getPosition(page)

    server.db.now = () => Date.now() + 8 * HOUR_MS
    releaseSecondHalf()
    await expect(getButtonAnywhere(page, retryButton)).toBeVisible({ timeout: 30_000 })
    // A video that has failed may have gone back to 0.
    const lastPosition = Math.max(positionBeforeExpiry, await getPosition(page))
    await tapButtonAnywhere(page, retryButton)
    const positions = await waitUntilPlayedBeyond(lastPosition + 1)
    expect(positions, 'a recording that starts over would pass its first second again').not.toContain(1)
  })
}
