/** A user comes from a live room to buy something in the shop. */

import type { RunningMockServer } from '../../server/core/mockServer.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { getUserGoodsOrders } from '../../server/database/shop/orders.ts'
import { getOrderBindings } from '../../server/live/orderBindings.ts'
import { issueToken } from '../../server/live/tokens.ts'
import { expect, test } from '../support/app.ts'
import { getButton, tap, tapInPopup } from '../support/pageActions.ts'
import { HEIGHT_CHART, UNPAID_ORDER_ID } from './seedData.ts'

const LIVE_ID = '9'

/** Identifies the user's visit to the live room. */
const TRACE_ID = 't1'

/**
 * Returns what the app has stored when the live room opens the shop. There is one record for the purchase, and one for
 * the way back into the room. Here, both have the same fields, which `src/services/live/contexts.ts` explains.
 */
function createLiveRecords({ db, url }: RunningMockServer) {
  const visit = {
    traceId: TRACE_ID,
    liveId: LIVE_ID,
    goodsId: String(HEIGHT_CHART.goodsId),
    source: 'velmora',
    sourceType: 'A',
    returnUrl: `${url}/live-web/`,
    reentryUrl: `${url}/live-web/#/pages/live/detail/index?liveId=${LIVE_ID}`,
    liveApiBase: `${url}/live-api`,
    handoffToken: issueToken(db, 'handOff', getSeedUser(db, 'main').userId, TRACE_ID).token,
    timestamp: Date.now(),
  }
  return { LiveTradeContext: visit, LiveTradeReentryContext: visit }
}

test('the button that leads back to the room does not cover the button for customer service', async ({
  startApp,
  server,
}) => {
  const page = await startApp({
    path: `/pages/shoping/orderDetail/OrderDetail?orderId=${UNPAID_ORDER_ID}&liveReentry=1`,
    user: 'main',
    localStorage: createLiveRecords(server),
  })
  // At the bottom of the page, they are side by side.
  const serviceButton = (await getButton(page, '联系客服').boundingBox())!
  const returnButton = (await getButton(page, /回到直播间/).boundingBox())!
  expect(serviceButton.x + serviceButton.width).toBeLessThan(returnButton.x)
})

test('the purchase is reported to the live service, and leads back into the room', async ({ startApp, server }) => {
  test.slow() // The test opens two web apps: the shop and the live room.
  const liveRecords = createLiveRecords(server)
  const page = await startApp({
    path: `/pages/shoping/shopDetail/ShopDetail?id=${HEIGHT_CHART.goodsId}&liveReentry=1`,
    user: 'main',
    localStorage: liveRecords,
  })
  await expect(getButton(page, /回到直播间/)).toBeVisible()
  await expect(getButton(page, '立即购买')).toBeVisible()
  await expect(getButton(page, /购物车|^首页/), 'no other ways into the shop').toHaveCount(0)

  await tap(page, '立即购买')
  await tapInPopup(page, '立即购买')
  await tap(page, '立即支付')
  // The room belongs to another web app, which opens in a new tab.
  const roomPagePromise = page.context().waitForEvent('page')
  await tapInPopup(page, '立即支付')
  const roomPage = await roomPagePromise
  // The user's beans cover the whole price.
  for (const param of [`liveId=${LIVE_ID}`, 'payStatus=success', 'paidBy=bean']) {
    await expect(roomPage).toHaveURL(new RegExp(param))
  }
  // The app has reported the order before it opened the room.
  const [newestOrder] = getUserGoodsOrders(server.db, getSeedUser(server.db, 'main').userId)
  expect(getOrderBindings(server.db)).toEqual([
    {
      traceId: TRACE_ID,
      orderId: newestOrder.id,
      orderNo: newestOrder.orderNo,
      handoffToken: liveRecords.LiveTradeContext.handoffToken,
    },
  ])
})
