/** Users can drag what scrolls sideways with a mouse, as with a finger. */

import type { Locator, Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { removePopupPictures } from '../support/homePopups.ts'
import { getButton, getTopPage } from '../support/pageActions.ts'

/** A laptop without a touch screen. */
test.use({ viewport: { width: 1280, height: 800 }, hasTouch: false, isMobile: false })

/** The app loads the code for dragging after the page. */
const waitForDragging = (page: Page) => page.waitForLoadState('networkidle')

/**
 * Presses the mouse in the middle of an element, moves it sideways to each of the offsets, and releases it. The offsets
 * are distances from the middle in px.
 */
async function drag(element: Locator, ...offsets: number[]) {
  const { mouse } = element.page()
  await element.hover()
  const { x, y, width, height } = (await element.boundingBox())!
  await mouse.down()
  for (const offset of offsets) await mouse.move(x + width / 2 + offset, y + height / 2, { steps: 4 })
  await mouse.up()
}

test('a row can be dragged with the mouse to its hidden end, without opening the dragged item', async ({
  startApp,
}) => {
  const page = await startApp({ path: '/pages/circle/Circle', user: 'main' })
  const hiddenForum = getButton(page, '爸爸来了') // At the end of the row of forums.
  await expect(hiddenForum).not.toBeInViewport()
  await waitForDragging(page)
  await drag(getButton(page, '学习方法'), -200)
  await expect(hiddenForum).toBeInViewport()
  await expect(page).toHaveURL(/circle\/Circle/)

  // A click without a drag still opens a forum, whose page has a back button.
  await hiddenForum.click()
  await expect(getTopPage(page).getByRole('button', { name: '返回' })).toBeVisible()
})

test('the carousel of the menu stays on its slide if a mouse has dragged the slide away and back', async ({
  startApp,
  server,
}) => {
  removePopupPictures(server)
  const page = await startApp({ user: 'main' })
  const menuItem = getButton(page, '名师专栏')
  await waitForDragging(page)
  await drag(menuItem, -100, -2)
  await page.waitForTimeout(500) // If the carousel had moved on, the item would be out of view by then.
  await expect(menuItem).toBeInViewport({ ratio: 0.9 })
})
