/** Lessons: how students read, watch and listen to them, and what completes them. */

import type { Page } from '@playwright/test'
import { findPeriod } from '../../server/database/programme/periods.ts'
import { expect, test } from '../support/app.ts'
import { createDeferred } from '../support/deferred.ts'
import { expectText, getButton, getSentFields, getTopPage, setAppVisibility, tap } from '../support/pageActions.ts'
import { COURSE_MAP_PATH, getLessonPath } from './pagePaths.ts'
import { CONTENT, CURRENT_PERIOD_ID, ONBOARDING_FINISHED } from './seedData.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const COURSE_MAP_OPTIONS = { path: COURSE_MAP_PATH, user: 'main', localStorage: ONBOARDING_FINISHED } as const
/** Shows the lessons of day 7 on the course map. Those of day 8, which is today, are shown from the start. */
const DAY_7_BUTTON = /^第7学习日/

/** Opens an article of day 7. Its recording plays in the shared player, which the whole app uses. */
const ARTICLE_BUTTON = /^去学习：考砸了/
/** Opens a lesson of day 8. Its recording plays in an audio element of the lesson page. */
const AUDIO_LESSON_BUTTON = /^去学习：放学后/

/** The text below the content of a lesson. */
const END_OF_LESSON = '本节内容到这里'

test('a lesson made of pictures has to be scrolled to its end after the pictures have loaded', async ({
  startApp,
  server,
  page,
}) => {
  const pictures = ['talk', 'family', 'nature'].map((topic) => `<img src="/static/cover/${topic}-2.png?delayed">`)
  server.overrideNextResponse('practiceCourseDetail', { data: { title: '三张图', content: pictures.join('') } })
  const { promise: picturesReleased, resolve: releasePictures } = createDeferred()
  await page.route('**/*?delayed', async (route) => {
    await picturesReleased
    await route.continue()
  })

  // Any lesson will do, because its content is replaced. Without the pictures, its end is on screen at once.
  await startApp({ path: getLessonPath(CONTENT.audioLessonOfDay8), user: 'main' })
  const end = page.getByText(END_OF_LESSON)
  await expect(end).toBeInViewport()
  await expect(getButton(page, '阅读到末尾后可完成')).toBeDisabled()

  releasePictures()
  await expect(end).not.toBeInViewport()
  await expect(getButton(page, '阅读到末尾后可完成')).toBeDisabled()
  await end.evaluate((element) => element.scrollIntoView({ block: 'center' }))
  await expect(getButton(page, '完成本节学习')).toBeEnabled()
})

const MEDIA = [
  { media: 'audio', lesson: CONTENT.audioLessonOfDay8, files: /\.(webm|mp3)/, retryButton: '重新加载' },
  { media: 'video', lesson: CONTENT.videoOfDay8, files: /\.(webm|mp4|m3u8)/, retryButton: '重新播放' },
]
for (const { media, lesson, files, retryButton } of MEDIA) {
  test(`if the ${media} can't be loaded, the text is still shown, and the ${media} can be loaded again`, async ({
    startApp,
    page,
  }) => {
    const SOME_TEXT = /\S{10}/
    await page.route(files, (route) => route.abort())
    await startApp({ path: getLessonPath(lesson), user: 'main' })
    await expect(getButton(page, retryButton)).toBeVisible()
    await expect(getTopPage(page).locator('.rich')).toContainText(SOME_TEXT)
    await page.unroute(files)
    await tap(page, retryButton)
    await expect(getButton(page, retryButton)).toBeHidden()
  })
}

test('the recording of an article stops when another page opens, and later continues at the same position', async ({
  startApp,
}) => {
  const page = await startApp(COURSE_MAP_OPTIONS)
  const slider = getTopPage(page).getByRole('slider')
  const AT_START = /^00:00/
  const AFTER_TWO_SECONDS = /^00:0[2-9]/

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
    await expect(slider).toHaveAttribute('aria-valuetext', AT_START)
    await tap(page, '播放音频')
    // A recording that starts from the beginning needs two seconds to get there, which is longer than this timeout.
    await expect(slider).toHaveAttribute('aria-valuetext', AFTER_TWO_SECONDS, { timeout: 1500 })
  })
})

/**
 * Replaces the lock screen's buttons for media, which a test can't press. Returns a function that does what they would
 * do. Call this before the app starts.
 */
