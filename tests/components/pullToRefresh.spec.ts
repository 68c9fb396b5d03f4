/*
 * Changes the server's data while a list is on screen and then swipes down, to show that the
 * gesture fetches it again. Both tests wait for the first content before they touch the database,
 * because an earlier change could already be part of the first response.
 */
import type { Page } from '@playwright/test'
import { publishPost } from '../../server/database/circle/posts.ts'
import { getUserGoodsOrders } from '../../server/database/shop/orders.ts'
import { expect, test } from '../support/app.ts'
import { getTopPage } from '../support/pageActions.ts'
import { swipe } from '../support/swipe.ts'

const FORUM_ID = 5
const MAIN_USER_ID = 1001

async function pullDown(page: Page) {
  await getTopPage(page).locator('.van-pull-refresh').waitFor() // Its code is loaded after the page.
  await swipe(page, { x: 180, y: 300 }, { x: 180, y: 600 })
}

test('pulling down a list loads it again', async ({ startApp, server }) => {
  const page = await startApp({ path: `/pages/cycle/sectionDetail/SectionDetail?id=${FORUM_ID}`, user: 'main' })
  await expect(getTopPage(page).getByRole('listitem').first()).toBeVisible()
  publishPost(server.db, { userId: MAIN_USER_ID, forumId: FORUM_ID, content: '刚刚发布的动态' })
  // The post must still be absent here. Otherwise the last check would pass without any refresh.
  await expect(getTopPage(page)).not.toContainText('刚刚发布的动态')
  await pullDown(page)
  await expect(getTopPage(page)).toContainText('刚刚发布的动态')
})

test('pulling down a whole page loads it again', async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/shoping/order/Order', user: 'main' })
  const ordersOnScreen = getTopPage(page).getByRole('article')
  const orders = getUserGoodsOrders(server.db, MAIN_USER_ID)
  await expect(ordersOnScreen).toHaveCount(orders.length)
  // Setting the flag doesn't shorten the array `orders`, so the expected count below is its length
  // minus one.
  orders[0].details.isDeleted = true // As if the user had deleted the order on another phone.
  await pullDown(page)
  await expect(ordersOnScreen).toHaveCount(orders.length - 1)
})
