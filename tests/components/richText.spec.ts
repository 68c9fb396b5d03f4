import type { Locator } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { getButtonAnywhere, getTopPage, leaveAndReturn, setAppVisibility } from '../support/pageActions.ts'

/** Texts that editors have copied from other sites contain layouts for wide screens. This page shows such a text. */
const PASTED_TEXT = { path: '/pages/agreement/agreement' }
const PICTURE_RATIO = 16 / 9

const getAspectRatio = (element: Locator) =>
  element.evaluate(({ clientWidth, clientHeight }: HTMLElement) => clientWidth / clientHeight)

const countLines = (element: Locator) =>
  element.evaluate((node) => {
    const range = document.createRange()
    range.selectNodeContents(node)
    return range.getClientRects().length
  })

/** Finds elements beyond the right edge of the screen that aren't in a box that scrolls sideways. */
const findUnreachableElements = (text: Locator) =>
  text.evaluate((root) => {
    const isInScrollBox = (element: Element | null): boolean => {
      if (!element) return false
      return /auto|scroll/.test(getComputedStyle(element).overflowX) || isInScrollBox(element.parentElement)
    }
    return [...root.querySelectorAll('*')]
      .filter((element) => element.getBoundingClientRect().right > innerWidth)
      .filter((element) => !isInScrollBox(element.parentElement))
      .map((element) => `${element.tagName} ${element.textContent}`)
  })

test('fits a pasted text to the screen', async ({ startApp }) => {
  const page = await startApp(PASTED_TEXT)
  const text = getTopPage(page).locator('.rich')
  const picture = text.locator('img').first()
  await picture.scrollIntoViewIfNeeded()
  await expect(picture).not.toHaveJSProperty('naturalWidth', 1) // The placeholder of the other site.
  expect(await findUnreachableElements(text)).toEqual([])

  const numberInTable = text.getByText('13800001000')
  expect(await countLines(numberInTable)).toBe(1)
  const separator = text.locator('section:has(> br)')
  await expect(separator).toHaveJSProperty('clientHeight', 2)
  expect(await getAspectRatio(picture)).toBeCloseTo(PICTURE_RATIO, 1)
  expect(await getAspectRatio(text.locator('video'))).toBeCloseTo(PICTURE_RATIO, 1)
  await expect(text.locator('video[controls], audio[controls]')).toHaveCount(2)
})

test('opens phone numbers and web addresses in a text', async ({ startApp }) => {
  const page = await startApp(PASTED_TEXT)
  const text = getTopPage(page).locator('.rich')
  await text.getByRole('link', { name: '400-000-1000' }).click()
  await expect(page.getByText('拨打电话')).toBeVisible()
  await getButtonAnywhere(page, '取消').click()
  await text.getByRole('link', { name: 'www.velmora.example' }).click()
  await expect(page).toHaveURL(/ShopWebView/)
})

test('audio in a text continues while the phone is locked, and pauses when another page opens', async ({
  startApp,
}) => {
  const page = await startApp(PASTED_TEXT)
  const text = getTopPage(page).locator('.rich')
  const audio = page.locator('.rich audio')
  await audio.evaluate((element: HTMLAudioElement) => element.play())
  await setAppVisibility(page, 'hidden')
  await page.waitForTimeout(300)
  await expect(audio).toHaveJSProperty('paused', false)

  await setAppVisibility(page, 'visible')
  await text.getByRole('link', { name: 'www.velmora.example' }).click()
  await expect(audio).toHaveJSProperty('paused', true)
})

test('a video in a text keeps its position when the user returns to the app, even after its address has expired', async ({
  startApp,
}) => {
  const page = await startApp({ path: '/pages/home/courseDetail/CourseDetail?courseId=2001', user: 'learner' })
  const video = getTopPage(page).locator('.rich video')
  const getPosition = () => video.evaluate((element: HTMLVideoElement) => element.currentTime)
  await video.evaluate((element: HTMLVideoElement) => element.play())
  await expect.poll(getPosition).toBeGreaterThan(1)

  const oldAddress = await video.getAttribute('src')
  await Promise.all([page.waitForResponse(/getCourseDetail/), leaveAndReturn(page)])
  expect(await getPosition()).toBeGreaterThan(1)

  await video.dispatchEvent('error') // As if the server had rejected the old address.
  await expect(video).not.toHaveAttribute('src', oldAddress!)
  await expect.poll(getPosition).toBeGreaterThan(1)
})
