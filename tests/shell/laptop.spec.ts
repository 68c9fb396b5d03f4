/*
 * Drags a row of forums with the mouse on a wide screen without touch, and checks that this
 * scrolls the row without opening a forum, while a plain click still opens one.
 */
import type { Locator } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { getButton, getTopPage } from '../support/pageActions.ts'

test.use({ viewport: { width: 1280, height: 800 }, hasTouch: false, isMobile: false })

async function dragLeft(what: Locator) {
  const { mouse } = what.page()
  await what.hover()
  const { x, y, width, height } = (await what.boundingBox())!
  await mouse.down()
  // Ends 200 px left of the element's middle, in several steps, so that the page sees a movement
  // and not a single jump.
  await mouse.move(x + width / 2 - 200, y + height / 2, { steps: 4 })
  await mouse.up()
}

test('a mouse reaches what lies beside the screen, and its drag opens nothing', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/circle/Circle', user: 'main' })
  const farForum = getButton(page, '爸爸来了')
  await expect(farForum).not.toBeInViewport()
  await page.waitForLoadState('networkidle')
  await dragLeft(getButton(page, '学习方法'))
  await expect(farForum).toBeInViewport()
  await expect(page).toHaveURL(/circle\/Circle/)
  await farForum.click()
  await expect(getTopPage(page).getByRole('button', { name: '返回' })).toBeVisible()
})