async function mockLockScreen(page: Page) {
  await page.addInitScript(() => {
    const handlers: Record<string, MediaSessionActionHandler | null> = {}
    navigator.mediaSession.setActionHandler = (action, handler) => {
      handlers[action] = handler
    }
    const pressOnLockScreen = (action: MediaSessionAction) => handlers[action]?.({ action })
    Object.assign(window, { pressOnLockScreen })
  })
  return (button: 'play' | 'pause') => page.evaluate(`pressOnLockScreen('${button}')`)
}

test('the recording of an audio lesson can be controlled on the lock screen until another page opens', async ({
  startApp,
  server,
  page,
}) => {
  // The lesson gets homework, because the page for writing it will cover the lesson.
  const { contentId } = CONTENT.audioLessonOfDay8
  const lesson = findPeriod(server.db, CURRENT_PERIOD_ID)!.contentItems.find(({ id }) => id === contentId)!
  lesson.hasHomework = true

  const pressOnLockScreen = await mockLockScreen(page)
  const audio = page.locator('audio')
  const isPlaying = () => audio.evaluate((element: HTMLAudioElement) => !element.paused)
  await startApp(COURSE_MAP_OPTIONS)

  await test.step('At first, the shared player uses the lock screen', async () => {
    await tap(page, DAY_7_BUTTON)
    await tap(page, ARTICLE_BUTTON)
    await tap(page, '播放音频')
    await expect(getButton(page, '暂停音频')).toBeVisible()
    await page.goBack()
  })

  await test.step('The progress of the audio lesson is reported while the app is in the background', async () => {
    await tap(page, AUDIO_LESSON_BUTTON)
    await audio.evaluate((element: HTMLAudioElement) => element.play())
    await setAppVisibility(page, 'hidden')
    const hasReportedPlayback = () =>
      getSentFields(server, `${contentId}/media-progress`).some(({ playbackState }) => playbackState === 'PLAYING')
    // The app sends a report every five seconds.
    await expect.poll(hasReportedPlayback, { timeout: 10_000 }).toBe(true)
  })

  await test.step('The lock screen now controls the audio lesson', async () => {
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

test('a video and all kinds of audio complete their lessons when they end', async ({ startApp, server }) => {
  test.slow()
  const SPEED = 16
  const page = await startApp(COURSE_MAP_OPTIONS)
  const closeCompletedLesson = async () => {
    await tap(page, '知道了') // closes the message that the lesson is completed
    await tap(page, '返回')
  }

  await test.step('A video completes its lesson', async () => {
    const currentDay = page.locator('[aria-current="date"]')
    await expect(currentDay).toBeInViewport()
    await tap(page, /^去学习：晚安仪式/)
    await tap(page, '播放视频')
    await page.locator('video').evaluate((video: HTMLVideoElement, speed) => {
      video.playbackRate = speed
    }, SPEED)
    await closeCompletedLesson()
  })

  // For audio, the server only counts as many seconds as can be played in the time between two reports. So the server's
  // clock has to run faster, too. For videos, the server relies on the app.
  const startedAt = Date.now()
  server.db.now = () => startedAt + (Date.now() - startedAt) * SPEED
  await page.evaluate((speed) => {
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = function () {
      this.defaultPlaybackRate = speed
      this.playbackRate = speed
      return play.call(this)
    }
  }, SPEED)

  const playAudioElement = () =>
    getTopPage(page)
      .locator('audio')
      .evaluate((audio: HTMLAudioElement) => audio.play())
  const AUDIO_LESSONS = [
    { button: AUDIO_LESSON_BUTTON, playAudio: playAudioElement },
    { button: /^去学习：把“快点”/, playAudio: playAudioElement },
    { button: ARTICLE_BUTTON, playAudio: () => tap(page, '播放音频') },
  ]
  await tap(page, DAY_7_BUTTON)
  for (const { button, playAudio } of AUDIO_LESSONS) {
    await test.step(`Audio completes the lesson ${button}`, async () => {
      await tap(page, button)
      await expectText(page, '完整收听后再完成本节')
      await playAudio()
      await closeCompletedLesson()
    })
  }
  await expect(getButton(page, /^查看已完成内容：(晚安|放学后|把“快点”|考砸了)/)).toHaveCount(4)
})
