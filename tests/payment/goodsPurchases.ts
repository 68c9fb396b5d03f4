/** Shared steps of the tests of purchases of goods. */

import { advanceTime } from '../support/clock'
import type { Buyer } from './buyer'
import { getOrdersPage, openGoodsCheckout } from './buyerPages'
import { letAppReact } from './waits'

interface Goods {
  id: number
  skuId: number
}
// These are in the seed data of the mock server.
export const PLATES: Goods = { id: 103, skuId: 1031 }
export const BRUSHES: Goods = { id: 102, skuId: 1021 }

/** Orders the goods, and opens the payment app or the card page, where the buyer can pay. */
export async function orderAndOpenPayment(buyer: Buyer, { skuId }: Goods) {
  await openGoodsCheckout(skuId)
  await buyer.buyGoods()
}

/**
 * Pays with WeChat, returns to the app before it has a result, and closes the notice about that. The server learns of
 * the payment when the test calls the returned function.
 */
export async function payWithUnknownResult(buyer: Buyer, { id }: { id: number }) {
  const notifyServer = buyer.payWithoutNotification(id)
  await buyer.returnWithoutReport()
  return notifyServer
}

/** Returns the row of the order list, which has to be open. */
export const findOrderRow = (buyer: Buyer, { id }: Goods) =>
  getOrdersPage().list.rows.value.find(({ orderNo }) => orderNo === buyer.findOrder(id).orderNo)!

/** Does what the pay button of an order in the list does. WeChat only opens if the app allows another payment. */
export async function retryPaymentInOrderList(buyer: Buyer, goods: Goods) {
  void getOrdersPage().runOperation('pay', findOrderRow(buyer, goods))
  await letAppReact()
  await buyer.confirmPurchase()
}

/**
 * Waits until the app has asked the server once more for the result of a payment that began a while ago. The intervals
 * are longer by then.
 */
export const waitForLateStatusCheck = () => advanceTime(60_000)
