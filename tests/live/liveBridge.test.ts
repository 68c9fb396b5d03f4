/** The messages between a live room, which is a web page of another site, and the app. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useLiveBridge } from '@/features/live/room/useLiveBridge'
import { topPage } from '@/navigation'
import { emitPageEvent } from '@/navigation/page'
import { withAppInBackground } from '@/platform/appState'
import { feedback } from '@/platform/feedback'
import { payWithWechat, type PaymentResult } from '@/platform/payment'
import { session as userSession } from '@/store/session'
import { advanceTime, waitForPromises } from '../support/clock'
import { fakeFetch, success } from '../support/fakeFetch'
import { runInPage } from '../support/runInPage'
import { orderInfo, session } from './paymentRequest'

vi.mock('@/platform/payment')

const ROOM_PAGE = 'pages/live/webview/LiveWebview'
const SHOP_HAND_OFF_PAGE = 'pages/live/trade/TradeBridge'
const NOT_ALLOWED = '当前页面无权调用直播桥'
const VALID_SESSION = { 'bridge-session': success({ valid: true }) }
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
      roomListeners.message({ type: 'requestLivePayment', requestId, payload: { session, orderInfo } }),
  }
}

/**
 * Opens a room with fake timers. Each payment stays pending until the test calls `finishPayment`. The payments are
 * numbered from 0.
 */
async function openRoomWithPendingPayments() {
  vi.useFakeTimers()
  fakeFetch(VALID_SESSION)
  const resolvers: Array<(result: PaymentResult) => void> = []
  vi.mocked(payWithWechat).mockImplementation(() => new Promise((resolve) => resolvers.push(resolve)))
  const { callRoom, requestPayment } = await openRoom()
  return {
    async openWechatAndReturn(requestId: number) {
      requestPayment(requestId)
      await advanceTime(0)
      // While WeChat is open, the app is in the background.
      await withAppInBackground(async () => {})
    },
    finishPayment: (index: number, result: PaymentResult) => resolvers[index](result),
    getReplies: () => callRoom.mock.calls.map(([, requestId, response]) => ({ requestId, response })),
  }
}
const UNKNOWN_RESULT_REPLY = { requestId: '1', response: { ok: false, message: '支付结果确认中，请稍后查看订单' } }

test('a payment is confirmed by the live service and then sent to WeChat', async () => {
  const requests = fakeFetch(VALID_SESSION)
  const { callRoom, requestPayment } = await openRoom()
  requestPayment(1)
  await vi.waitFor(() => expect(callRoom).toHaveBeenCalled())
  const orderNo = encodeURIComponent(session.orderNo)
  const paymentNo = encodeURIComponent(session.paymentNo)
  expect(requests[0].url).toContain(`/orders/${orderNo}/payment/bridge-session?paymentNo=${paymentNo}`)
  expect(requests[0].headers.Authorization).toBe(`Bearer ${session.accessToken.trim()}`)
  const expectedOrder = { ...orderInfo, timestamp: String(orderInfo.timestamp), package: 'Sign=WXPay' }
  expect(vi.mocked(payWithWechat).mock.calls).toEqual([[expectedOrder]])
})

test('while a payment is running, a second one is ignored, but other requests get a reply', async () => {
  fakeFetch(VALID_SESSION)
  const { callRoom, sendMessage, requestPayment } = await openRoom()
  requestPayment(1)
  requestPayment(2)
  sendMessage({ type: 'requestVelmoraToken', requestId: 3 })
  await vi.waitFor(() => expect(callRoom).toHaveBeenCalledTimes(2))
  await waitForPromises()
  expect(callRoom.mock.calls).toMatchObject([
    ['__velmoraLiveTokenCallback', '3', { ok: true, token: userSession.token }],
    ['__velmoraLivePaymentCallback', '1', { ok: true }],
  ])
  expect(payWithWechat).toHaveBeenCalledTimes(1)
})

test('a request without an id gets no reply', async () => {
  const { callRoom, sendMessage } = await openRoom()
  sendMessage({ type: 'requestVelmoraToken' })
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
  expect(getReplies()).toEqual([UNKNOWN_RESULT_REPLY])
})

test('after an unknown result the user can pay again, and a late result does not count for the new payment', async () => {
  const { openWechatAndReturn, finishPayment, getReplies } = await openRoomWithPendingPayments()
  await openWechatAndReturn(1)
  await advanceTime(RESULT_TIMEOUT_MS)
  await openWechatAndReturn(2)
  finishPayment(0, 'paid')
  await advanceTime(0)
  expect(getReplies()).toEqual([UNKNOWN_RESULT_REPLY])

  finishPayment(1, 'unpaid')
  // After a result, the timeout must not cause a second reply.
  await advanceTime(2 * RESULT_TIMEOUT_MS)
  const secondReply = { requestId: '2', response: { ok: false, message: '微信支付未完成' } }
  expect(getReplies()).toEqual([UNKNOWN_RESULT_REPLY, secondReply])
})

test('another site that is shown in place of the room gets no reply, and cannot be shared', async () => {
  const { callRoom, sendMessageFromOtherSite } = await openRoom()
  sendMessageFromOtherSite({ type: 'requestVelmoraToken', requestId: 1 })
  expect(feedback.toast?.text).toBe(NOT_ALLOWED)

  feedback.toast = undefined
  const SHARE_BUTTON_INDEX = 0
  await emitPageEvent(topPage.value!, 'titleButton', SHARE_BUTTON_INDEX)
  expect(feedback.toast).toMatchObject({ text: NOT_ALLOWED })
  expect(callRoom).not.toHaveBeenCalled()
})

test('a room can open the hand-off to the shop, but no other page of the app', async () => {
  const { sendMessage } = await openRoom()
  sendMessage({ type: 'openAppRoute', url: '/pages/profile/login/Login' })
  await waitForPromises()
  expect(topPage.value?.path).toBe(ROOM_PAGE)

  sendMessage({ type: 'openAppRoute', url: `/${SHOP_HAND_OFF_PAGE}?goodsId=102` })
  await vi.waitFor(() => expect(topPage.value?.path).toBe(SHOP_HAND_OFF_PAGE))
})
