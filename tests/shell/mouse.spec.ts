import type { Locator } from '@playwright/test'
import { getHomePage } from '../../server/database/home/homePage.ts'
import { expect, test } from '../support/app.ts'
import { getButton, getTopPage } from '../support/pageActions.ts'

/** A laptop without a touch screen. */
test.use({ viewport: { width: 1280, height: 800 }, hasTouch: false, isMobile: false })

/** Presses the mouse in the middle of an element, and moves it 200 px to the left. */
async function dragLeft(element: Locator) {
  const { mouse } = element.page()
  await element.hover()
  const { x, y, width, height } = (await element.boundingBox())!
  await mouse.down()
  await mouse.move(x + width / 2 - 200, y + height / 2, { steps: 4 })
  await mouse.up()
}

test('a row can be dragged with the mouse to its hidden end, without opening the dragged item', async ({
  startApp,
}) => {
  const page = await startApp({ path: '/pages/circle/Circle', user: 'main' })
  const hiddenForum = getButton(page, '爸爸来了') // at the end of the row of forums
  await expect(hiddenForum).not.toBeInViewport()
  await page.waitForLoadState('networkidle') // The app loads the code for dragging after the page.
  await dragLeft(getButton(page, '学习方法'))
  await expect(hiddenForum).toBeInViewport()
  await expect(page).toHaveURL(/circle\/Circle/)

  await hiddenForum.click()
  await expect(getTopPage(page).getByRole('button', { name: '返回' })).toBeVisible()
})

test('a page of the menu stays in place if a mouse has dragged it away and back', async ({ startApp, server }) => {
  getHomePage(server.db).popups = [] // Otherwise a pop-up picture would cover the menu.
  const page = await startApp({ user: 'main' })
  const link = getButton(page, '名师专栏')
  await page.waitForLoadState('networkidle')
  await link.hover()
  const { x, y, width, height } = (await link.boundingBox())!
  const middle = { x: x + width / 2, y: y + height / 2 }
  await page.mouse.down()
  await page.mouse.move(middle.x - 100, middle.y, { steps: 4 })
  await page.mouse.move(middle.x - 2, middle.y, { steps: 4 })
  await page.mouse.up()
  await page.waitForTimeout(500) // If the page was turned, the link would be out of view by then.
  await expect(link).toBeInViewport()
})
