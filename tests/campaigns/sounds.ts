/**
 * Functions for browser tests about sounds. The app plays sounds without adding an element to the document, so tests
 * can't find them there.
 */

import type { Page } from '@playwright/test'
import { expect } from '../support/app.ts'

declare global {
  interface Window {
    /** The sound that has started last. */
    lastSound?: HTMLMediaElement
  }
}

/** Makes the sounds of the app available to the functions below. Call this before the app starts. */
export const captureSounds = (page: Page) =>
  page.addInitScript(() => {
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = function () {
      window.lastSound = this
      return play.call(this)
    }
  })

export const isSoundPlaying = (page: Page) =>
  page.evaluate(() => Boolean(window.lastSound && !window.lastSound.paused && window.lastSound.currentTime > 0))

/** Waits until the sound is playing, and skips to its end. */
export async function skipToSoundEnd(page: Page) {
  await expect.poll(() => isSoundPlaying(page)).toBe(true)
  await page.evaluate(() => {
    window.lastSound!.currentTime = window.lastSound!.duration - 0.2
  })
}
