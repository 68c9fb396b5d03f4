/*
 * Helpers for browser tests that reach into an embedded web page, confirm sharing and follow
 * sounds. The sound helpers depend on `window.lastSound`, which stays unset unless `watchSounds`
 * ran before the app started.
 */
import type { Page } from '@playwright/test'
import { expect } from '../support/app.ts'
import { getTopPage } from '../support/pageActions.ts'

export const web = (page: Page) => getTopPage(page).frameLocator('iframe')
export const confirmShare = (page: Page) => page.getByRole('button', { name: '确认分享' }).click()

declare global {
  interface Window {
    lastSound?: HTMLMediaElement
  }
}

/** Sounds stand in no document; call it before the app starts. */
export const watchSounds = (page: Page) =>
  page.addInitScript(() => {
    const { play } = HTMLMediaElement.prototype
    // This can't be an arrow function, because `this` must be the element being played.
    HTMLMediaElement.prototype.play = function () {
      window.lastSound = this
      return play.call(this)
    }
  })

export const isSounding = (page: Page) =>
  page.evaluate(() => Boolean(window.lastSound && !window.lastSound.paused && window.lastSound.currentTime > 0))

export async function hearToEnd(page: Page) {
  await expect.poll(() => isSounding(page)).toBe(true)
  await page.evaluate(() => {
    // A sound of 10 s continues at 9.8 s, so it still ends by playing.
    window.lastSound!.currentTime = window.lastSound!.duration - 0.2
  })
}
