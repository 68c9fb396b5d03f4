/*
 * Plays four kinds of recordings in the real app and lets their addresses expire halfway. Requests
 * for the middle of the file are held back while the server's clock is moved on, and are then let
 * go, so that they fail. The player has to offer a button, and a tap on it has to continue from
 * the place reached before, not from the start.
 */
import { statSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { expect, test, type StartOptions } from '../support/app.ts'
import { tapAnywhere } from '../support/pageActions.ts'

/** Players ask for a recording piece by piece. Those of its middle wait for `morning`, when its address has run out. */
async function pieces(page: Page) {
  let morning = () => {}
  const night = new Promise<void>((done) => (morning = done))
  await page.route(/\/media\/.*\.webm/, async (route) => {
    const headers = route.request().headers()
    // A request without a range counts as one from the start.
    const from = Number(/bytes=(\d+)/.exec(headers.range ?? '')?.[1] ?? 0)
    const part = from / statSync(`server${new URL(route.request().url()).pathname}`).size
    if (part > 0.5 && part < 0.85) await night
    // Each answer is cut to 60,000 bytes, such as 0 to 59,999, so that the player has to keep
    // asking and can't load the whole file at once.
    await route.continue({ headers: { ...headers, range: `bytes=${from}-${from + 59_999}` } })
  })
  return morning
}

const filmAt = (page: Page) => page.locator('video').evaluate((film: HTMLVideoElement) => film.currentTime)
/**
 * Reads only the seconds, so it works within the first minute. If there is no text, the result is
 * NaN, which fails each comparison, and polling goes on.
 */
const soundAt = async (page: Page) =>
  Number(/^00:(\d+)/.exec((await page.getByLabel('音频播放进度').getAttribute('aria-valuetext')) ?? '')?.[1])

test.describe('a recording that is left overnight goes on at its place', () => {
  const recordings: Array<
    [what: string, start: StartOptions, at: typeof filmAt, buttons: { begin?: string; failed: string }]
  > = [
    [
      'a film',
      { path: '/pages/home/videodDetail/videodDetail?videoId=6002' },
      filmAt,
      { begin: '播放视频', failed: '重新播放' },
    ],
    [
      'a short video',
      { path: '/pages/home/swiperVideoList/SwiperVideoList', localStorage: { skip_videoList_videoId: 7005 } },
      filmAt,
      { failed: '播放' },
    ],
    ['a replay', { path: '/pages/live/replay?recordFileId=801' }, filmAt, { failed: '重试续播' }],
    [
      'a lesson',
      { path: '/pages/home/audioDetail/audioDetail?audioId=3026' },
      soundAt,
      { begin: '播放音频', failed: '播放音频' },
    ],
  ]
  for (const [what, how, at, { begin, failed }] of recordings)
    test(what, async ({ page, startApp, server }) => {
      test.slow()
      const morning = await pieces(page)
      await startApp({ ...how, user: 'learner' })
      if (begin) await tapAnywhere(page, begin)
      await expect.poll(() => at(page), { timeout: 20_000 }).toBeGreaterThan(2)
      const before = await at(page)
      // Eight hours later for the server only. This has to come before `morning()`, or the waiting
      // requests would still find a valid address.
      server.db.now = () => Date.now() + 8 * 3_600_000
      morning()
      const retry = page.getByRole('button', { name: failed, exact: true })
      await expect(retry).toBeVisible({ timeout: 30_000 })
      const place = Math.max(before, await at(page)) // a film that is lost stands at 0
      await retry.click()
      // More than a second past the old place shows that the recording is playing again, not just
      // standing there.
      await expect.poll(() => at(page), { timeout: 20_000 }).toBeGreaterThan(place + 1)
    })
})
