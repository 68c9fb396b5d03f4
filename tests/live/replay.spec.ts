import { getReplayStudies } from '../../server/live/replays.ts'
import { expect, test } from '../support/app.ts'
import { captureLessonAudio, isLessonPlaying, resumeLesson } from '../support/lessonAudio.ts'
import { getButton, getTopPage, openLink, tap, tapInDialog } from '../support/pageActions.ts'
import { getVideo, readVideoProperty } from './videoElement.ts'

/** Recordings of class meetings. */

const REPLAY_PATH = '/pages/live/replay?recordFileId=801'
/** The URL at the meeting service is broken, so the copy in the object store has to play. */
const BROKEN_REPLAY_PATH = '/pages/live/replay?recordFileId=802&subject=班会&activiteId=301'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

for (const os of ['android', 'ios'] as const) {
  test.describe(os, () => {
    test.use({ os })

    test('a replay with a broken URL plays its copy, which the user can control', async ({
      startApp,
      server,
      getToasts,
    }) => {
      test.slow()
      const page = await startApp({ path: BROKEN_REPLAY_PATH, user: 'main' })
      await expect.poll(() => readVideoProperty(page, 'currentSrc')).toContain('recording.webm')

      await tap(page, '1x')
      await page.getByRole('menuitem', { name: '1.5x' }).click()
      await expect.poll(() => readVideoProperty(page, 'playbackRate')).toBe(1.5)

      // A swipe down on the right half, over half of the height, halves the volume.
      const { x, y, width, height } = (await getVideo(page).boundingBox())!
      await page.mouse.move(x + width * 0.75, y + height * 0.25)
      await page.mouse.down()
      await page.mouse.move(x + width * 0.75, y + height * 0.75, { steps: 3 })
      await page.mouse.up()
      expect(await readVideoProperty(page, 'volume')).toBeCloseTo(0.5, 1)

      // A tap on a paragraph of the transcript jumps to its time.
      await tap(page, /01:10/)
      await page.evaluate(() => window.phone!.setNetworkType!('4g'))
      await tapInDialog(page, '继续播放')
      await expect.poll(() => readVideoProperty(page, 'currentTime')).toBeGreaterThan(71)
      expect(await getToasts()).toContain('已跳转到01:10')

      // The transcript has 45 paragraphs, which are loaded in three parts.
      await expect(async () => {
        await getTopPage(page).getByRole('listitem').last().scrollIntoViewIfNeeded()
        await expect(getTopPage(page)).toContainText('没有更多了', { timeout: 500 })
      }).toPass()
      const transcriptRequests = server.requests.filter(({ path }) => path.includes('transcripts'))
      expect(transcriptRequests.map(({ fields }) => fields.pid)).toEqual(['0', '20', '40'])

      // When the user leaves, the server is told how far they have watched the recording.
      await tap(page, '回到首页')
      const expectedStudy = { activityId: 301, subject: '班会', playType: 2 }
      await expect.poll(() => getReplayStudies(server.db)).toMatchObject([expectedStudy])
      expect(getReplayStudies(server.db)[0].seconds).toBeGreaterThanOrEqual(70)
    })
  })
}

test('after an error in the middle, the copy continues at the same position', async ({ startApp }) => {
  const page = await startApp({ path: REPLAY_PATH, user: 'main' })
  await tap(page, /00:20/)
  await expect.poll(() => readVideoProperty(page, 'currentTime')).toBeGreaterThan(20.5)
  await getVideo(page).dispatchEvent('error')
  await expect.poll(() => readVideoProperty(page, 'currentSrc')).toContain('?copy')
  await expect(getButton(page, '1x')).toBeVisible()
  await expect.poll(() => readVideoProperty(page, 'paused')).toBe(false)
  expect(await readVideoProperty(page, 'currentTime')).toBeGreaterThan(20)
  expect(await readVideoProperty(page, 'muted')).toBe(false)
})

test('a lesson pauses when a replay opens, and the replay pauses when a headset button resumes the lesson', async ({
  page,
  startApp,
}) => {
  await captureLessonAudio(page)
  await startApp({ path: '/pages/home/audioDetail/audioDetail?audioId=3003', user: 'main' })
  await tap(page, '播放音频')
  await expect.poll(() => isLessonPlaying(page)).toBe(true)
  await openLink(page, REPLAY_PATH, '00:20')
  await expect.poll(() => readVideoProperty(page, 'currentTime')).toBeGreaterThan(0)
  expect(await isLessonPlaying(page)).toBe(false)

  await resumeLesson(page)
  const getState = async () => ({
    isLessonPlaying: await isLessonPlaying(page),
    isReplayPaused: await readVideoProperty(page, 'paused'),
  })
  await expect.poll(getState).toEqual({ isLessonPlaying: true, isReplayPaused: true })
})
