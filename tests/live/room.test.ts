/*
 * Tests how the app answers a live room: which addresses may open, when a payment or a share goes
 * ahead, and what a hand-off to the shop leaves behind. The payment module is mocked and
 * `fakeService` plays the live service, so each test decides what both of them say. In the bridge
 * tests, a message goes in through `bridge.message`, and the replies are read from the recorded
 * arguments of `call`. Tests share the local storage and the payment mock, which are therefore
 * reset before each one.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { payForRoom, shareLiveRoom } from '@/features/live/room/requests'
import { useLiveBridge } from '@/features/live/room/useLiveBridge'
import { topPage } from '@/navigation'
import { emitPageEvent } from '@/navigation/page'
import { acceptHandOff } from '@/pages/live/trade/handOff'
import { withAppInBackground } from '@/platform/appState'
import { feedback } from '@/platform/feedback'
import { payWithWechat } from '@/platform/payment'
import { storage } from '@/platform/storage'
import { isAuthorizedLiveWebviewUrl, takeLiveAuthorization } from '@/services/live/address'
import { liveReentry, liveTrade } from '@/services/live/contexts'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { fakeService, ok, type Said } from './service'

vi.mock('@/platform/payment')

/**
 * The spaces, the slash and the ampersand are there on purpose: the bridge test expects the token
 * trimmed in the header, and both numbers encoded in the URL.
 */
const session = { accessToken: ' A ', orderNo: 'N/1', paymentNo: 'P&1' }
const orderInfo = { appid: 'a', partnerid: 'b', prepayid: 'c', noncestr: 'd', timestamp: 5, sign: 'e' }
const VALID = { 'bridge-session': ok({ valid: true }) }

afterEach(() => vi.useRealTimers())
beforeEach(() => {
  localStorage.clear()
  // The reset also removes the pending promises that one of the tests installs. Without it, later
  // payments would never finish.
  vi.mocked(payWithWechat).mockReset().mockResolvedValue('paid')
})

// The last valid moment is `expiresAt` itself, and 1 ms later is too late. The address has to
// match as text: decoding turns '%26' into '&', which is already another address. HTTP is refused
// even if exactly that address was allowed. Taking an authorization uses it up, so the second
// attempt fails.
test('an address opens only as it was allowed, in time, and once', () => {
  const url = 'https://room.example/#/a?b=%26'
  const allowed = { url, expiresAt: Date.now() + 60_000 }
  expect(isAuthorizedLiveWebviewUrl(url, allowed, allowed.expiresAt)).toBe(true)
  expect(isAuthorizedLiveWebviewUrl(url, allowed, allowed.expiresAt + 1)).toBe(false)
  expect(isAuthorizedLiveWebviewUrl(decodeURIComponent(url), allowed)).toBe(false)
  expect(isAuthorizedLiveWebviewUrl('http://room.example/', { ...allowed, url: 'http://room.example/' })).toBe(false)
  storage.set('authorizedLivePaymentWebview', allowed)
  expect([takeLiveAuthorization(url), takeLiveAuthorization(url)]).toEqual([true, false])
})

// The first two rows are offline but report missing fields, so the fields are checked before the
// service is asked. An empty text and an object both count as missing. A 401 means the same as
// `valid: false`, while a failed connection gets a message that suggests trying again.
test.each<[object, Said, string]>([
  [{ session: { orderNo: '1' } }, 'offline', '直播支付会话缺失：accessToken,paymentNo'],
  [{ session, orderInfo: { ...orderInfo, appid: '', sign: {} } }, 'offline', '微信 App 支付参数缺失：appid,sign'],
  [{ session, orderInfo }, ok({ valid: false }), '直播支付会话已失效，请重新发起支付'],
  [{ session, orderInfo }, 401, '直播支付会话已失效，请重新发起支付'],
  [{ session, orderInfo }, 'offline', '直播支付会话校验失败，请稍后重试'],
])('a payment that nobody vouches for never reaches WeChat (%#)', async (payload, said, message) => {
  fakeService({ 'bridge-session': said })
  expect(await payForRoom(payload, () => true)).toEqual({ ok: false, message })
  expect(payWithWechat).not.toHaveBeenCalled()
})

