/** What the app checks before it starts a payment for a live room, or shares a link to one. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { payRoomOrder } from '@/features/live/room/payment'
import { shareLiveRoom } from '@/features/live/room/sharing'
import { payWithWechat } from '@/platform/payment'
import { fakeFetch, success, type FakeResponse } from '../support/fakeFetch'
import { orderInfo, paymentSession as session } from './paymentRequest'

// Vitest moves this call above the imports, so `payRoomOrder` already gets the mocked payment.
vi.mock('@/platform/payment')

beforeEach(() => {
  // Forgets the calls of the previous test, because the check that WeChat was not reached counts
  // calls.
  vi.mocked(payWithWechat).mockReset()
})
// The last test removes WeChat from the phone. This puts it back, so that the order of the tests
// doesn't matter.
afterEach(() => window.phone!.setInstalled!('wechat', true))

// The message lists the missing fields by name, separated by commas. A `sign` that is an object
// counts as missing, just like an empty `appid`.
test.each<{ problem: string; payload: object; response?: FakeResponse; message: string }>([
  {
    problem: 'the session is incomplete',
    payload: { session: { orderNo: '1' } },
    message: '直播支付会话缺失：accessToken,paymentNo',
  },
  {
    problem: 'the order is incomplete',
    payload: { session, orderInfo: { ...orderInfo, appid: '', sign: {} } },
    message: '微信 App 支付参数缺失：appid,sign',
  },
  {
    problem: 'the live service says that the session is not valid',
    payload: { session, orderInfo },
    response: success({ valid: false }),
    message: '直播支付会话已失效，请重新发起支付',
  },
  {
    problem: 'the live service rejects the request',
    payload: { session, orderInfo },
    response: 401,
    message: '直播支付会话已失效，请重新发起支付',
  },
  {
    problem: 'there is no network',
    payload: { session, orderInfo },
    response: 'offline',
    message: '直播支付会话校验失败，请稍后重试',
  },
])('a payment does not reach WeChat if $problem', async ({ payload, response, message }) => {
  // Incomplete payments are rejected before any request, so they need no response.
  fakeFetch({ 'bridge-session': response })
  // The room stays on top throughout, so each message comes from the problem that its row
  // describes.
  const isRoomOnTop = () => true
  expect(await payRoomOrder(payload, isRoomOnTop)).toEqual({ ok: false, message })
  // The result alone would not show this: a payment could have been started and then reported as
  // failed.
  expect(payWithWechat).not.toHaveBeenCalled()
})

/** A room may share this. Only URL parameters for tokens are forbidden, and not the word "token" elsewhere. */
const VALID_SHARE = { title: '直播', link: 'https://a.example/#/token' }
const INVALID_LINK = '直播分享链接无效'

// Each row changes one thing about a share that is otherwise valid. 'Access-Token' and
// 'access_token' are both caught, so neither capitals nor the kind of separator hide a token.
// Behind "#", parameters count both after a route with "?" and directly.
test.each([
  { problem: 'the link has no HTTPS', changes: { link: 'http://a.example/' }, message: INVALID_LINK },
  { problem: 'the link contains a user name', changes: { link: 'https://me@a.example/' }, message: INVALID_LINK },
  {
    problem: 'the link contains a token',
    changes: { link: 'https://a.example/?Access-Token=1' },
    message: INVALID_LINK,
  },
  {
    problem: 'the link contains a token behind "#"',
    changes: { link: 'https://a.example/#/room?a=1&refresh_token=1' },
    message: INVALID_LINK,
  },
  {
    problem: 'the part behind "#" consists of parameters, and one is a token',
    changes: { link: 'https://a.example/#access_token=1' },
    message: INVALID_LINK,
  },
  // The app has no message of its own for this.
  { problem: 'the title is blank', changes: { title: ' ' }, message: INVALID_LINK },
  {
    problem: 'the URL of the picture contains a token',
    changes: { imgUrl: 'https://a.example/a.png?token=1' },
    message: '直播分享封面无效',
  },
])('a room cannot share a link if $problem', async ({ changes, message }) => {
  // The changes come last, so they replace the valid values. `imgUrl` is not part of the valid
  // share and is added.
  expect(await shareLiveRoom({ ...VALID_SHARE, ...changes })).toEqual({ ok: false, message })
})

// The message about WeChat also proves that `VALID_SHARE` passes the other checks. Without this,
// the rows above could fail for a reason that has nothing to do with their changes.
test('a room cannot share a valid link if the phone has no WeChat', async () => {
  window.phone!.setInstalled!('wechat', false)
  expect(await shareLiveRoom(VALID_SHARE)).toEqual({ ok: false, message: '请先安装微信' })
})
