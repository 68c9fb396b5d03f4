import type { Locator } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { getButton, getTopPage } from '../support/pageActions.ts'

/** On a laptop. */
test.use({ viewport: { width: 1280, height: 800 }, hasTouch: false, isMobile: false })

async function dragLeft(element: Locator) {
  const { mouse } = element.page()
  await element.hover()
  const { x, y, width, height } = (await element.boundingBox())!
  await mouse.down()
  await mouse.move(x + width / 2 - 200, y + height / 2, { steps: 4 })
  await mouse.up()
}

test('a mouse can drag a row to its hidden end, without opening what it is dragging', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/circle/Circle', user: 'main' })
  const hiddenForum = getButton(page, '爸爸来了')
  await expect(hiddenForum).not.toBeInViewport()
  await page.waitForLoadState('networkidle')
  await dragLeft(getButton(page, '学习方法'))
  await expect(hiddenForum).toBeInViewport()
  await expect(page).toHaveURL(/circle\/Circle/)

  await hiddenForum.click()
  await expect(getTopPage(page).getByRole('button', { name: '返回' })).toBeVisible()
})
