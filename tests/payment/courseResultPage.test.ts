import { expect, test } from 'vitest'
import { push } from '@/navigation'
import CourseCallResult from '@/pages/courseCallResult/CourseCallResult.vue'
import { storage } from '@/platform/storage'
import { PAY_METHOD, QUERY_TYPE } from '@/services/purchase'
import { advanceTime } from '../support/clock'
import { getRequests, getResultTitle, HttpError, server, storeAll, usePages } from './realPages'

const RESULT_PAGE = 'pages/courseCallResult/CourseCallResult'
const PAYMENT_QUERY = '/orderPayQuery'
/** The endpoint for the assistant of a new buyer. */
const ASSISTANT_PATH = '/vlmr/web/study/v1.0/pushQRCode'
/** The page waits this long before it asks the server for the result, because the server may learn of the payment late. */
const PAUSE_MS = 2000

usePages({ [RESULT_PAGE]: CourseCallResult })

test.each([
  { response: 'SUCCESS', title: '操作成功', isPaid: true },
  { response: 'NOTPAY', title: '支付失败', isPaid: false },
  { response: new HttpError(500), title: '支付结果确认中', isPaid: false },
])('shows $title for the order in the query', async ({ response, title, isPaid }) => {
  storeAll({
    pay: 1,
    payCourseOrderId: 'C1',
    payType: PAY_METHOD.WECHAT,
    queryType: QUERY_TYPE.CONTENT,
    businessId: 35,
  })
  server.responses[PAYMENT_QUERY] = response
  await push(RESULT_PAGE, { code: 'C2' })
  await advanceTime(PAUSE_MS - 100)
  expect(getResultTitle()).toBeUndefined()

  await advanceTime(200)
  expect(getResultTitle()).toBe(title)
  expect(getRequests(PAYMENT_QUERY)[0]).toMatchObject({ orderNO: 'C2', businessId: '35' })
  expect(storage.get('pay')).toBe(isPaid ? undefined : 1)
  expect(getRequests(ASSISTANT_PATH)).toHaveLength(isPaid ? 1 : 0)
})
