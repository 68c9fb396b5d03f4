/** The messages between a live room, which is a web page of another site, and the app. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useLiveBridge } from '@/features/live/room/useLiveBridge'
import { getOpenPages, topPage } from '@/navigation'
import { emitPageEvent } from '@/navigation/page'
import { withAppInBackground } from '@/platform/appState'
import { feedback } from '@/platform/feedback'
import { payWithWechat, type PaymentResult } from '@/platform/payment'
import { session } from '@/store/session'
import { advanceTime, leaveAppAndReturn, waitForPromises } from '../support/clock'
import { fakeFetch, success } from '../support/fakeFetch'
import { runInPage } from '../support/runInPage'
import { orderInfo, paymentSession } from './paymentRequest'

vi.mock('@/platform/payment')

const ROOM_PAGE = 'pages/live/webview/LiveWebview'
const SHOP_HAND_OFF_PAGE = 'pages/live/trade/TradeBridge'
const NOT_ALLOWED = '当前页面无权调用直播桥'

/** The live service confirms the payment session. */
const SESSION_IS_VALID = { 'bridge-session': success({ valid: true }) }
const UNKNOWN_RESULT = { ok: false, message: '支付结果确认中，请稍后查看订单' }

/** How long the app waits for a result after the user has returned from WeChat. */
const RESULT_TIMEOUT_MS = 3000

beforeEach(() => {
  localStorage.clear()
  feedback.toast = undefined
  vi.mocked(payWithWechat).mockReset().mockResolvedValue('paid')
})
afterEach(() => vi.useRealTimers())

/** Opens a live room, in which a user is logged in. `callRoom` records which functions of the room the app calls. */
async function openRoom() {
  const isRoomLoaded = true
  const callRoom = vi.fn((_functionName: string, ..._args: unknown[]) => isRoomLoaded)
  const roomListeners = await runInPage(() => useLiveBridge(callRoom), { path: ROOM_PAGE })
  return {
    callRoom,
    sendMessage: roomListeners.message,
    sendMessageFromOtherSite: roomListeners.foreignMessage,
    requestPayment: (requestId: number) =>
      roomListeners.message({ type: 'requestLivePayment', requestId, payload: { session: paymentSession, orderInfo } }),
  }
}

/**
 * Opens a room with fake timers. Each payment stays pending until the test calls `finishPayment`. The test has to use
 * the request ids 1, 2 and so on.
 */
async function openRoomWithPendingPayments() {
  vi.useFakeTimers()
  fakeFetch(SESSION_IS_VALID)
  const resolvers: Array<(result: PaymentResult) => void> = []
  vi.mocked(payWithWechat).mockImplementation(() => new Promise((resolve) => resolvers.push(resolve)))
  const { callRoom, requestPayment } = await openRoom()
  return {
    async openWechatAndReturn(requestId: number) {
      requestPayment(requestId)
      await advanceTime(0)
      // While WeChat is open, the app is in the background.
      await leaveAppAndReturn()
    },
    finishPayment: (requestId: number, result: PaymentResult) => resolvers[requestId - 1](result),
    getReplies: () => callRoom.mock.calls.map(([, requestId, response]) => ({ requestId, response })),
  }
}

test('a payment is confirmed by the live service and then sent to WeChat', async () => {
  const requests = fakeFetch(SESSION_IS_VALID)
  const { callRoom, requestPayment } = await openRoom()
  requestPayment(1)
  await vi.waitFor(() => expect(callRoom).toHaveBeenCalled())
  const orderNo = encodeURIComponent(paymentSession.orderNo)
  const paymentNo = encodeURIComponent(paymentSession.paymentNo)
  expect(requests[0].url).toContain(`/orders/${orderNo}/payment/bridge-session?paymentNo=${paymentNo}`)
  expect(requests[0].headers.Authorization).toBe(`Bearer ${paymentSession.accessToken.trim()}`)
  // WeChat expects strings, and this `package` in every order.
  const expectedOrder = { ...orderInfo, timestamp: String(orderInfo.timestamp), package: 'Sign=WXPay' }
  expect(vi.mocked(payWithWechat).mock.calls).toEqual([[expectedOrder]])
})