// The last row changes nothing, so it passes the checks of link, title and picture and fails only
// at WeChat. This also shows that "token" as a route behind "#" is fine, unlike a parameter with
// such a name.
test.each([
  [{ link: 'http://a.example/' }, '直播分享链接无效'],
  [{ link: 'https://me@a.example/' }, '直播分享链接无效'],
  [{ link: 'https://a.example/?Access-Token=1' }, '直播分享链接无效'],
  [{ link: 'https://a.example/#/room?a=1&refresh_token=1' }, '直播分享链接无效'],
  [{ title: ' ' }, '直播分享链接无效'],
  [{ imgUrl: 'https://a.example/a.png?token=1' }, '直播分享封面无效'],
  [{}, '请先安装微信'],
])('sharing %o is declined with %s', async (change, message) => {
  window.phone!.installed!('wechat', false)
  expect(await shareLiveRoom({ title: '直播', link: 'https://a.example/#/token', ...change })).toEqual({
    ok: false,
    message,
  })
})

describe('the bridge', () => {
  // `call` takes the place of the function that calls into the web page of the room. It returns
  // true and records the name of the callback, the request ID and the reply.
  async function openRoom() {
    const call = vi.fn((..._: unknown[]) => true)
    return { call, bridge: await runInPage(() => useLiveBridge(call), { path: 'pages/live/webview/LiveWebview' }) }
  }

  test('takes one payment at a time, and answers for the token meanwhile', async () => {
    const asked = fakeService(VALID)
    const { call, bridge } = await openRoom()
    // Both payments are sent without waiting in between. The second arrives while the first is
    // still running, and gets no reply at all.
    for (const requestId of [1, 2])
      bridge.message({ type: 'requestLivePayment', requestId, payload: { session, orderInfo } })
    bridge.message({ type: 'requestVelmoraToken', requestId: 3 })
    // Without a request ID there is nothing to answer to, so this message must not add a call.
    bridge.message({ type: 'requestVelmoraToken' })
    // The token is answered first, because the payment has to wait for the live service. IDs
    // arrive as numbers and go back as text.
    await vi.waitFor(() => expect(call).toHaveBeenCalledTimes(2))
    expect(call.mock.calls).toMatchObject([
      ['__velmoraLiveTokenCallback', '3', { ok: true, token: 't' }],
      ['__velmoraLivePaymentCallback', '1', { ok: true }],
    ])
    expect(vi.mocked(payWithWechat).mock.calls).toEqual([[{ ...orderInfo, timestamp: '5', package: 'Sign=WXPay' }]])
    expect(asked[0].url).toContain('/orders/N%2F1/payment/bridge-session?paymentNo=P%261')
    expect(asked[0].headers.Authorization).toBe('Bearer A')
  })

  test('whoever comes back from WeChat by hand may pay again, and each answer is for its own payment', async () => {
    vi.useFakeTimers()
    fakeService(VALID)
    // Keeps the function that settles each payment, so that the test can let WeChat answer late
    // and in the order it wants.
    const answers: Array<(answer: 'paid' | 'unpaid') => void> = []
    vi.mocked(payWithWechat).mockImplementation(() => new Promise((done) => answers.push(done)))
    const { call, bridge } = await openRoom()
    // Sends the payment, lets the check of the session finish, and then leaves the app and
    // returns, as a user does who comes back from WeChat by hand.
    async function pay(requestId: number) {
      bridge.message({ type: 'requestLivePayment', requestId, payload: { session, orderInfo } })
      await advanceTime(0)
      await withAppInBackground(async () => {})
    }
    const replies = () => call.mock.calls.map(([, id, reply]) => [id, reply])

    await pay(1)
    await advanceTime(2000)
    // Leaving again restarts the wait. 2000 ms had passed before, and 2000 ms after the second
    // return there is still no reply. It comes within the next 1000 ms.
    await withAppInBackground(() => advanceTime(5000)) // another look at WeChat
    await advanceTime(2000)
    expect(replies()).toEqual([])
    await advanceTime(1000)
    const doubt = ['1', { ok: false, message: '支付结果确认中，请稍后查看订单' }]
    expect(replies()).toEqual([doubt])

    await pay(2)
    // The first payment already got its doubtful reply. Its late result must neither cause a
    // second reply nor be taken for the result of payment 2, which is still open.
    answers[0]('paid')
    await advanceTime(0)
    expect(replies()).toEqual([doubt])
    answers[1]('unpaid')
    // This is longer than the wait after a return, so it shows that payment 2 gets no doubtful
    // reply on top of its real one.
    await advanceTime(10_000)
    expect(replies()).toEqual([doubt, ['2', { ok: false, message: '微信支付未完成' }]])
  })

  test('serves no stranger, and opens no route but the one to the shop', async () => {
    const { call, bridge } = await openRoom()
    const room = topPage.value!
    bridge.foreignMessage({ type: 'requestVelmoraToken', requestId: 1 })
    await emitPageEvent(room, 'titleButton', 0)
    expect(feedback.toast?.text).toBe('当前页面无权调用直播桥')
    expect(call).not.toHaveBeenCalled()
    // The comparison is by identity, so even a new page with the same path would fail the test.
    bridge.message({ type: 'openAppRoute', url: '/pages/profile/login/Login' })
    expect(topPage.value).toBe(room)
  })
})

