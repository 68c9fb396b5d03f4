/** How students listen to lessons or watch them, and complete them that way. */

import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getButton, getSentFields, getTopPage, setAppVisibility, tap } from '../support/pageActions.ts'
import { COURSE_MAP_PATH, getLessonPath } from './pagePaths.ts'
import { CONTENT, getStudentItem, ONBOARDING_FINISHED } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

const COURSE_MAP_OPTIONS = { path: COURSE_MAP_PATH, user: 'main', localStorage: ONBOARDING_FINISHED } as const

/** Shows the lessons of day 7 on the course map. Those of day 8, which is today, are shown from the start. */
const DAY_7_BUTTON = /^第7学习日/

/** Opens an article of day 7. Its recording plays in the shared player, which the whole app uses. */
const ARTICLE_BUTTON = /^去学习：考砸了/

/** Opens a lesson of day 8. Its recording plays in an audio element of the lesson page. */
const AUDIO_LESSON_BUTTON = /^去学习：放学后/

/** Starts the recording in the audio element of a lesson page. */
const playAudioElement = (page: Page) =>
  getTopPage(page)
    .locator('audio')
    .evaluate((audio: HTMLAudioElement) => audio.play())

test('the recording of an article stops when another page opens, and later continues at the same position', async ({
  startApp,
}) => {
  const page = await startApp(COURSE_MAP_OPTIONS)
  const slider = getTopPage(page).getByRole('slider')
  const AT_START = /^00:00/
  const AFTER_TWO_SECONDS = /^00:(0[2-9]|[1-5]\d)/

  await test.step('The recording stops when the student opens the homework', async () => {
    await tap(page, DAY_7_BUTTON)
    await tap(page, ARTICLE_BUTTON)
    await tap(page, '播放音频')
    await expect(slider).toHaveAttribute('aria-valuetext', AFTER_TWO_SECONDS)
    await tap(page, /^继续填写：/)
    await page.goBack()
    await expect(getButton(page, '播放音频')).toBeVisible()
  })

  await test.step('The recording continues at the same position after the lesson was closed', async () => {
    await tap(page, '播放音频')
    await page.goBack()
    await tap(page, ARTICLE_BUTTON)
    // The player only moves to the earlier position when the student starts it.
    await expect(slider).toHaveAttribute('aria-valuetext', AT_START)
    await tap(page, '播放音频')
    // A recording that starts from the beginning needs two seconds to get there, which is longer than this timeout.
    await expect(slider).toHaveAttribute('aria-valuetext', AFTER_TWO_SECONDS, { timeout: 1500 })
  })
})

test('the progress of an audio lesson is reported while the app is in the background', async ({ startApp, server }) => {
  const lesson = CONTENT.audioLessonOfDay8
  const page = await startApp({ path: getLessonPath(lesson), user: 'main' })
  await playAudioElement(page)
  await setAppVisibility(page, 'hidden')
  const hasReportedPlayback = () =>
    getSentFields(server, `${lesson.contentId}/media-progress`).some(({ playbackState }) => playbackState === 'PLAYING')
  // The app sends a report every five seconds.
  await expect.poll(hasReportedPlayback, { timeout: 10_000 }).toBe(true)
})

type LockScreenButton = 'play' | 'pause'
type WindowWithLockScreen = Window & { pressOnLockScreen(button: LockScreenButton): void }

/**
 * Replaces the lock screen's buttons for media, which a test can't press. Returns a function that simulates a press.
 * Call this before the app starts.
 */
async function mockLockScreen(page: Page) {
  await page.addInitScript(() => {
    const handlers: Record<string, MediaSessionActionHandler | null> = {}
    navigator.mediaSession.setActionHandler = (action, handler) => {
      handlers[action] = handler
    }
    const pressOnLockScreen = (action: LockScreenButton) => handlers[action]?.({ action })
    Object.assign(window, { pressOnLockScreen })
  })
  return (button: LockScreenButton) =>
    page.evaluate((name) => (window as unknown as WindowWithLockScreen).pressOnLockScreen(name), button)
}

