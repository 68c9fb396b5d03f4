import { expect, test } from 'vitest'
import { push } from '@/navigation'
import CourseCallResult from '@/pages/courseCallResult/CourseCallResult.vue'
import { storage } from '@/platform/storage'
import { PAY_METHOD, QUERY_TYPE } from '@/services/purchase'
import { advanceTime } from '../support/clock'
import { getResultTitle, getSentFields, HttpFailure, PAYMENT_QUERY_PATH, server, setUpApp, storeAll } from './realPages'

const RESULT_PAGE = 'pages/courseCallResult/CourseCallResult'
/** Returns the teaching assistant whom a new buyer can contact. */
const ASSISTANT_PATH = '/vlmr/web/study/v1.0/pushQRCode'
const ORDER_NO = 'C2'
/**
 * The page waits this long before it asks the server for the result, because the server may learn of the payment late.
 */
const QUERY_DELAY_MS = 2000

setUpApp({ [RESULT_PAGE]: CourseCallResult })

test.each([
  { response: 'SUCCESS', title: '操作成功', paidFlag: undefined, assistantRequests: 1 },
  { response: 'NOTPAY', title: '支付失败', paidFlag: 1, assistantRequests: 0 },
  { response: new HttpFailure(500), title: '支付结果确认中', paidFlag: 1, assistantRequests: 0 },
])('shows $title for the order in the query, not the stored one', async (result) => {
  storeAll({
    pay: 1, // The paying page sets this flag.
    payCourseOrderId: 'stored order',
    payType: PAY_METHOD.WECHAT,
    queryType: QUERY_TYPE.CONTENT,
    businessId: 35,
  })
  server.responses[PAYMENT_QUERY_PATH] = result.response
  await push(RESULT_PAGE, { code: ORDER_NO })
  await advanceTime(QUERY_DELAY_MS - 100)
  expect(getResultTitle()).toBeUndefined()

  await advanceTime(200)
  expect(getResultTitle()).toBe(result.title)
  expect(getSentFields(PAYMENT_QUERY_PATH)[0]).toMatchObject({ orderNO: ORDER_NO, businessId: '35' })
  expect(storage.get('pay')).toBe(result.paidFlag)
  expect(getSentFields(ASSISTANT_PATH)).toHaveLength(result.assistantRequests)
})
