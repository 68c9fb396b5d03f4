import type { Page } from '@playwright/test'
import { expect } from './app.ts'
import { getTopPage } from './pageActions.ts'

/** A member who listens to a lesson while they go through the app. */

type Listening = Window & { lesson?: HTMLMediaElement }

/** The lesson's sound is no element of the document: it is caught as it starts, and made to outlast any walk. */
export const captureLessonAudio = (page: Page) =>
  page.addInitScript(() => {
    const { play } = HTMLMediaElement.prototype
    HTMLAudioElement.prototype.play = function (this: HTMLAudioElement) {
      ;(window as Listening).lesson ??= Object.assign(this, { loop: true })
      return play.call(this)
    }
  })

export const isLessonPlaying = (page: Page) => page.evaluate(() => (window as Listening).lesson?.paused === false)

/** By the headset's key, whatever page is open. */
export const resumeLesson = (page: Page) => page.evaluate(() => (window as Listening).lesson!.play())

/** By a link from outside, which leaves the app running. */
export async function openLink(page: Page, address: string, shows: string | RegExp) {
  await page.evaluate((path) => window.phone!.launch!(`korvexvlmr://appParam${path}`), address)
  await page.waitForURL((url) => url.hash.startsWith(`#${address.split('?')[0]}`))
  await expect(getTopPage(page)).toContainText(shows)
}

/** The words and controls that share their place with the mini player; with `floating`, only what doesn't scroll. */
const underPlayer = (page: Page, floating: boolean) =>
  getTopPage(page).evaluate((frame, onlyFloating) => {
    const player = frame.querySelector('.mini:not(.collapsed) .box')?.getBoundingClientRect()
    if (!player) return []
    const floats = (one: Element | null): boolean =>
      one !== null &&
      (one.id.startsWith('layer-') || getComputedStyle(one).position === 'fixed' || floats(one.parentElement))
    const matters = (one: Element) =>
      one.matches('button, input') || [...one.childNodes].some((node) => node instanceof Text && node.data.trim())
    const found = new Set<Element>()
    for (let x = player.left + 8; x < player.right; x += 16)
      for (let y = player.top + 2; y < player.bottom; y += 12)
        for (const one of document.elementsFromPoint(x, y)) if (frame.contains(one)) found.add(one)
    return [...found]
      .filter((one) => !one.closest('.mini') && matters(one) && (!onlyFloating || floats(one)))
      .map((one) => one.ariaLabel ?? one.textContent.trim())
  }, floating)

/** Nothing that floats lies under the mini player, and a swipe brings the page's end out from under it. */
export async function expectNothingHidden(page: Page) {
  await expect.poll(() => underPlayer(page, true), `floating on ${page.url()}`).toEqual([])
  const finger = await page.context().newCDPSession(page)
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 180, y: 400 }] })
  await finger.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x: 180, y: 200 }] })
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await expect.poll(() => underPlayer(page, false), `after a swipe on ${page.url()}`).toEqual([])
}
