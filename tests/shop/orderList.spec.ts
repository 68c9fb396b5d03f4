import { expect, test } from '../support/app.ts'
import { getTopPage } from '../support/pageActions.ts'

test('the tabs of the order list stay visible while the user scrolls', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/shoping/order/Order', user: 'main' })
  const orders = getTopPage(page).getByRole('article')
  // The code that lets the user pull the list down loads after the page, and draws the list again.
  await getTopPage(page).locator('.van-pull-refresh').waitFor()
  await orders.last().scrollIntoViewIfNeeded()
  await expect(orders.first()).not.toBeInViewport()
  await expect(page.getByRole('tab', { name: '全部' })).toBeInViewport()
})
