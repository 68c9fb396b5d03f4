/** Plays a lesson in browser tests, and finds out whether it is still playing on other pages. */

import { expect, type Page } from '@playwright/test'
import type { StartOptions } from './app.ts'
import { tap } from './pageActions.ts'

type WindowWithLesson = Window & { lessonAudio?: HTMLMediaElement }

/**
 * Makes the lesson's audio element available to the functions below, because it isn't in the document. Call this before
 * the app starts. The first audio that plays counts as the lesson. It starts again at its end, so that it lasts until
 * the end of the test.
 */
export const captureLessonAudio = (page: Page) =>
  page.addInitScript(() => {
    const { play } = HTMLMediaElement.prototype
    HTMLAudioElement.prototype.play = function (this: HTMLAudioElement) {
      const testWindow = window as WindowWithLesson
      testWindow.lessonAudio ??= Object.assign(this, { loop: true })
      return play.call(this)
    }
  })

export const isLessonPlaying = (page: Page) =>
  page.evaluate(() => (window as WindowWithLesson).lessonAudio?.paused === false)

/** Starts the app with the page of a lesson, and plays the lesson. */
export async function startLesson(page: Page, startApp: (options: StartOptions) => Promise<Page>) {
  await captureLessonAudio(page)
  await startApp({ path: '/pages/home/audioDetail/audioDetail?audioId=3003', user: 'main' })
  await tap(page, '播放音频')
  await expect.poll(() => isLessonPlaying(page)).toBe(true)
}

/** Simulates the play button of a headset, which starts the lesson again. The app may pause it immediately. */
export const pressHeadsetPlayButton = (page: Page) =>
  page.evaluate(() => (window as WindowWithLesson).lessonAudio!.play())