describe('a hand-off', () => {
  const back = '/pages/live/entry?liveId=9'
  const handed = { traceId: 'T', liveId: '9', goodsId: '102', sourceType: 'A', returnUrl: back, reentryUrl: back }

  // An unknown action is treated as goods. Both logins are searched for in the stored contexts as
  // JSON text, so they would be found under any key.
  test('of goods keeps the known keys, and never a login', () => {
    expect(
      acceptHandOff({ ...handed, action: 'odd', token: 'secret', velmoraToken: 'secret' }).shopPage?.query,
    ).toEqual({
      id: '102',
    })
    expect(liveTrade.get()).toMatchObject({ action: 'goodsDetail', orderPlatform: '2' })
    expect(JSON.stringify([liveTrade.get(), liveReentry.get()])).not.toContain('secret')
  })

  // The same hand-off is refused until the stored entry state names the domain of its return URL.
  test('may lead back to the domain that the entry was assigned', () => {
    const fromThere = { ...handed, returnUrl: 'https://room.example/' }
    expect(acceptHandOff(fromThere).shopPage).toBeUndefined()
    storage.set('liveEntryState', { liveDomain: 'https://room.example' })
    expect(acceptHandOff(fromThere).shopPage).toBeDefined()
  })

  // The two flags say whether the stored purchase and the way back survive. A broken hand-off of
  // goods clears both, an order detail without an order leaves both, and the order list ends just
  // the purchase.
  test.each([
    [{ ...handed, traceId: '' }, '跳转失败', false, false],
    [{ action: 'orderDetail' }, '跳转失败', true, true],
    [{ action: 'orderList' }, '正在跳转订单页', false, true],
  ])('%o after one of goods says %s', (query, title, purchaseStays, wayBackStays) => {
    // Stores a purchase and a way back first. Otherwise a false flag would prove nothing.
    acceptHandOff(handed)
    expect(acceptHandOff(query).title).toBe(title)
    expect([Boolean(liveTrade.get()), Boolean(liveReentry.get())]).toEqual([purchaseStays, wayBackStays])
  })
})
