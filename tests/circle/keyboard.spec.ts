/** While the keyboard is open, it must not cover what the user is writing, nor the button that sends it. */

import type { Locator, Page } from '@playwright/test'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getButton, tap } from '../support/pageActions.ts'
import { SLEEP_POST_PATH } from './seedPosts.ts'

test.use(WITHOUT_ANIMATIONS)

/** The height that the keyboard leaves for the page. */
const VISIBLE_HEIGHT = 480

/** Simulates the keyboard, and expects that an element moves up to the part of the page that is still visible. */
async function expectAboveKeyboard(page: Page, element: Locator) {
  await expect(element).toBeVisible()
  await expect(async () => {
    await page.evaluate((height) => {
      Object.defineProperty(visualViewport, 'height', { value: height, configurable: true })
      visualViewport!.dispatchEvent(new Event('resize'))
    }, VISIBLE_HEIGHT)
    const { y, height } = (await element.boundingBox())!
    expect(y + height).toBeLessThanOrEqual(VISIBLE_HEIGHT)
  }).toPass()
}

test('the keyboard does not cover the sheet for comments', async ({ startApp }) => {
  const page = await startApp({ path: SLEEP_POST_PATH, user: 'customer' })
  await tap(page, '说点什么吧~')
  await expectAboveKeyboard(page, page.getByLabel('评论内容'))
})

test('the keyboard does not cover the buttons of the page for messages about a lesson', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/home/replyMessage/replyMessage?id=2001&type=course', user: 'main' })
  await expectAboveKeyboard(page, getButton(page, '提交'))
})
