import { expect, test } from 'vitest'
import { ORDER_STATE } from '@/apis/records/shop'
import { useOrderPage } from '@/pages/shoping/orderDetail/useOrderPage'
import { advanceTime } from '../support/clock'
import { CLOSED_ORDER_ID, UNPAID_ORDER_ID } from './seedData'
import { answerDialog, connectToShop, openPage } from './shopUser'

const openOrder = (orderId: number) => openPage('pages/shoping/orderDetail/OrderDetail', useOrderPage, { orderId })

test('a canceled order no longer asks for a payment, even if it cannot be loaded again', async () => {
  const shop = connectToShop()
  const { orderRequest, timeToPay, runOperation } = await openOrder(UNPAID_ORDER_ID)
  shop.loseRequests('getOrderDetail')
  void runOperation('cancel')
  await answerDialog('confirm')
  expect(orderRequest.data.value!.info.orderState).toBe(ORDER_STATE.CANCELED)
  expect(timeToPay.value).toBe('')
})

test('when the time to pay is up, the order is loaded every five seconds until the server has closed it', async () => {
  const shop = connectToShop()
  const countRequests = () => shop.getSentFields('getOrderDetail').length
  /** The server sends the time left as "minutes&seconds". */
  const leaveUnpaid = (expireTime: string) =>
    shop.fixResponse('getOrderDetail', { orderInfo: { orderState: ORDER_STATE.UNPAID }, expireTime })
  leaveUnpaid('1&5')
  const { orderRequest, timeToPay } = await openOrder(CLOSED_ORDER_ID)
  expect(timeToPay.value).toBe('01分05秒后自动关闭')

  leaveUnpaid('0&0')
  await advanceTime(66_000)
  const requestCount = countRequests()
  await advanceTime(10_000)
  expect(timeToPay.value).toBe('00分00秒后自动关闭')
  expect(countRequests(), 'two requests in ten seconds').toBe(requestCount + 2)

  shop.endProblems() // The server sends the closed order.
  await advanceTime(20_000)
  expect(orderRequest.data.value!.info.orderState).toBe(ORDER_STATE.CLOSED)
  expect(countRequests(), 'one more, which has found the closed order').toBe(requestCount + 3)
})
