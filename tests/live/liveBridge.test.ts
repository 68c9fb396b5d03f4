import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useLiveBridge } from '@/features/live/room/useLiveBridge'
import { topPage } from '@/navigation'
import { emitPageEvent } from '@/navigation/page'
import { withAppInBackground } from '@/platform/appState'
import { feedback } from '@/platform/feedback'
import { payWithWechat } from '@/platform/payment'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { fakeFetch, success } from './fakeFetch'
import { orderInfo, session } from './paymentRequest'

/** The messages between a live room and the app. */

vi.mock('@/platform/payment')

const VALID_SESSION = { 'bridge-session': success({ valid: true }) }
/** How long the app waits for a result after the user has returned from WeChat. */
const RESULT_TIMEOUT_MS = 3000

beforeEach(() => {
  localStorage.clear()
  vi.mocked(payWithWechat).mockReset().mockResolvedValue('paid')
})
afterEach(() => vi.useRealTimers())

/** `callRoom` records the app's calls of functions in the room's web page. */
async function openRoom() {
  const callRoom = vi.fn((..._: unknown[]) => true)
  const bridge = await runInPage(() => useLiveBridge(callRoom), { path: 'pages/live/webview/LiveWebview' })
  const requestPayment = (requestId: number) =>
    bridge.message({ type: 'requestLivePayment', requestId, payload: { session, orderInfo } })
  return { callRoom, bridge, requestPayment }
}

test('a payment is confirmed by the live service and then sent to WeChat', async () => {
  const requests = fakeFetch(VALID_SESSION)
  const { callRoom, requestPayment } = await openRoom()
  requestPayment(1)
  await vi.waitFor(() => expect(callRoom).toHaveBeenCalled())
  expect(requests[0].url).toContain('/orders/N%2F1/payment/bridge-session?paymentNo=P%261')
  expect(requests[0].headers.Authorization).toBe('Bearer A')
  expect(vi.mocked(payWithWechat).mock.calls).toEqual([[{ ...orderInfo, timestamp: '5', package: 'Sign=WXPay' }]])
})

test('while a payment is running, a second one is ignored, but other requests get a reply', async () => {
  fakeFetch(VALID_SESSION)
  const { callRoom, bridge, requestPayment } = await openRoom()
  requestPayment(1)
  requestPayment(2)
  bridge.message({ type: 'requestVelmoraToken', requestId: 3 })
  const withoutRequestId = { type: 'requestVelmoraToken' }
  bridge.message(withoutRequestId)
  await vi.waitFor(() => expect(callRoom).toHaveBeenCalledTimes(2))
  expect(callRoom.mock.calls).toMatchObject([
    ['__velmoraLiveTokenCallback', '3', { ok: true, token: 't' }],
    ['__velmoraLivePaymentCallback', '1', { ok: true }],
  ])
  expect(payWithWechat).toHaveBeenCalledTimes(1)
})

/** Opens a room in which WeChat sends its results only when the test does. */
async function openRoomWithPendingPayments() {
  vi.useFakeTimers()
  fakeFetch(VALID_SESSION)
  const resolvePayment: Array<(result: 'paid' | 'unpaid') => void> = []
  vi.mocked(payWithWechat).mockImplementation(() => new Promise((resolve) => resolvePayment.push(resolve)))
  const { callRoom, requestPayment } = await openRoom()
  async function payAndReturn(requestId: number) {
    requestPayment(requestId)
    await advanceTime(0)
    await withAppInBackground(async () => {})
  }
  const getReplies = () => callRoom.mock.calls.map(([, requestId, response]) => ({ requestId, response }))
  return { payAndReturn, getReplies, resolvePayment }
}
const UNKNOWN_RESULT = { requestId: '1', response: { ok: false, message: '支付结果确认中，请稍后查看订单' } }

test('the result is unknown if the user has returned from WeChat, and no result follows', async () => {
  const { payAndReturn, getReplies } = await openRoomWithPendingPayments()
  await payAndReturn(1)
  await advanceTime(RESULT_TIMEOUT_MS - 1000)
  // The user opens WeChat again. The time only counts from their last return.
  await withAppInBackground(() => advanceTime(5000))
  await advanceTime(RESULT_TIMEOUT_MS - 1000)
  expect(getReplies()).toEqual([])
  await advanceTime(1000)
  expect(getReplies()).toEqual([UNKNOWN_RESULT])
})

test('after an unknown result the user can pay again, and a late result does not count for the new payment', async () => {
  const { payAndReturn, getReplies, resolvePayment } = await openRoomWithPendingPayments()
  await payAndReturn(1)
  await advanceTime(RESULT_TIMEOUT_MS)
  await payAndReturn(2)
  resolvePayment[0]('paid')
  await advanceTime(0)
  expect(getReplies()).toEqual([UNKNOWN_RESULT])

  resolvePayment[1]('unpaid')
  await advanceTime(10_000)
  const secondReply = { requestId: '2', response: { ok: false, message: '微信支付未完成' } }
  expect(getReplies()).toEqual([UNKNOWN_RESULT, secondReply])
})

test('another site that is shown in place of the room gets no reply, and cannot be shared', async () => {
  const { callRoom, bridge } = await openRoom()
  bridge.foreignMessage({ type: 'requestVelmoraToken', requestId: 1 })
  const SHARE_BUTTON = 0
  await emitPageEvent(topPage.value!, 'titleButton', SHARE_BUTTON)
  expect(feedback.toast?.text).toBe('当前页面无权调用直播桥')
  expect(callRoom).not.toHaveBeenCalled()
})

test('a room can open no page of the app except for the hand-off to the shop', async () => {
  const { bridge } = await openRoom()
  const roomPage = topPage.value
  bridge.message({ type: 'openAppRoute', url: '/pages/profile/login/Login' })
  expect(topPage.value).toBe(roomPage)
})
