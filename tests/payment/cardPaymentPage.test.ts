/** The page on which the user pays with a bank card and an SMS code. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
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
import { createDeferred } from '../support/deferred'
import { getSentFields, SERVER_ERROR, server } from './fakeServer'
import { HOME_PAGE, setUpApp, tapButton } from './realPages'
import { letAppReact } from './waits'

const CARD_PAGE = 'pages/shoping/fastPayment/paymentList'
const ORDER_NO = 'N1'

setUpApp({ [CARD_PAGE]: PaymentList })

/** Opens the card page alone, as after a restart. A selling page below it would show the result itself. */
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

/** Pays with a card. The bank responds when the test resolves the returned `bankResponse`. */
async function payWithCard(paymentStatus: string) {
  const bankResponse = createDeferred<unknown>()
  server.responses = {
    memberQueryCardList: [{ id: 1, agreeId: 'a', bankName: '工商银行', cardNumber: '**** 1' }],
    // The bank's reference for the SMS code. The real server escapes its line break, and the app has to remove that.
    callWeixin: { thpinfo: 'a\\nb' },
    orderPayQuery: paymentStatus,
    payConfirm: bankResponse.promise,
  }
  await openCardPageAfterRestart()
  await payWithSmsCode('123')
  return { bankResponse }
}

test('the payment is stored before the bank responds, in case the app is killed', async () => {
  await payWithCard('SUCCESS')
  expect(getSentFields('payConfirm')).toMatchObject([{ orderCode: ORDER_NO, thpinfo: 'ab', smsCode: '123' }])
  expect(getPayments()[0].state).toBe('paying')
})

describe.each([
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
])('if the response of the bank is lost, and $situation', (result) => {
  beforeEach(async () => {
    const { bankResponse } = await payWithCard(result.paymentStatus)
    bankResponse.resolve(SERVER_ERROR)
    await vi.waitFor(() => expect(feedback.toast?.text).toBe(result.message))
  })

  test('the card page shows what the server knows about the payment, and then closes', async () => {
    expect(storage.get('fastPayStatus')).toBe(result.storedResult)
    expect(getPayments()[0].state, 'until the page closes').toBe('paying')

    await advanceTime(1000) // The page closes a second after its message.
    expect(getCurrentPath()).toBe(HOME_PAGE)
    expect(findUnreadNotice()?.state).toBe(result.finalState)
  })

  test('another tap on the pay button does not request a second SMS code', async () => {
    await tapButton('确认支付')
    expect(getSentFields('callWeixin')).toHaveLength(1)
  })
})
