/**
 * Replays, which are recordings of class meetings. Most of them have a second URL, the copy, for when the first one
 * fails. `server/live/replays.ts` lists both.
 */

import { PLAYBACK_SOURCE } from '../../src/apis/records/meetingRecordings.ts'
import { getReplayProgress } from '../../server/live/replays.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { isLessonPlaying, pressHeadsetPlayButton, startLesson } from '../support/lessonAudio.ts'
import { getButton, getTopPage, openLink, tap, tapInPopup } from '../support/pageActions.ts'
import { getVideo, readVideoProperty } from './videoElement.ts'

const REPLAY_PATH = '/pages/live/replay?recordFileId=801'
const ACTIVITY_ID = 301

/**
 * The URL at the meeting service is broken, so the copy in the object store has to play. `activiteId` is the server's
 * spelling.
 */
const BROKEN_REPLAY_PATH = `/pages/live/replay?recordFileId=802&subject=班会&activiteId=${ACTIVITY_ID}`

test.use(WITHOUT_ANIMATIONS)

// After an error, the app creates a new player on Android. On iOS, the same player continues.
for (const os of ['android', 'ios'] as const) {
  test.describe(os, () => {
    test.use({ os })

    test('with a broken URL, the controls work for the copy, and the server is told how far the user has watched', async ({
      startApp,
      server,
      getToasts,
    }) => {
      test.slow() // The test waits for the video to load, to jump and to play on.
      const page = await startApp({ path: BROKEN_REPLAY_PATH, user: 'main' })
      await expect.poll(() => readVideoProperty(page, 'currentSrc')).toContain('recording.webm')

      await tap(page, '1x')
      await page.getByRole('menuitem', { name: '1.5x' }).click()
      await expect.poll(() => readVideoProperty(page, 'playbackRate')).toBe(1.5)

      // A tap on a paragraph of the transcript jumps to its time.
      await tap(page, /01:10/)
      const jumpTarget = 70
      // The video plays on after the jump.
      await expect.poll(() => readVideoProperty(page, 'currentTime')).toBeGreaterThan(jumpTarget + 1)
      expect(await getToasts()).toContain('已跳转到01:10')

      // The app reports the position when the user leaves.
      await tap(page, '回到首页')
      const expectedProgress = { activityId: ACTIVITY_ID, subject: '班会', playType: PLAYBACK_SOURCE.OBJECT_STORE }
      await expect.poll(() => getReplayProgress(server.db)).toMatchObject([expectedProgress])
      expect(getReplayProgress(server.db)[0].seconds).toBeGreaterThanOrEqual(jumpTarget)
    })
  })
}

test('a swipe down on the right half of the video lowers the volume', async ({ startApp }) => {
  const page = await startApp({ path: REPLAY_PATH, user: 'main' })
  await expect.poll(() => readVideoProperty(page, 'currentTime')).toBeGreaterThan(0)
  // A swipe over half of the height halves the volume.
  const { x, y, width, height } = (await getVideo(page).boundingBox())!
  await page.mouse.move(x + width * 0.75, y + height * 0.25)
  await page.mouse.down()
  await page.mouse.move(x + width * 0.75, y + height * 0.75, { steps: 3 })
  await page.mouse.up()
  await expect.poll(() => readVideoProperty(page, 'volume')).toBeCloseTo(0.5, 1)
})

test('without Wi-Fi, a replay pauses until the user allows it to use mobile data', async ({ startApp }) => {
  const page = await startApp({ path: REPLAY_PATH, user: 'main' })
  await expect.poll(() => readVideoProperty(page, 'currentTime')).toBeGreaterThan(0)
  await page.evaluate(() => window.phone!.setNetworkType!('4g'))
  await expect.poll(() => readVideoProperty(page, 'paused')).toBe(true)
  await tapInPopup(page, '继续播放')
  await expect.poll(() => readVideoProperty(page, 'paused')).toBe(false)
})

test('the transcript is loaded in parts while the user scrolls', async ({ startApp, server }) => {
  const page = await startApp({ path: REPLAY_PATH, user: 'main' })
  await expect(async () => {
    await getTopPage(page).getByRole('listitem').last().scrollIntoViewIfNeeded()
    await expect(getTopPage(page)).toContainText('没有更多了', { timeout: 500 })
  }).toPass()
  // Each request contains the number of paragraphs that are already loaded. The transcript has 45.
  const transcriptRequests = server.requests.filter(({ path }) => path.includes('transcripts'))
  expect(transcriptRequests.map(({ fields }) => fields.pid)).toEqual(['0', '20', '40'])
})

// These tests run on Android unless they say otherwise, so a new player plays the copy.
test('after an error in the middle, the copy continues at the same position', async ({ startApp }) => {
  const page = await startApp({ path: REPLAY_PATH, user: 'main' })
  await tap(page, /00:20/)
  // The replay has to play on for a moment, so that its position differs from the start of the paragraph.
  const errorPosition = 22
  await expect.poll(() => readVideoProperty(page, 'currentTime')).toBeGreaterThan(errorPosition)
  await getVideo(page).dispatchEvent('error')
  // The copy of this recording is the same file with another query.
  await expect.poll(() => readVideoProperty(page, 'currentSrc')).toContain('?copy')
  // While the new player is loading, the controls are hidden and the sound is off.
  await expect(getButton(page, '1x')).toBeVisible()
  await expect.poll(() => readVideoProperty(page, 'paused')).toBe(false)
  // Players don't seek to the exact position.
  expect(await readVideoProperty(page, 'currentTime')).toBeGreaterThan(errorPosition - 0.5)
  expect(await readVideoProperty(page, 'muted')).toBe(false)
})

test('a lesson pauses when a replay opens, and the replay pauses when a headset button resumes the lesson', async ({
  page,
  startApp,
}) => {
  await startLesson(page, startApp)
  await openLink(page, REPLAY_PATH)
  await expect.poll(() => readVideoProperty(page, 'currentTime')).toBeGreaterThan(0)
  expect(await isLessonPlaying(page)).toBe(false)

  await pressHeadsetPlayButton(page)
  const getState = async () => ({
    isLessonPlaying: await isLessonPlaying(page),
    isReplayPaused: await readVideoProperty(page, 'paused'),
  })
  await expect.poll(getState).toEqual({ isLessonPlaying: true, isReplayPaused: true })
})
