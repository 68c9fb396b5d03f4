import type { Locator, Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { getButtonOnScreen, getTopPage, leaveAndReturn, setAppVisibility } from '../support/pageActions.ts'

/**
 * This page shows a text that an editor has pasted from another site, with a layout for wide screens. The text is in
 * server/database/lessons/pastedHtml.ts.
 */
const PAGE_WITH_PASTED_TEXT = { path: '/pages/agreement/agreement' }
const PICTURE_RATIO = 16 / 9

const getRichText = (page: Page) => getTopPage(page).locator('.rich')

const getAspectRatio = (element: Locator) =>
  element.evaluate(({ clientWidth, clientHeight }: HTMLElement) => clientWidth / clientHeight)

const countLines = (element: Locator) =>
  element.evaluate((node) => {
    const range = document.createRange()
    range.selectNodeContents(node)
    return range.getClientRects().length // There is one rectangle for each line of text.
  })

/** Describes the elements that are cut off at the right edge of the screen, and that the user can't scroll to. */
const describeCutOffElements = (richText: Locator) =>
  richText.evaluate((root) => {
    function isInScrollBox(element: Element) {
      for (let box = element.parentElement; box && box !== root; box = box.parentElement) {
        if (/auto|scroll/.test(getComputedStyle(box).overflowX)) return true
      }
      return false
    }
    return [...root.querySelectorAll('*')]
      .filter((element) => element.getBoundingClientRect().right > innerWidth && !isInScrollBox(element))
      .map((element) => `${element.tagName} ${element.textContent}`)
  })

test('the layout of a pasted text is fitted to the screen', async ({ startApp }) => {
  const page = await startApp(PAGE_WITH_PASTED_TEXT)
  const richText = getRichText(page)
  const numberInTable = richText.getByText('13800001000')
  expect(await countLines(numberInTable)).toBe(1)
  expect(await describeCutOffElements(richText)).toEqual([])
  // Editors use an empty section with a background as a dividing line. It has to keep its height of 2 px.
  const divider = richText.locator('section:has(> br)')
  await expect(divider).toHaveJSProperty('clientHeight', 2)
})

test('pictures and media of a pasted text keep their proportions', async ({ startApp }) => {
  const page = await startApp(PAGE_WITH_PASTED_TEXT)
  const richText = getRichText(page)
  const picture = richText.locator('img').first()
  await picture.scrollIntoViewIfNeeded()
  // The text contains a placeholder that is 1 px wide. The app has to replace it with the real picture.
  await expect(picture).not.toHaveJSProperty('naturalWidth', 1)
  // Until a picture or video has loaded, it has other proportions.
  await expect.poll(() => getAspectRatio(picture)).toBeCloseTo(PICTURE_RATIO, 1)
  await expect.poll(() => getAspectRatio(richText.locator('video'))).toBeCloseTo(PICTURE_RATIO, 1)
  await expect(richText.locator('video[controls], audio[controls]')).toHaveCount(2)
})

test('the user can call a phone number in a text, and open a link', async ({ startApp }) => {
  const page = await startApp(PAGE_WITH_PASTED_TEXT)
  const richText = getRichText(page)
  await richText.getByRole('link', { name: '400-000-1000' }).click()
  await expect(page.getByText('拨打电话')).toBeVisible()
  await getButtonOnScreen(page, '取消').click()
  await richText.getByRole('link', { name: 'www.velmora.example' }).click()
  await expect(page).toHaveURL(/ShopWebView/)
})

test('audio in a text continues while the phone is locked, and pauses when another page opens', async ({
  startApp,
}) => {
  const page = await startApp(PAGE_WITH_PASTED_TEXT)
  const audio = page.locator('.rich audio') // Not only on the top page, because another page will cover this one.
  await audio.evaluate((element: HTMLAudioElement) => element.play())
  await setAppVisibility(page, 'hidden')
  await page.waitForTimeout(300) // Gives the app time to pause the audio, which it must not do.
  await expect(audio).toHaveJSProperty('paused', false)

  await setAppVisibility(page, 'visible')
  await getTopPage(page).getByRole('link', { name: 'www.velmora.example' }).click()
  await expect(audio).toHaveJSProperty('paused', true)
})

test('a video in a text keeps its position when the user returns to the app, and when its URL has expired', async ({
  startApp,
}) => {
  const page = await startApp({ path: '/pages/home/courseDetail/CourseDetail?courseId=2001', user: 'learner' })
  const video = getRichText(page).locator('video')
  const getPosition = () => video.evaluate((element: HTMLVideoElement) => element.currentTime)
  await video.evaluate((element: HTMLVideoElement) => element.play())
  await expect.poll(getPosition).toBeGreaterThan(1)
  await video.evaluate((element: HTMLVideoElement) => element.pause())
  const position = await getPosition()

  const oldUrl = await video.getAttribute('src')
  // When the user returns, the page loads the course again, with a new URL for the video.
  await Promise.all([page.waitForResponse(/getCourseDetail/), leaveAndReturn(page)])
  await page.waitForTimeout(300) // Gives the app time to load the video again, which it must not do.
  expect(await getPosition()).toBe(position)

  await video.dispatchEvent('error') // As if the server had rejected the old URL.
  await expect(video).not.toHaveAttribute('src', oldUrl!)
  await expect.poll(getPosition).toBeCloseTo(position, 1)
})
