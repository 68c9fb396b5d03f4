/** For tests in which a user listens to a lesson, and opens other pages meanwhile. */

import type { Page } from '@playwright/test'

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

/** Continues the lesson without a tap in the app, as with the button of a headset. */
export const resumeLesson = (page: Page) => page.evaluate(() => (window as WindowWithLesson).lessonAudio!.play())