test('the recording of an audio lesson can be controlled on the lock screen until another page opens', async ({
  startApp,
  server,
  page,
}) => {
  // The lesson gets homework, because the page for writing it will cover the lesson.
  getStudentItem(server.db, CONTENT.audioLessonOfDay8).contentItem.hasHomework = true

  const pressOnLockScreen = await mockLockScreen(page)
  const isPlaying = () => page.locator('audio').evaluate((audio: HTMLAudioElement) => !audio.paused)
  await startApp(COURSE_MAP_OPTIONS)

  await test.step('At first, the shared player uses the lock screen', async () => {
    await tap(page, DAY_7_BUTTON)
    await tap(page, ARTICLE_BUTTON)
    await tap(page, '播放音频')
    await expect(getButton(page, '暂停音频')).toBeVisible()
    await page.goBack()
  })

  await test.step('The lock screen controls the audio lesson as soon as that plays', async () => {
    await tap(page, AUDIO_LESSON_BUTTON)
    await playAudioElement(page)
    await setAppVisibility(page, 'hidden')
    await pressOnLockScreen('pause')
    expect(await isPlaying()).toBe(false)
    await pressOnLockScreen('play')
    await setAppVisibility(page, 'visible')
    expect(await isPlaying()).toBe(true)
  })

  await test.step('While the homework covers the lesson, the recording has stopped and cannot be started', async () => {
    await tap(page, /作业$/)
    await expect.poll(isPlaying).toBe(false)
    await pressOnLockScreen('play')
    expect(await isPlaying()).toBe(false)
  })

  await test.step('The lock screen shows nothing after the lesson was closed', async () => {
    await page.goBack()
    await page.goBack()
    await expect.poll(() => page.evaluate(() => navigator.mediaSession.metadata)).toBeNull()
  })
})

/** The tests that play whole lessons do so this many times as fast. */
const SPEED = 16

/** Waits for the message that the lesson is completed, and returns to the course map. */
async function closeCompletedLesson(page: Page) {
  await tap(page, '知道了')
  await tap(page, '返回')
}

test('a video completes its lesson when it ends', async ({ startApp }) => {
  const page = await startApp(COURSE_MAP_OPTIONS)
  await tap(page, /^去学习：晚安仪式/)
  await tap(page, '播放视频')
  await page.locator('video').evaluate((video: HTMLVideoElement, speed) => {
    video.playbackRate = speed
  }, SPEED)
  await closeCompletedLesson(page)
  await expect(getButton(page, /^查看已完成内容：晚安仪式/)).toBeVisible()
})

/**
 * Makes all audio play faster. The server only counts as many seconds as can be played in the time between two reports,
 * so its clock has to run faster, too.
 */
async function speedUpAudio(page: Page, db: Database) {
  const startedAt = Date.now()
  db.now = () => startedAt + (Date.now() - startedAt) * SPEED
  await page.evaluate((speed) => {
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = function () {
      this.defaultPlaybackRate = speed
      this.playbackRate = speed
      return play.call(this)
    }
  }, SPEED)
}

const AUDIO_LESSONS = [
  { resourceType: 'COURSE', title: '放学后', playRecording: playAudioElement },
  { resourceType: 'AUDIO', title: '把“快点”', playRecording: playAudioElement },
  { resourceType: 'IMG_TEXT', title: '考砸了', playRecording: (page: Page) => tap(page, '播放音频') },
]
for (const { resourceType, title, playRecording } of AUDIO_LESSONS) {
  test(`a lesson of the type ${resourceType} is completed when its recording ends`, async ({ startApp, server }) => {
    const page = await startApp(COURSE_MAP_OPTIONS)
    await speedUpAudio(page, server.db)
    await tap(page, DAY_7_BUTTON)
    await tap(page, new RegExp(`^去学习：${title}`))
    await expectText(page, '完整收听后再完成本节')
    await playRecording(page)
    await closeCompletedLesson(page)
    await expect(getButton(page, new RegExp(`^查看已完成内容：${title}`))).toBeVisible()
  })
}
