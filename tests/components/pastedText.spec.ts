/*
 * Checks in a real browser that formatted text with foreign markup fits the screen, that its links
 * work, and that its sound and film survive a change of app. The helpers at the top measure the
 * layout inside the page, because the results depend on computed styles and real boxes. The media
 * tests start playback by script, hide or leave the app, and then read the state of the same
 * element.
 */
import type { Locator } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { getButtonAnywhere, leaveAndReturn, getTopPage, setAppVisibility } from '../support/pageActions.ts'

const shapeOf = (picture: Locator) =>
  picture.evaluate(({ clientWidth, clientHeight }: HTMLElement) => clientWidth / clientHeight)

/**
 * A range around a text has one rectangle per line, so a number that wraps once gives 2.
 */
const linesOf = (words: Locator) =>
  words.evaluate((one) => {
    const range = document.createRange()
    range.selectNodeContents(one)
    return range.getClientRects().length
  })

/** What stands beyond the screen's edge, and no swipe brings it back. */
const outOfReach = (text: Locator) =>
  text.evaluate((box) => {
    // Climbs the ancestors until one scrolls sideways. Past the root, the element is null and the
    // answer is false.
    const swiped = (one: Element | null): boolean =>
      Boolean(one) && (/auto|scroll/.test(getComputedStyle(one!).overflowX) || swiped(one!.parentElement))
    // Returns tag and text instead of a count, so a failure names the elements that stick out.
    return [...box.querySelectorAll('*')]
      .filter((one) => one.getBoundingClientRect().right > innerWidth && !swiped(one.parentElement))
      .map((one) => `${one.tagName} ${one.textContent}`)
  })

test('a text that was pasted from another site is whole, and leads and plays', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/agreement/agreement' })
  const text = getTopPage(page).locator('.rich')
  const picture = text.locator('img').first()
  await picture.scrollIntoViewIfNeeded()
  // The picture's shape is measured below, so wait until its natural width is no longer 1.
  await expect(picture).not.toHaveJSProperty('naturalWidth', 1)
  expect(await outOfReach(text)).toEqual([])
  expect(await linesOf(text.getByText('13800001000')), 'a number in a table').toBe(1)
  await expect(text.locator('section:has(> br)'), 'a line stays thin').toHaveJSProperty('clientHeight', 2)
  expect(await shapeOf(picture)).toBeCloseTo(16 / 9, 1)
  expect(await shapeOf(text.locator('video'))).toBeCloseTo(16 / 9, 1)
  await expect(text.locator('video[controls], audio[controls]')).toHaveCount(2)

  await text.getByRole('link', { name: '400-000-1000' }).click()
  await expect(page.getByText('拨打电话')).toBeVisible()
  // The phone link has opened a prompt, which has to be closed before the next link can be
  // clicked.
  await getButtonAnywhere(page, '取消').click()
  await text.getByRole('link', { name: 'www.velmora.example' }).click()
  await expect(page).toHaveURL(/ShopWebView/)
})

test('a sound in a text goes on while the phone is locked, and ends when another page comes', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/agreement/agreement' })
  const text = getTopPage(page).locator('.rich')
  const sound = page.locator('.rich audio')
  await sound.evaluate((one: HTMLAudioElement) => one.play())
  await setAppVisibility(page, 'hidden')
  // The sound is playing already, so the check would pass at once. The pause leaves time for an
  // unwanted stop to happen.
  await page.waitForTimeout(300)
  await expect(sound).toHaveJSProperty('paused', false)

  await setAppVisibility(page, 'visible')
  await text.getByRole('link', { name: 'www.velmora.example' }).click()
  await expect(sound).toHaveJSProperty('paused', true)
})

test('a film in a text keeps its place over a look at another app, also when its address has run out', async ({
  startApp,
}) => {
  const page = await startApp({ path: '/pages/home/courseDetail/CourseDetail?courseId=2001', user: 'learner' })
  const film = getTopPage(page).locator('.rich video')
  const at = () => film.evaluate((one: HTMLVideoElement) => one.currentTime)
  await film.evaluate((one: HTMLVideoElement) => one.play())
  await expect.poll(at).toBeGreaterThan(1)

  const address = await film.getAttribute('src')
  // Starts to listen before the app is left, since the response could otherwise arrive unnoticed.
  await Promise.all([page.waitForResponse(/getCourseDetail/), leaveAndReturn(page)])
  expect(await at()).toBeGreaterThan(1)

  // Imitates an expired address: the film must get another `src` and still continue beyond the
  // first second.
  await film.dispatchEvent('error')
  await expect(film).not.toHaveAttribute('src', address!)
  // Polled, because a video with a new source starts at 0 until its position is restored.
  await expect.poll(at).toBeGreaterThan(1)
})
