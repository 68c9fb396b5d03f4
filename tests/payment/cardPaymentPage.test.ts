import { expect, test, vi } from 'vitest'
import '@/app/PaymentNotice.vue' // The app imports it lazily, and advancing a fake clock doesn't wait for that.
import { getCurrentPath, push } from '@/navigation'
import PaymentList from '@/pages/shoping/fastPayment/paymentList.vue'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { BUSINESS_TYPE, PAY_METHOD, ORDER_TYPE } from '@/services/purchase'
import { storeNewPayment } from '@/services/purchase/paymentChanges'
import { findUnreadNotice } from '@/services/purchase/paymentNotices'
import { getPayments } from '@/services/purchase/payments'
import { advanceTime } from '../support/clock'
import { getSentFields, HOME_PAGE, HttpFailure, server, setUpApp, tapButton } from './realPages'
import { letAppReact } from './waits'

const CARD_PAGE = 'pages/shoping/fastPayment/paymentList'
const ORDER_NO = 'N1'

setUpApp({ [CARD_PAGE]: PaymentList })

/**
 * Opens the card page as after a restart. The selling page isn't open below it, which would otherwise show the result.
 */
async function openCardPageAfterRestart() {
  storeNewPayment(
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
  await letAppReact()
}

async function payWithSmsCode(code: string) {
  await tapButton('确认支付')
  const codeField = document.querySelector('input')!
  codeField.value = code
  codeField.dispatchEvent(new Event('input'))
  await letAppReact()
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
])('if the response of the bank is lost, and $situation: $message', async (result) => {
  let loseBankResponse = () => {}
  server.responses = {
    '/vlmr/web/4.3.300/member/queryCardList': [{ id: 1, agreeId: 'a', bankName: '工商银行', cardNumber: '**** 1' }],
    // The bank's reference for the SMS code. The app removes the escaped line break, and sends the rest back.
    '/callWeixin': { thpinfo: 'a\\nb' },
    '/orderPayQuery': result.paymentStatus,
    '/payConfirm': new Promise<HttpFailure>((resolve) => {
      loseBankResponse = () => resolve(new HttpFailure(504))
    }),
  }
  await openCardPageAfterRestart()
  await payWithSmsCode('123')
  // Stored before the bank responds, in case the app is killed now.
  expect(getPayments()[0].state).toBe('paying')

  loseBankResponse()
  await vi.waitFor(() => expect(feedback.toast?.text).toBe(result.message))
  expect(storage.get('fastPayStatus')).toBe(result.storedResult)
  expect(getPayments()[0].state, 'until the page closes').toBe('paying')

  await tapButton('确认支付')
  expect(getSentFields('/callWeixin'), 'no second SMS code').toHaveLength(1)
  expect(getSentFields('/payConfirm')[0]).toMatchObject({ orderCode: ORDER_NO, thpinfo: 'ab', smsCode: '123' })

  await advanceTime(1000) // The page closes a second after its message.
  expect(getCurrentPath()).toBe(HOME_PAGE)
  expect(findUnreadNotice()?.state).toBe(result.finalState)
})
