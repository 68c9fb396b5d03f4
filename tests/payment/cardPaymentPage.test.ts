import { expect, test, vi } from 'vitest'
import '@/app/PaymentNotice.vue' // The app loads it later, and a fake clock doesn't wait for that.
import { getCurrentRoute, push } from '@/navigation'
import PaymentList from '@/pages/shoping/fastPayment/paymentList.vue'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { BUSINESS_TYPE, PAY_METHOD, ORDER_TYPE } from '@/services/purchase'
import { startPayment } from '@/services/purchase/paymentChanges'
import { findUnreadNotice } from '@/services/purchase/paymentNotices'
import { getPayments } from '@/services/purchase/payments'
import { advanceTime } from '../support/clock'
import { getRequests, HOME_PAGE, HttpError, letPageReact, server, tapButton, usePages } from './realPages'

const CARD_PAGE = 'pages/shoping/fastPayment/paymentList'
const ORDER_NO = 'N1'

usePages({ [CARD_PAGE]: PaymentList })

/** The app was restarted while the card page was open. So no page below is waiting for the payment. */
async function openCardPageAfterRestart() {
  startPayment(
    {
      state: 'new',
      orderNo: ORDER_NO,
      purpose: 'course',
      product: { kind: 'course', id: 7 },
      method: PAY_METHOD.CARD,
      target: HOME_PAGE,
      pageUrl: '',
      createdAt: Date.now(),
    },
    'cardListOpened',
  )
  const payInfo = {
    businessType: BUSINESS_TYPE.GENERAL,
    orderCode: ORDER_NO,
    orderId: 5,
    type: ORDER_TYPE.CONTENT,
    paymentAmount: '9.50',
  }
  await push(CARD_PAGE, { payInfo })
  await letPageReact()
}

async function payWithSmsCode(code: string) {
  await tapButton('确认支付')
  const codeField = document.querySelector('input')!
  codeField.value = code
  codeField.dispatchEvent(new Event('input'))
  await letPageReact()
  await tapButton('提交')
}

test.each([
  {
    situation: 'the server has the money',
    paymentStatus: 'SUCCESS',
    message: '支付成功',
    storedResult: 'success',
    finalState: 'paid',
  },
  {
    situation: 'the server does not know of the payment',
    paymentStatus: 'NOTPAY',
    message: '银行还没有确认，请稍后查看支付结果',
    storedResult: undefined,
    finalState: 'unknown',
  },
])('the bank does not respond, and $situation: $message', async (expected) => {
  let respondAsBank = (_response: HttpError) => {}
  server.responses = {
    '/vlmr/web/4.3.300/member/queryCardList': [{ id: 1, agreeId: 'a', bankName: '工商银行', cardNumber: '**** 1' }],
    // The bank's id of the payment. The app removes the escaped line break, and sends the rest back.
    '/callWeixin': { thpinfo: 'a\\nb' },
    '/orderPayQuery': expected.paymentStatus,
    '/payConfirm': new Promise<HttpError>((resolve) => {
      respondAsBank = resolve
    }),
  }
  await openCardPageAfterRestart()
  await payWithSmsCode('123')
  expect(getPayments()[0].state, 'stored before the bank responds, since the app may end here').toBe('paying')

  respondAsBank(new HttpError(504))
  await vi.waitFor(() => expect(feedback.toast?.text).toBe(expected.message))
  expect(storage.get('fastPayStatus')).toBe(expected.storedResult)
  expect(getPayments()[0].state).toBe('paying')

  await tapButton('确认支付')
  expect(getRequests('/callWeixin'), 'no second SMS code').toHaveLength(1)
  expect(getRequests('/payConfirm')[0]).toMatchObject({ orderCode: ORDER_NO, thpinfo: 'ab', smsCode: '123' })

  await advanceTime(1000)
  expect(getCurrentRoute()).toBe(HOME_PAGE)
  expect(findUnreadNotice()?.state).toBe(expected.finalState)
})