test('while a payment is running, a second one is ignored, but other requests get a reply', async () => {
  fakeFetch(SESSION_IS_VALID)
  const { callRoom, sendMessage, requestPayment } = await openRoom()
  requestPayment(1)
  requestPayment(2)
  sendMessage({ type: 'requestVelmoraToken', requestId: 3 })
  await vi.waitFor(() => expect(callRoom).toHaveBeenCalledTimes(2))
  await waitForPromises()
  expect(callRoom.mock.calls).toMatchObject([
    ['__velmoraLiveTokenCallback', '3', { ok: true, token: session.token }],
    ['__velmoraLivePaymentCallback', '1', { ok: true }],
  ])
  expect(payWithWechat).toHaveBeenCalledTimes(1)
})

test('a request without an id gets no reply', async () => {
  const { callRoom, sendMessage } = await openRoom()
  sendMessage({ type: 'requestVelmoraToken' })
  await waitForPromises()
  expect(callRoom).not.toHaveBeenCalled()
})

test('the result is unknown if the user has returned from WeChat, and no result follows', async () => {
  const { openWechatAndReturn, getReplies } = await openRoomWithPendingPayments()
  await openWechatAndReturn(1)
  await advanceTime(RESULT_TIMEOUT_MS - 1000)
  // The user opens WeChat again. The time only counts from their last return.
  await withAppInBackground(() => advanceTime(5000))
  await advanceTime(RESULT_TIMEOUT_MS - 1000)
  expect(getReplies()).toEqual([])
  await advanceTime(1000)
  expect(getReplies()).toEqual([{ requestId: '1', response: UNKNOWN_RESULT }])
})

test('after an unknown result the user can pay again, and a late result does not count for the new payment', async () => {
  const { openWechatAndReturn, finishPayment, getReplies } = await openRoomWithPendingPayments()
  await openWechatAndReturn(1)
  await advanceTime(RESULT_TIMEOUT_MS)
  await openWechatAndReturn(2)
  finishPayment(1, 'paid')
  await advanceTime(0)
  const firstReply = { requestId: '1', response: UNKNOWN_RESULT }
  expect(getReplies()).toEqual([firstReply])

  finishPayment(2, 'unpaid')
  // After a result, the timeout must not cause a second reply.
  await advanceTime(2 * RESULT_TIMEOUT_MS)
  const secondReply = { requestId: '2', response: { ok: false, message: '微信支付未完成' } }
  expect(getReplies()).toEqual([firstReply, secondReply])
})

test('another site that is shown in place of the room gets no reply, and cannot be shared', async () => {
  const { callRoom, sendMessageFromOtherSite } = await openRoom()
  sendMessageFromOtherSite({ type: 'requestVelmoraToken', requestId: 1 })
  expect(feedback.toast?.text).toBe(NOT_ALLOWED)

  feedback.toast = undefined
  const SHARE_BUTTON_INDEX = 0
  await emitPageEvent(topPage.value!, 'titleButton', SHARE_BUTTON_INDEX)
  expect(feedback.toast).toMatchObject({ text: NOT_ALLOWED })
  await waitForPromises()
  expect(callRoom).not.toHaveBeenCalled()
})

test('a room can open the hand-off to the shop, but no other page of the app', async () => {
  const { sendMessage } = await openRoom()
  sendMessage({ type: 'openAppRoute', url: '/pages/profile/login/Login' })
  sendMessage({ type: 'openAppRoute', url: `/${SHOP_HAND_OFF_PAGE}?goodsId=102` })
  await vi.waitFor(() => expect(topPage.value?.path).toBe(SHOP_HAND_OFF_PAGE))
  expect(getOpenPages().map(({ path }) => path)).toEqual([ROOM_PAGE, SHOP_HAND_OFF_PAGE])
})
