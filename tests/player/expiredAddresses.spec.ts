/**
 * The addresses of recordings expire after some hours. If the user leaves a recording overnight, the phone can't load
 * the rest of it the next day. The app then fetches a new address and resumes at the same position.
 */

import { statSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { expect, test, type StartOptions } from '../support/app.ts'
import { getButtonOnScreen, tapOnScreen } from '../support/pageActions.ts'

/** The browser would load a whole recording at once, so each response is limited to this size, as on a phone. */
const CHUNK_BYTES = 60_000
const HOUR_MS = 3_600_000

/**
 * The part of each recording that is held back, as shares of its length. The end isn't held back, because browsers need
 * it before they start to play.
 */
const HELD_PART = { from: 0.5, to: 0.85 }

/** Holds back a part of each recording until the test calls the returned function. */
async function holdBackLaterPart(page: Page) {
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
    const isHeld = chunkPosition > HELD_PART.from && chunkPosition < HELD_PART.to
    if (isHeld) await released
    await route.continue({ headers: { ...headers, range: `bytes=${firstByte}-${firstByte + CHUNK_BYTES - 1}` } })
  })
  return release
}

const getVideoSeconds = (page: Page) =>
  page.locator('video').evaluate((video: HTMLVideoElement) => Math.floor(video.currentTime))
async function getAudioSeconds(page: Page) {
  const time = await page.getByLabel('音频播放进度').getAttribute('aria-valuetext')
  const [minutes, seconds] = (time ?? '').split(':').map((part) => Number.parseInt(part, 10))
  return minutes * 60 + seconds
}

interface Recording {
  description: string
  startOptions: StartOptions
  /** Returns the position in seconds. */
  getPosition(page: Page): Promise<number>
  /** The name of the button that starts the recording. Missing if it starts by itself. */
  startButton?: string
  /** The name of the button that appears when the recording can't go on. */
  retryButton: string
}

const recordings: Recording[] = [
  {
    description: 'a film',
    startOptions: { path: '/pages/home/videodDetail/videodDetail?videoId=6002' },
    getPosition: getVideoSeconds,
    startButton: '播放视频',
    retryButton: '重新播放',
  },
  {
    description: 'a short video',
    startOptions: {
      path: '/pages/home/swiperVideoList/SwiperVideoList',
      localStorage: { skip_videoList_videoId: 7005 }, // the list opens at this video
    },
    getPosition: getVideoSeconds,
    retryButton: '播放',
  },
  {
    description: 'the recording of a live lesson',
    startOptions: { path: '/pages/live/replay?recordFileId=801' },
    getPosition: getVideoSeconds,
    retryButton: '重试续播',
  },
  {
    description: 'an audio lesson',
    startOptions: { path: '/pages/home/audioDetail/audioDetail?audioId=3026' },
    getPosition: getAudioSeconds,
    startButton: '播放音频',
    retryButton: '播放音频',
  },
]

/** Waits until the recording has passed this position. Returns all positions that it had on the way, in seconds. */
async function watchUntilBeyond(seconds: number, getPosition: () => Promise<number>): Promise<number[]> {
  const positions: number[] = []
  async function readPosition() {
    positions.push(await getPosition())
    return positions.at(-1)
  }
  await expect.poll(readPosition, { timeout: 20_000, intervals: [200] }).toBeGreaterThan(seconds)
  return positions
}

for (const { description, startOptions, getPosition, startButton, retryButton } of recordings) {
  test(`${description} resumes at its position after its address has expired`, async ({ page, startApp, server }) => {
    test.slow() // the recording plays in real time
    const releaseLaterPart = await holdBackLaterPart(page)
    await startApp({ ...startOptions, user: 'learner' })
    if (startButton) await tapOnScreen(page, startButton)
    await watchUntilBeyond(2, () => getPosition(page))
    const positionBeforeExpiry = await getPosition(page)

    server.db.now = () => Date.now() + 8 * HOUR_MS
    releaseLaterPart()
    await expect(getButtonOnScreen(page, retryButton)).toBeVisible({ timeout: 30_000 })
    // A video that has failed may have gone back to 0.
    const lastPosition = Math.max(positionBeforeExpiry, await getPosition(page))
    await tapOnScreen(page, retryButton)
    const positions = await watchUntilBeyond(lastPosition + 1, () => getPosition(page))
    expect(positions, 'a recording that starts over would pass its first second again').not.toContain(1)
  })
}
