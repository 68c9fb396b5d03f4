/** The page that shows whether the payment for a course was successful. */

import { expect, test } from 'vitest'
import { push } from '@/navigation'
import CourseCallResult from '@/pages/courseCallResult/CourseCallResult.vue'
import { storage } from '@/platform/storage'
import { PAY_METHOD, QUERY_TYPE } from '@/services/purchase'
import { advanceTime } from '../support/clock'
import { getSentFields, SERVER_ERROR, server } from './fakeServer'
import { getResultTitle, setUpApp, storeAll } from './realPages'

const RESULT_PAGE = 'pages/courseCallResult/CourseCallResult'
const ORDER_NO = 'C2'

/**
 * The page waits this long before it asks the server for the result, because the server may learn of the payment late.
 */
const QUERY_DELAY_MS = 2000

setUpApp({ [RESULT_PAGE]: CourseCallResult })

async function openResultPage(paymentStatus: unknown) {
  storeAll({
    pay: 1, // Set by the paying page. The result page removes it after a successful payment.
    payCourseOrderId: 'stored order',
    payType: PAY_METHOD.WECHAT,
    queryType: QUERY_TYPE.CONTENT,
    businessId: 35,
  })
  server.responses.orderPayQuery = paymentStatus
  await push(RESULT_PAGE, { code: ORDER_NO })
}

test('the page waits before it asks for the result', async () => {
  await openResultPage('SUCCESS')
  await advanceTime(QUERY_DELAY_MS - 100)
  expect(getSentFields('orderPayQuery')).toEqual([])
  expect(getResultTitle()).toBeUndefined()
})

// `pushQRCode` loads the teaching assistant whom a new buyer can contact.
test.each([
  { paymentStatus: 'SUCCESS', title: '操作成功', flagAfterwards: undefined, assistantRequests: 1 },
  { paymentStatus: 'NOTPAY', title: '支付失败', flagAfterwards: 1, assistantRequests: 0 },
  { paymentStatus: SERVER_ERROR, title: '支付结果确认中', flagAfterwards: 1, assistantRequests: 0 },
])('the page shows "$title" for the order in the query, not for the stored one', async (result) => {
  await openResultPage(result.paymentStatus)
  await advanceTime(QUERY_DELAY_MS + 100)
  expect(getResultTitle()).toBe(result.title)
  expect(getSentFields('orderPayQuery')[0]).toMatchObject({ orderNO: ORDER_NO, businessId: '35' })
  expect(storage.get('pay')).toBe(result.flagAfterwards)
  expect(getSentFields('pushQRCode')).toHaveLength(result.assistantRequests)
})
