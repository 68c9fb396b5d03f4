import { findPeriod } from '../../server/database/programme/periods.ts'
import { expect, test } from '../support/app.ts'
import { expectText, getButton, getSentFields, getTopPage, setAppVisibility, tap } from '../support/pageActions.ts'
import { CONTENT, COURSE_MAP_PATH, CURRENT_PERIOD_ID, getLessonPath, ONBOARDING_FINISHED } from './seedData.ts'

/** Lessons: how students read, watch and listen to them, and what completes them. */

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const COURSE_MAP = { path: COURSE_MAP_PATH, user: 'main', localStorage: ONBOARDING_FINISHED } as const
const END_OF_LESSON = '本节内容到这里'

/** An article with pictures. The app's player, which also works on other pages, plays its recording. */
const ILLUSTRATED_LESSON = /^去学习：考砸了/
/** A lesson whose own page plays the recording. */
const AUDIO_LESSON = /^去学习：放学后/

test('a lesson made of pictures can be completed after they have loaded and the student has scrolled to the end', async ({
  startApp,
  server,
  page,
}) => {
  const pictures = ['talk', 'family', 'nature'].map((topic) => `<img src="/static/cover/${topic}-2.png?delayed">`)
  server.overrideResponse('practiceCourseDetail', { data: { title: '三张图', content: pictures.join('') } })
  let loadPictures = () => {}
  const untilPicturesLoad = new Promise<void>((resolve) => {
    loadPictures = resolve
  })
  await page.route('**/*?delayed', async (route) => {
    await untilPicturesLoad
    await route.continue()
  })

  // Without the pictures, the end of the lesson is on screen at once.
  await startApp({ path: getLessonPath(CONTENT.audioLessonOfDay8), user: 'main' })
  const end = page.getByText(END_OF_LESSON)
  await expect(end).toBeInViewport()
  await expect(getButton(page, '阅读到末尾后可完成')).toBeDisabled()

  loadPictures()
  await expect(end).not.toBeInViewport()
  await expect(getButton(page, '阅读到末尾后可完成')).toBeDisabled()
  await end.evaluate((element) => element.scrollIntoView({ block: 'center' }))
  await expect(getButton(page, '完成本节学习')).toBeEnabled()
})

for (const { media, lesson, files, retryButton } of [
  { media: 'audio', lesson: CONTENT.audioLessonOfDay8, files: /\.(webm|mp3)/, retryButton: '重新加载' },
  { media: 'video', lesson: CONTENT.videoOfDay8, files: /\.(webm|mp4|m3u8)/, retryButton: '重新播放' },
]) {
  test(`if the ${media} can't be loaded, the text is still shown, and the ${media} can be loaded again`, async ({
    startApp,
    page,
  }) => {
    await page.route(files, (route) => route.abort())
    await startApp({ path: getLessonPath(lesson), user: 'main' })
    await expect(getButton(page, retryButton)).toBeVisible()
    await expect(getTopPage(page).locator('.rich')).toContainText(/\S{10}/)
    await page.unroute(files)
    await tap(page, retryButton)
    await expect(getButton(page, retryButton)).toBeHidden()
  })
}

test('the audio of a lesson stops when another page opens, and later continues at the same position', async ({
  startApp,
  page,
}) => {
  const slider = getTopPage(page).getByRole('slider')
  const AT_START = /^00:00/
  const AFTER_TWO_SECONDS = /^00:0[2-9]/

  await startApp(COURSE_MAP)
  await tap(page, /^第7学习日/)
  await tap(page, ILLUSTRATED_LESSON)
  await tap(page, '播放音频')
  await expect(slider).toHaveAttribute('aria-valuetext', AFTER_TWO_SECONDS)
  await tap(page, /^继续填写：/)
  await page.goBack()
  await expect(getButton(page, '播放音频')).toBeVisible()

  await tap(page, '播放音频')
  await page.goBack()
  await tap(page, ILLUSTRATED_LESSON)
  await expect(slider).toHaveAttribute('aria-valuetext', AT_START)
  await tap(page, '播放音频')
  // Within this time, a recording that starts from the beginning can't get there.
  await expect(slider).toHaveAttribute('aria-valuetext', AFTER_TWO_SECONDS, { timeout: 1500 })
})

