import { describe, expect, test } from 'vitest'
import { ORDER_STATE } from '@/apis/records/shop'
import { useUnpaidOrder } from '@/features/exams/registration/useUnpaidOrder'
import { useOrderOperations } from '@/features/shop/useOrderOperations'
import { getPayments } from '@/services/purchase/payments'
import { MAX_SERVER_DELAY_MS } from '@/services/purchase/paymentDeadlines'
import { advanceTime } from '../support/clock'
import { confirmDialog, countRequests, openPageWith, payWithWechat, server, startEachTestAnew } from './sellers'

/** The user cancels an order although its payment may still arrive. */

startEachTestAnew()

const ORDER_NO = 'N1'
const PRICE = '100.00'

interface UnpaidOrder {
  pay(): Promise<unknown>
  cancel(): Promise<unknown>
}

function useExamOrder(): UnpaidOrder {
  const { purchase, cancel } = useUnpaidOrder()
  return {
    pay: () => payWithWechat(purchase, PRICE),
    cancel: () => cancel('订单已取消'),
  }
}

function useGoodsOrder(): UnpaidOrder {
  const { purchase, runOperation } = useOrderOperations({ onChanged() {}, onOutdated() {} })
  const order = { orderId: 1, orderNo: ORDER_NO, orderState: ORDER_STATE.UNPAID, cash: 100 }
  return {
    async pay() {
      await runOperation('pay', order)
      await payWithWechat(purchase, PRICE)
    },
    async cancel() {
      const cancellation = runOperation('cancel', order)
      await advanceTime()
      confirmDialog()
      await cancellation
    },
  }
}

const wasCanceled = () => countRequests('order/cancel') + countRequests('cancelOrder') > 0

describe.each([
  { product: 'an exam', setup: useExamOrder },
  { product: 'goods', setup: useGoodsOrder },
])('an order for $product', ({ setup }) => {
  async function openAndPay() {
    server.responses = {
      'order/toPay': { orderCode: ORDER_NO, orderId: 1, certExamId: 3, price: 100, surplusTime: 900 },
      cancelOrder: true,
    }
    const order = await openPageWith(setup)
    await order.pay()
    return order
  }

  test('is not canceled if the server has the money', async () => {
    const order = await openAndPay()
    server.responses.orderPayQuery = 'SUCCESS'
    await order.cancel()
    expect(wasCanceled()).toBe(false)
    expect(getPayments()[0].state).toBe('confirmed')
  })

  test('is canceled only after the time that the server may need to learn of a payment', async () => {
    const order = await openAndPay()
    server.responses.orderPayQuery = 'NOTPAY'
    void order.cancel()
    await advanceTime(MAX_SERVER_DELAY_MS - 2000)
    expect(wasCanceled()).toBe(false)
    expect(getPayments()[0].state).toBe('unknown')

    await advanceTime(3000)
    expect(wasCanceled()).toBe(true)
    expect(getPayments()[0].state).toBe('unpaid')
  })
})
