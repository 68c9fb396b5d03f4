import { expect, test } from 'vitest'
import { ORDER_STATE } from '@/apis/records/shop'
import { useOrderPage } from '@/pages/shoping/orderDetail/useOrderPage'
import { advanceTime } from '../support/clock'
import { startMockShop } from './mockShop'
import { CLOSED_ORDER_ID, UNPAID_ORDER_ID } from './seedData'
import { answerDialog, openPage } from './shopUser'

const openOrder = (orderId: number) => openPage('pages/shoping/orderDetail/OrderDetail', useOrderPage, { orderId })

test('a canceled order no longer asks for a payment, even if it cannot be loaded again', async () => {
  const shop = startMockShop()
  const { orderRequest, countdownText, runOperation } = await openOrder(UNPAID_ORDER_ID)
  shop.dropRequests('getOrderDetail')
  void runOperation('cancel')
  await answerDialog('confirm')
  expect(orderRequest.data.value!.info.orderState).toBe(ORDER_STATE.CANCELED)
  expect(countdownText.value).toBe('')
})

test('when the time to pay is up, the order is reloaded every five seconds until the server closes it', async () => {
  const shop = startMockShop()
  /** `timeLeft` has the form "minutes&seconds". */
  function respondWithUnpaidOrder(timeLeft: string) {
    const orderInfo = { orderState: ORDER_STATE.UNPAID }
    shop.overrideResponse('getOrderDetail', { orderInfo, expireTime: timeLeft })
  }
  /** Lets this time pass, and returns how often the page has loaded the order meanwhile. */
  async function countRequestsWithin(ms: number) {
    const countBefore = shop.getSentFields('getOrderDetail').length
    await advanceTime(ms)
    return shop.getSentFields('getOrderDetail').length - countBefore
  }

  // The order is closed in the database. But until `clearFaults`, the server says that it is unpaid.
  respondWithUnpaidOrder('1&5')
  const { orderRequest, countdownText } = await openOrder(CLOSED_ORDER_ID)
  expect(countdownText.value).toBe('01分05秒后自动关闭')

  respondWithUnpaidOrder('0&0')
  await advanceTime(66_000) // The 65 seconds that were left, and one more for the first reload.
  expect(await countRequestsWithin(10_000)).toBe(2)
  expect(countdownText.value).toBe('00分00秒后自动关闭')

  shop.clearFaults() // Now the server responds with the closed order.
  expect(await countRequestsWithin(20_000), 'only the one that finds the closed order').toBe(1)
  expect(orderRequest.data.value!.info.orderState).toBe(ORDER_STATE.CLOSED)
})