test("the audio of a lesson's own page can be controlled on the lock screen until another page opens", async ({
  startApp,
  server,
  page,
}) => {
  const { contentId } = CONTENT.audioLessonOfDay8
  findPeriod(server.db, CURRENT_PERIOD_ID)!.contentItems.find(({ id }) => id === contentId)!.hasHomework = true
  await page.addInitScript(() => {
    const lockScreenButtons: Record<string, MediaSessionActionHandler | null> = {}
    navigator.mediaSession.setActionHandler = (name, handler) => {
      lockScreenButtons[name] = handler
    }
    const pressOnLockScreen = (action: MediaSessionAction) => lockScreenButtons[action]!({ action })
    Object.assign(window, { pressOnLockScreen })
  })
  const pressOnLockScreen = (button: 'play' | 'pause') => page.evaluate(`pressOnLockScreen('${button}')`)
  const audio = page.locator('audio')
  const isPlaying = () => audio.evaluate((element: HTMLAudioElement) => !element.paused)

  await startApp(COURSE_MAP)
  // Before that, the app's own player has used the lock screen.
  await tap(page, /^第7学习日/)
  await tap(page, ILLUSTRATED_LESSON)
  await tap(page, '播放音频')
  await expect(getButton(page, '暂停音频')).toBeVisible()
  await page.goBack()

  await tap(page, AUDIO_LESSON)
  await audio.evaluate((element: HTMLAudioElement) => element.play())
  await setAppVisibility(page, 'hidden')
  const hasReportedPlayback = () =>
    getSentFields(server, `${contentId}/media-progress`).some(({ playbackState }) => playbackState === 'PLAYING')
  await expect.poll(hasReportedPlayback, { timeout: 10_000 }).toBe(true)
  await pressOnLockScreen('pause')
  expect(await isPlaying()).toBe(false)
  await pressOnLockScreen('play')
  await setAppVisibility(page, 'visible')
  expect(await isPlaying()).toBe(true)

  await tap(page, /作业$/)
  await expect.poll(isPlaying).toBe(false)
  await pressOnLockScreen('play')
  expect(await isPlaying()).toBe(false)

  await page.goBack()
  await page.goBack()
  const getLockScreenContent = () => page.evaluate(() => navigator.mediaSession.metadata)
  await expect.poll(getLockScreenContent).toBeNull()
})

test('a video and all kinds of audio complete their lessons when they end', async ({ startApp, server }) => {
  test.slow()
  const SPEED = 16
  const page = await startApp(COURSE_MAP)
  await expect(page.locator('[aria-current="date"]')).toBeInViewport()
  await tap(page, /^去学习：晚安仪式/)
  await tap(page, '播放视频')
  await page.locator('video').evaluate((video: HTMLVideoElement, speed) => {
    video.playbackRate = speed
  }, SPEED)
  await tap(page, '知道了')
  await tap(page, '返回')

  // The server only counts as much of a recording as can be played in the time between two reports. So its clock runs
  // faster, too.
  const startedAt = Date.now()
  server.db.now = () => startedAt + (Date.now() - startedAt) * SPEED
  await page.evaluate((speed) => {
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = function () {
      this.defaultPlaybackRate = this.playbackRate = speed
      return play.call(this)
    }
  }, SPEED)
  const playAudioOfPage = () =>
    getTopPage(page)
      .locator('audio')
      .evaluate((audio: HTMLAudioElement) => audio.play())

  await tap(page, /^第7学习日/)
  for (const { lesson, playAudio } of [
    { lesson: AUDIO_LESSON, playAudio: playAudioOfPage },
    { lesson: /^去学习：把“快点”/, playAudio: playAudioOfPage },
    { lesson: ILLUSTRATED_LESSON, playAudio: () => tap(page, '播放音频') },
  ]) {
    await tap(page, lesson)
    await expectText(page, '完整收听后再完成本节')
    await playAudio()
    await tap(page, '知道了')
    await tap(page, '返回')
  }
  await expect(getButton(page, /^查看已完成内容：(晚安|放学后|把“快点”|考砸了)/)).toHaveCount(4)
})
