/*
 * Runs the purchase service inside the mounted app, with a fake phone bridge, a fake server and
 * fake timers. A test sets what the next page sells, opens that page, and calls `purchase.start`
 * or `purchase.pay`. It then lets the payment channel answer through `phone.answer`, or brings the
 * app back to the foreground without an answer. The results are read from storage, toasts, open
 * pages and the list of payments. These fakes are shared variables that `beforeEach` resets, so
 * options that a page takes over during setup must be changed before it is opened.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { createApp, defineComponent, h } from 'vue'
import { back, getCurrentRoute, getOpenPages, push, relaunch } from '@/navigation'
import { setPageLoader } from '@/navigation/pageCode'
import { RequestError } from '@/apis/http'
import App from '@/app/App.vue'
import { config } from '@/config'
import { watchAppState } from '@/platform/appState'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { launchState } from '@/services/launch'
import { usePurchase, type PaymentChoice, type Order, type Purchase, type Purpose } from '@/services/purchase'
import { resumePayments, payingPages } from '@/services/purchase/paymentResults'
import { openPaidProduct } from '@/services/purchase/afterPayment'
import { payments, type Payment } from '@/services/purchase/payments'
import { paymentStates, findUnreadNotice } from '@/services/purchase/paymentStates'
import { endSession, startSession } from '@/store/session'

const HOME = 'pages/index/Index'
const COURSE = 'pages/home/courseDetail/CourseDetail'
const OTHER = 'pages/home/curriculum/Curriculum'
/**
 * The target has the same route as the page that pays. Tests that expect a page change therefore
 * compare page keys or `isClosed`, because the route alone would look unchanged.
 */
const TARGET = `/${COURSE}?courseId=7`

/** The page that pays, and what it is told to buy. */
let purpose: Purpose
let order: ReturnType<typeof vi.fn<(choice: PaymentChoice) => Promise<Order>>>
let target: string
let coins: ((choice: PaymentChoice) => Promise<void>) | undefined
let owned: (() => Promise<boolean | undefined>) | undefined
const product = { kind: 'course', id: 7, name: '睡眠课' }
let purchase: Purchase
/**
 * `setup` runs once for each opened page and hands over the current `purpose`, `order`, `coins`
 * and `owned`. Assigning a new value later has no effect on an open page, which is why many tests
 * push the page again. `purchase` belongs to the page that was set up last.
 */
const Page = defineComponent({
  setup: () => {
    purchase = usePurchase(purpose, {
      product: () => product,
      target: () => target,
      createOrder: order,
      payWithCoins: coins,
      checkOwned: owned,
    })
    return () => h('p')
  },
})

/** The phone: what each channel answers, and what it was asked. */
const phone = {
  answer: undefined as unknown as (outcome: unknown) => void,
  launched: '',
  asked: [] as string[],
  installed: true,
  heard: {} as Record<string, () => void>,
}
/** The server: answers by path; an Error is a lost connection. */
let server: Record<string, unknown>
/**
 * Paths are listed in the order of the requests, including those that end in a lost connection.
 */
let requests: string[]

setPageLoader(async (path) => ({ default: path === COURSE ? Page : defineComponent(() => () => h('p')) }))
window.velmoraBridge = {
  os: 'android',
  // One listener is kept for each event name, so a later registration replaces the earlier one.
  // `returns` calls these listeners directly.
  on: (name: string, heard: () => void) => {
    phone.heard[name] = heard
    return () => {}
  },
  async call(name: string) {
    // These three questions are answered without an entry in `asked`. That list therefore shows
    // only the calls that matter to the tests, such as opening a channel or a URL.
    if (name === 'isInstalled') return phone.installed
    if (name === 'launchArguments') return phone.launched
    if (name === 'clearLaunchArguments') return void (phone.launched = '')
    phone.asked.push(name)
    // The call stays pending until the test calls `phone.answer`. Opening another channel replaces
    // that function, so it then answers only the newest call.
    if (name.startsWith('payWith'))
      return new Promise((done) => {
        phone.answer = done
      })
  },
} as never
// The bridge must exist before this call, and the listeners registered here must exist before
// `returns` uses them. `beforeEach` leaves `phone.heard` alone for that reason.
watchAppState()
createApp(App).mount(document.body.appendChild(document.createElement('div')))

/**
 * Reads the newest payment. It is undefined while no payment has been recorded, which some tests
 * use to show that nothing was started.
 */
const state = () => payments().at(-1)?.state
/** What the shell's card says. */
const told = () => findUnreadNotice() && paymentStates[findUnreadNotice()!.state].outcome

/**
 * Twenty milliseconds let pending promises and very short timers finish, but stay far below the
 * 1500 ms after which a paid page is replaced.
 */
const settled = () => vi.advanceTimersByTimeAsync(20)
/**
 * Gives the route and its query as one string, for example `pages/home/courseDetail/CourseDetail
 * courseId=7`.
 */
const route = () =>
  `${getCurrentRoute()}${Object.entries(getOpenPages().at(-1)!.query)
    .map(([key, value]) => ` ${key}=${value}`)
    .join('')}`
/** Leaves for another app and comes back. */
async function returns(launched = '') {
  // The launch arguments are set between hiding and showing, so the app finds them when it comes
  // to the foreground, as it would after another app has opened it.
  phone.heard.appHide()
  phone.launched = launched
  phone.heard.appShow()
  await settled()
}

beforeEach(async () => {
  // The timers are replaced before any page opens, so that the delays of the purchase run on the
  // fake clock.
  vi.useFakeTimers()
  vi.stubGlobal(
    'fetch',
    vi.fn(async (url: string) => {
      const path = new URL(url).pathname
      const data = server[path]
      requests.push(path)
      if (data instanceof Error) throw data
      // The server can refuse in a regular response with a code other than 0. That is a different
      // case from an `Error`, which makes `fetch` itself fail. A path without an entry succeeds
      // with `data: null`.
      if (data === 'busy') return new Response(JSON.stringify({ code: 9, msg: '系统繁忙' }))
      return new Response(JSON.stringify({ code: 0, msg: '', data: data ?? null }))
    }),
  )
  localStorage.clear()
  Object.assign(phone, { launched: '', asked: [], installed: true })
  // This collection lives in a module and would otherwise carry pages from one test into the next.
  payingPages.clear()
  feedback.toast = undefined
  purpose = 'course'
  target = TARGET
  coins = owned = undefined
  window.velmoraBridge!.os = 'android'
  server = { '/callWeixin': { prepayId: 'p1' }, '/aliPayOrder': 'text' }
  requests = []
  order = vi.fn(async () => ({ orderNo: 'N1', orderId: 1 }))
  // The paying page is put on top of the home page, so `back` has somewhere to go and an untouched
  // stack has two pages.
  await relaunch(HOME)
  await push(COURSE, { courseId: 7 })
})

test('two taps make one order; what it brings is there at once, the page changes after the words', async () => {
  // Both calls start before either has finished, so the second must be stopped by the lock and not
  // by a result.
  await Promise.all([purchase.pay({ method: 1, amount: '9.90' }), purchase.pay({ method: 1, amount: '9.90' })])
  expect(order).toHaveBeenCalledOnce()
  expect(phone.asked).toEqual(['payWithWechat'])
  const paying = getOpenPages().at(-1)!.key
  phone.answer('paid')
  await settled()
  // The mark in storage and the toast come at once, while the page stays and remains locked. After
  // 1500 ms there are still two pages, but the upper one has a new key: it was replaced, not
  // stacked.
  expect([storage.get('pay'), feedback.toast?.text, purchase.isLocked, state()]).toEqual([1, '购买成功', true, 'paid'])
  expect(getOpenPages().at(-1)!.key).toBe(paying)
  await vi.advanceTimersByTimeAsync(1500)
  expect(getOpenPages()).toHaveLength(2)
  expect(getOpenPages().at(-1)!.key).not.toBe(paying)
})

test('a member who has gone on is not thrown back; the paid page gives way when it shows again', async () => {
  await purchase.pay({ method: 1, amount: '9.90' })
  phone.answer('paid')
  await settled()
  const paying = getOpenPages().at(-1)!
  await push(OTHER)
  // The 3000 ms cover the usual delay of 1500 ms twice, so a page change that was merely late
  // would show up here.
  await vi.advanceTimersByTimeAsync(3000)
  expect(getCurrentRoute()).toBe(OTHER)
  await back()
  await settled()
  expect(getCurrentRoute()).toBe(COURSE)
  expect(paying.view.isClosed).toBe(true)
})

test('beans that cover the price are not spent twice after a lost answer', async () => {
  // The record answers in this order: not owned, no answer, owned. The response to the order is
  // lost, so the app can't know whether the beans are spent. The second tap must end in success
  // through the record, with `order` called only once.
  const records = [false, undefined, true]
  owned = async () => records.shift()
  order.mockRejectedValue(new RequestError('offline', 'responseLost'))
  await push(COURSE, { courseId: 8 })
  await purchase.pay({ amount: '0.00', integral: '9.9' })
  expect(feedback.toast?.text).toBe('offline')
  await purchase.pay({ amount: '0.00', integral: '9.9' })
  expect([order.mock.calls.length, feedback.toast?.text]).toEqual([1, '购买成功'])
})

test('what was bought on another phone is not sold again, and the record is asked once a sale', async () => {
  const record = vi.fn(async () => false)
  owned = record
  await push(COURSE, { courseId: 8 })
  // `start` and the following `pay` belong to one sale and share one look at the record. The
  // answer `unpaid` ends that sale, so the next `start` has to ask again and learns of the
  // purchase made elsewhere.
  await purchase.start({ priceInfo: { price: '9.90' } })
  await purchase.pay({ method: 1, amount: '9.90' })
  expect([record.mock.calls.length, order.mock.calls.length]).toEqual([1, 1])
  phone.answer('unpaid')
  await settled()

  record.mockResolvedValue(true)
  await purchase.start({ priceInfo: { price: '9.90' } })
  expect([purchase.sheetOffer, order.mock.calls.length, feedback.toast?.text]).toEqual([
    undefined,
    1,
    '您已购买，无需再次支付',
  ])
})

test.each([null, {}])('a price answered as %j opens no sheet', async (info) => {
  await purchase.start(async () => ({ priceInfo: info as never }))
  expect([purchase.sheetOffer, feedback.toast?.text]).toEqual([undefined, '价格没有加载出来，请稍后再试'])
})

test('nobody pays for an order that has closed under the sheet', async () => {
  await purchase.start({ priceInfo: { price: '9.90' }, expiresAt: Date.now() + 1000 })
  // The clock stops exactly at `expiresAt`, so the boundary itself already counts as closed. The
  // refusal comes before an order is made.
  await vi.advanceTimersByTimeAsync(1000)
  await purchase.pay({ method: 1, amount: '9.90' })
  expect([order.mock.calls, phone.asked, feedback.toast?.text]).toEqual([[], [], '订单已关闭'])
})

test('a closed cash desk is no purchase, and it may be tried again', async () => {
  await purchase.pay({ method: 2, amount: '9.90' })
  phone.answer('unpaid')
  await settled()
  expect([storage.get('pay'), feedback.toast?.text, purchase.isLocked, state()]).toEqual([
    undefined,
    '支付未完成',
    false,
    'unpaid',
  ])
})

test.each([
  [
    'a channel that cannot be opened is said at once',
    false,
    ['微信支付失败，请重新支付', undefined, 'unpaid'],
    'unpaid',
  ],
  [
    'an error after a visit to the channel says nothing of the money',
    true,
    [undefined, 'unknown', 'unknown'],
    'confirmed',
  ],
])('%s', async (_, wasThere, said, end) => {
  await purchase.pay({ method: 1, amount: '9.90' })
  if (wasThere) await returns()
  // Resolving the pending call with a rejected promise makes the call itself reject, as a failing
  // bridge would.
  phone.answer(Promise.reject(new Error('-1')))
  await settled()
  expect([feedback.toast?.text, told(), state()]).toEqual(said)
  // The server now reports success in both cases. Only the payment whose user had left the app is
  // still open and becomes `confirmed`. The one that never reached its channel was settled as
  // `unpaid` and stays so.
  server['/orderPayQuery'] = 'SUCCESS'
  await vi.advanceTimersByTimeAsync(1000)
  expect([state(), order.mock.calls.length]).toEqual([end, 1])
})

test('without a network after the order nothing is paid and the member hears why', async () => {
  // The order itself succeeds, and the request that prepares WeChat fails. No payment may be
  // recorded, and neither the lock nor the loading overlay may remain.
  server['/callWeixin'] = new Error('offline')
  await purchase.pay({ method: 1, amount: '9.90' })
  expect([phone.asked, feedback.toast?.text, purchase.isLocked, state(), feedback.loadingOverlays]).toEqual([
    [],
    '网络异常，请稍后再试!',
    false,
    undefined,
    [],
  ])
})

describe.each([
  ['no method for something that costs money', { amount: '9.90' }, true, '当前未配置支付方式'],
  ['WeChat is missing', { amount: '9.90', method: 1 }, false, '请先安装微信'],
  ['Alipay is missing', { amount: '9.90', method: 2 }, false, '请安装支付宝'],
] as const)('no order is made: %s', (_, choice, installed, words) => {
  test('and the member hears why', async () => {
    phone.installed = installed
    await purchase.pay(choice)
    expect([order.mock.calls, feedback.toast?.text, purchase.isLocked]).toEqual([[], words, false])
  })
})

test('a tip that beans pay in full leaves its page, which may tip again', async () => {
  purpose = 'postTip'
  // The page from `beforeEach` was set up for a course, so a new one is needed for the changed
  // purpose. Unlike a paid course, a paid tip releases the lock, because the same page may give
  // another one.
  await relaunch(HOME)
  await push(COURSE, { courseId: 7 })
  await purchase.pay({ amount: '0.00', integral: '5' })
  expect([storage.get('trendPaySuccess'), purchase.isLocked, getCurrentRoute()]).toEqual([1, false, COURSE])
})

test("whoever leaves while the order is made isn't asked for money", async () => {
  // The promise is not awaited yet, so that `back` happens while the order is being made. The
  // order exists afterwards, but no channel is opened and no payment is recorded.
  const paying = purchase.pay({ method: 1, amount: '9.90' })
  await back()
  await paying
  expect([order.mock.calls.length, phone.asked, state()]).toEqual([1, [], undefined])
})

test('a free order asks no channel, however the zero is written', async () => {
  // The amount in the order overrides the 9.90 that was chosen. `'0.00'` is a non-empty string and
  // thus truthy, so it has to be compared as a number.
  order.mockResolvedValue({ orderNo: 'N1', orderId: 1, amount: '0.00' })
  await purchase.pay({ method: 1, amount: '9.90' })
  expect([requests, phone.asked, storage.get('pay'), feedback.toast?.text]).toEqual([[], [], 1, '购买成功'])
})

test.each(['9.90', '0.00'])('an answer without an order id buys nothing for %s', async (amount) => {
  // An order number alone is not enough for a course, and a price of zero is no exception. Goods
  // differ: the live room cases below succeed without an `orderId`.
  order.mockResolvedValue({ orderNo: 'N1' })
  await purchase.pay({ method: 1, amount })
  expect([requests, storage.get('pay'), feedback.toast?.text, purchase.isLocked]).toEqual([
    [],
    undefined,
    '订单没有生成，请稍后再试',
    false,
  ])
})

test.each([
  ['postTip', false, '0'],
  ['team', true, '2'],
] as const)('on iOS a %s takes coins, whatever version is in the store', async (what, sheet, integral) => {
  window.velmoraBridge!.os = 'ios'
  purpose = what
  coins = vi.fn(async () => {})
  await relaunch(HOME)
  await push(COURSE, { courseId: 7 })
  // The price is 6.00, of which 2 can be covered by beans, leaving 4.00. The tip skips the sheet
  // and pays from `start` with `integral` 0. The team purchase waits for the sheet, where 2 is
  // chosen.
  await purchase.start({ priceInfo: { price: '6.00', countIntegral: 2 } })
  expect(Boolean(purchase.sheetOffer)).toBe(sheet)
  if (sheet) await purchase.pay({ method: 1, amount: '4.00', integral: '2' })
  expect(coins).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ integral }))
  expect([order.mock.calls, phone.asked]).toEqual([[], []])
})

test('an iPhone that lost the answer to "which version is out" sells neither for money nor for coins', async () => {
  window.velmoraBridge!.os = 'ios'
  // Without a known version the app has to ask the server. While that request fails, neither the
  // sheet nor the coin dialog may open.
  launchState.onlineVersion = undefined
  coins = vi.fn(async () => {})
  const UPGRADE = '/vlmr/base/4.1.431/getUpgradeInfo'
  server[UPGRADE] = new Error('offline')
  await relaunch(HOME)
  await push(COURSE, { courseId: 7 })
  await purchase.start({ priceInfo: { price: '6.00' } })
  expect([purchase.sheetOffer, feedback.dialogs, feedback.toast?.text]).toEqual([
    undefined,
    [],
    '网络异常，请稍后再试!',
  ])

  server[UPGRADE] = { iosUpgradeInfo: JSON.stringify({ version: config.unifiedVersion }) }
  // This promise stays open until the dialog is closed, so awaiting it here would block the test.
  const offered = purchase.start({ priceInfo: { price: '6.00' } })
  await settled()
  expect(feedback.dialogs[0].text).toContain('6 Lumiq币')
  feedback.dialogs[0].close({ confirmed: true, value: '' })
  await offered
  expect([vi.mocked(coins).mock.calls.length, order.mock.calls]).toEqual([1, []])
})

describe('whoever comes back without an answer', () => {
  test('learns the truth from the server', async () => {
    await purchase.pay({ method: 1, amount: '9.90' })
    server['/orderPayQuery'] = 'SUCCESS'
    await returns()
    // Coming back proves nothing yet, so the state is left alone at first. The server is believed
    // after a wait, and the result is then `confirmed`, not the `paid` that a channel reports.
    expect(state()).toBe('paying') // the channel may still answer
    await vi.advanceTimersByTimeAsync(3000)
    expect([storage.get('pay'), state()]).toEqual([1, 'confirmed'])
  })
  test('after the login had ended meanwhile, hears of the money with the next login', async () => {
    startSession({ token: 't', userinfo: { userId: 3 } })
    await purchase.pay({ method: 1, amount: '9.90' })
    endSession('expired')
    await relaunch(HOME)
    // The channel answers while nobody is logged in, so the news is held back. It appears once the
    // same user, with id 3, has logged in again.
    phone.answer('paid')
    await settled()
    expect(told()).toBeUndefined()
    server['/orderPayQuery'] = 'SUCCESS'
    startSession({ token: 't', userinfo: { userId: 3 } })
    await settled()
    // The result is read before the logout and checked after it, so a failed check can't leave a
    // session open for the following tests.
    const outcome = told()
    endSession('logout')
    expect(outcome).toBe('paid')
  })
  test('is told that it is not known yet, and may buy again without paying twice', async () => {
    await purchase.pay({ method: 6, amount: '9.90' })
    server['/orderPayQuery'] = new Error('offline')
    await returns()
    expect([told(), purchase.isLocked]).toEqual(['unknown', false])
    // The second attempt first asks about the earlier order. With the server out of reach the
    // money may be on its way, so no new order is made. Once the server reports success, the next
    // tap completes the first purchase and `order` still has one call.
    await purchase.pay({ method: 6, amount: '9.90' })
    expect([order.mock.calls.length, feedback.toast?.text]).toEqual([1, '网络异常，请稍后再试!'])
    server['/orderPayQuery'] = 'SUCCESS'
    await purchase.pay({ method: 6, amount: '9.90' })
    expect([order.mock.calls.length, storage.get('pay'), told()]).toEqual([1, 1, undefined])
  })
  test('buys again after the usual wait where the server refuses to look the order up', async () => {
    await purchase.pay({ method: 6, amount: '9.90' })
    server['/orderPayQuery'] = 'busy'
    await returns()
    // The refusal gives no information about the earlier order, so this attempt waits. After 10
    // seconds there is still one order, after 13 seconds there are two.
    const paying = purchase.pay({ method: 6, amount: '9.90' })
    await vi.advanceTimersByTimeAsync(10_000)
    expect(order).toHaveBeenCalledTimes(1)
    await vi.advanceTimersByTimeAsync(3000)
    await paying
    expect(order).toHaveBeenCalledTimes(2)
  })
})

describe('a tip whose payment was broken off', () => {
  beforeEach(async () => {
    purpose = 'postTip'
    await relaunch(HOME)
    await push(COURSE, { courseId: 7 })
    await purchase.pay({ method: 6, amount: '1.00' })
    await returns()
    order.mockResolvedValue({ orderNo: 'N2', orderId: 2 })
    // The second tip is not awaited because it waits for news of the first, N1. Two seconds of
    // that wait have passed when each test begins. A second order would be N2.
    void purchase.pay({ method: 6, amount: '1.00' })
    await vi.advanceTimersByTimeAsync(2000)
  })
  test('is not given twice if its money was on the way', async () => {
    server['/orderPayQuery'] = 'SUCCESS'
    // The success arrives during the wait and belongs to N1. The second tap therefore ends without
    // an order, and only one tip is given.
    await vi.advanceTimersByTimeAsync(12_000)
    expect([order.mock.calls.length, storage.get('trendPaySuccess')]).toEqual([1, 1])
  })
  test('leaves no doubt about the next one, of which the server hears a moment after the app', async () => {
    // Without any news the wait runs out and N2 is made. Its cashier reports success, but the
    // server doesn't confirm it yet, so an overlay is shown instead of a notice about an unknown
    // result.
    await vi.advanceTimersByTimeAsync(12_000)
    await returns('success')
    await vi.advanceTimersByTimeAsync(1500)
    expect([order.mock.calls.length, told(), feedback.loadingOverlays[0]?.text]).toEqual([
      2,
      undefined,
      '支付结果确认中',
    ])
    server['/orderPayQuery'] = 'SUCCESS'
    await vi.advanceTimersByTimeAsync(2000)
    expect([storage.get('trendPaySuccess'), state(), feedback.loadingOverlays.length]).toEqual([1, 'confirmed', 0])
  })
})

describe('after the app was killed while paying', () => {
  const left = {
    orderNo: 'K1',
    purpose: 'course',
    product,
    method: 1,
    target: TARGET,
    pageUrl: TARGET,
    state: 'paying',
  }
  const CLOSED = { expiresAt: Date.now() - 60_000 }
  // Simulates a restart by writing one payment to storage and resuming it. `change` is spread
  // last, so it can override `createdAt` as well as the fields of `left`.
  const restart = async (answer: unknown, change: Partial<Payment> = {}) => {
    server['/orderPayQuery'] = answer
    storage.set('money:payments', [{ ...left, createdAt: Date.now(), ...change }])
    await resumePayments()
  }
  const CHECK = '/practice/cert/exam/entry/check'
  const ORDER = '/vlmr/web/study/v1.0/getUnpaidOrder'
  const TICKET = '/vlmr/study/practice/3.8.400/payTicketDetail'
  const part = { kind: 'training', id: '81-3' }
  // A payment reported by the channel is confirmed only by a record that fits its own order. For
  // the ticket, the entry K1 inside the list counts, while K0 at the top level belongs to another
  // part. The number 51 must match the order number `'51'`, or a waiting order would look settled.
  test.each([
    ["an exam's order that no longer waits", { purpose: 'exam' }, CHECK, { activityType: 1 }, 'confirmed'],
    ["an exam's order that still waits", { purpose: 'exam' }, CHECK, { orderCode: 'K1' }, 'paid'],
    [
      "an exam's order that still waits, although the server sends its number as a number",
      { purpose: 'exam', orderNo: '51' },
      CHECK,
      { orderCode: 51 },
      'paid',
    ],
    [
      "a ticket's part that is paid",
      { purpose: 'ticket', product: part },
      ORDER,
      { orderNum: 'K0', orderStatus: 2, trainingOrderInfoList: [{ orderNum: 'K1', orderStatus: 1 }] },
      'confirmed',
    ],
    ["another part's order", { purpose: 'ticket', product: part }, ORDER, { orderNum: 'K0', orderStatus: 2 }, 'paid'],
    ["a class's ticket", { purpose: 'retrainTicket' }, TICKET, { title: '复训' }, 'confirmed'],
    [
      'the ticket of an order that may not be paid',
      { purpose: 'retrainTicket', state: 'unknown' },
      TICKET,
      { title: '复训' },
      'unknown',
    ],
  ] as const)('the server finds no payment, and shows %s', async (_, change, path, record, becomes) => {
    // Leaves the paying page from `beforeEach`, which would otherwise take over the result itself.
    await relaunch(HOME)
    server[path] = record
    await restart('NOTPAY', { state: 'paid', ...change })
    expect(storage.get<Payment[]>('money:payments')![0].state).toBe(becomes)
  })
  // Each row gives the server's answer, the changes to the payment, the notice shown and the state
  // kept. With `NOTPAY`, a payment from three hours ago becomes `unpaid`, but a fresh one stays
  // `unknown`. Money that the channel has reported is never turned into `unpaid`, even after the
  // order has closed. A payment of another owner is not touched, despite `SUCCESS`.
  test.each([
    ['paid', 'SUCCESS', {}, 'paid', 'confirmed'],
    ['the server hears nothing yet', 'NOTPAY', {}, 'unknown', 'unknown'],
    ['the server is out of reach', new Error('offline'), {}, 'unknown', 'unknown'],
    ['long ago', 'NOTPAY', { createdAt: Date.now() - 3 * 3600_000 }, undefined, 'unpaid'],
    ['long ago, and the order is unknown', 'busy', { createdAt: Date.now() - 3 * 3600_000 }, undefined, 'unpaid'],
    [
      'the order has closed since',
      'NOTPAY',
      { ...CLOSED, state: 'unknown', returnedAt: CLOSED.expiresAt },
      undefined,
      'unpaid',
    ],
    ['the order has closed, and the member was just paying', 'NOTPAY', CLOSED, 'unknown', 'unknown'],
    ['the order has closed, and the channel has the money', 'NOTPAY', { ...CLOSED, state: 'paid' }, undefined, 'paid'],
    [
      'the channel has the money for an order that never closes',
      'NOTPAY',
      { expiresAt: 0, state: 'paid' },
      undefined,
      'paid',
    ],
    ['"稍后再说" was said before', 'NOTPAY', { state: 'unknown' }, undefined, 'unknown'],
    ['by another member', 'SUCCESS', { owner: 5 }, undefined, 'paying'],
  ] as const)('%s', async (_, answer, change, outcome, becomes) => {
    await relaunch(HOME)
    await restart(answer, change)
    const [kept] = storage.get<Payment[]>('money:payments')!
    expect([told(), kept.state]).toEqual([outcome, becomes])
  })
  test('the result page is told which order the news was about', async () => {
    await relaunch(HOME)
    // A later purchase has left its number in storage. Opening the product of K1 must overwrite
    // it, or the result page would show the wrong order.
    storage.set('payOrderNo', 'a later one')
    await restart('SUCCESS', { purpose: 'goods', orderId: 4, queryType: 9 })
    await openPaidProduct(findUnreadNotice()!)
    expect(['payOrderNo', 'payOrderId', 'payType', 'queryType'].map(storage.get)).toEqual(['K1', 4, 1, 9])
  })
  test('the page that paid takes it over when it is there again', async () => {
    // There is no relaunch here, so the page with the same target is still open. It handles the
    // result itself: no notice remains, and the page is replaced after the usual delay.
    const paying = getOpenPages().at(-1)!
    await restart('SUCCESS')
    await vi.advanceTimersByTimeAsync(1500)
    expect([findUnreadNotice(), paying.view.isClosed, getCurrentRoute()]).toEqual([undefined, true, COURSE])
  })
})

describe('an outcome that names no order', () => {
  test('counts for the cashier that was opened last', async () => {
    await purchase.pay({ method: 6, amount: '9.90' })
    await returns('success')
    // Only one cashier was open, so the outcome can be matched without asking the server. The
    // launch arguments are cleared so that they can't count again for a later payment.
    expect([storage.get('pay'), phone.launched, requests]).toEqual([1, '', []])
  })
  test('is not taken from an earlier payment', async () => {
    // Both traces of success exist before the payment begins. They must be ignored, so going back
    // without a new outcome counts as unpaid.
    storage.set('fastPayStatus', 'success')
    phone.launched = 'success'
    await purchase.pay({ method: 7, amount: '9.90' })
    await back()
    await settled()
    expect([storage.get('pay'), state(), purchase.isLocked]).toEqual([undefined, 'unpaid', false])
  })
  test('is checked while an earlier cashier may still be open', async () => {
    await purchase.pay({ method: 6, amount: '9.90' })
    await returns()
    await vi.advanceTimersByTimeAsync(12_000)
    order.mockResolvedValue({ orderNo: 'N2', orderId: 2 })
    await purchase.pay({ method: 6, amount: '5.00' })
    // The cashier of N1 may still be open, so this success could belong to either order. It is not
    // enough for N2, which stays `unknown` because the server doesn't confirm it.
    await returns('success')
    await vi.advanceTimersByTimeAsync(12_000)
    expect([storage.get('pay'), findUnreadNotice()?.orderNo, told()]).toEqual([undefined, 'N2', 'unknown'])
  })
})

const RESULT = 'pages/shoping/callResult/CallResult'
// The columns hold the route after a payment, the route without one, and the storage key that is
// set to 1 only on success. Some purposes ignore the target: an exam goes back to the home page in
// both cases.
describe.each<[Purpose, string, string, string | undefined]>([
  ['goods', `${RESULT} id=9`, `${RESULT} id=9`, undefined],
  ['ticket', `${RESULT} id=9`, `${RESULT} state=false trainTicket=1`, undefined],
  ['offlineClass', `${RESULT} id=9`, `${RESULT} state=false offlineTicket=1`, undefined],
  ['team', `${RESULT} id=9`, 'pages/team/callResult/CallResult state=false', undefined],
  ['newColumn', `${RESULT} id=9`, `${COURSE} courseId=7`, undefined],
  ['lessonTip', `${COURSE} courseId=7`, `${COURSE} courseId=7`, 'mutualPaySuccess'],
  ['exam', HOME, HOME, 'practicalClassPaySuccess'],
])('%s', (what, paid, unpaid, mark) => {
  test.each([
    ['paid', paid],
    ['unpaid', unpaid],
  ])('%s leads to %s', async (outcome, expected) => {
    purpose = what
    target = `/${RESULT}?id=9`
    // These purposes prepare the payment through other endpoints, which need an object as data
    // instead of the default `null`.
    Object.assign(server, {
      '/shopOrderPay': {},
      '/certExamOrderPay': {},
      '/vlmr/study/practice/3.8.400/callWeixinPractice': {},
    })
    await relaunch(HOME)
    await push(COURSE, { courseId: 7 })
    await purchase.pay({ method: 1, amount: '9.90' })
    phone.answer(outcome)
    await vi.advanceTimersByTimeAsync(1600)
    expect(route()).toBe(expected)
    if (mark) expect(storage.get(mark)).toBe(outcome === 'paid' ? 1 : undefined)
  })
})

/** Each ends with paid money. */
const answered = async () => phone.answer('paid')
/**
 * The card payment leaves its outcome in storage, and the app reads it when the user goes back
 * from the cashier. The bridge gives no answer here.
 */
async function paidByCard() {
  storage.set('fastPayStatus', 'success')
  await back()
}
/**
 * The buyer returns without an answer and moves on to the home page before the server reports
 * success. The result can then only appear as a notice.
 */
async function heardLate() {
  await returns()
  await vi.advanceTimersByTimeAsync(3000)
  await relaunch(HOME)
  server['/orderPayQuery'] = 'SUCCESS'
  await vi.advanceTimersByTimeAsync(10_000)
}

test.each([
  ['an ordinary order', false, 1, answered, false, '购买成功', undefined],
  ['an order from a live room', true, 1, answered, true, '「睡眠课」支付成功', undefined],
  ['an order from a live room, paid by card', true, 7, paidByCard, true, '「睡眠课」支付成功', undefined],
  ['an order from a live room, whose buyer has gone on', true, 1, heardLate, false, undefined, 'paid'],
] as const)(
  '%s: the way back into the room, and what is said',
  async (_, live, method, pay, leadsBack, words, card) => {
    purpose = 'goods'
    server['/shopOrderPay'] = {}
    // The way back into the room is stored for all four cases, including the ordinary order. Only
    // `isFromLiveRoom` in the order may decide whether it is used.
    storage.set('LiveTradeReentryContext', {
      liveId: '9',
      source: 'velmora',
      sourceType: 'A',
      reentryUrl: `${location.origin}/live-web/#/pages/live/detail/index?liveId=9`,
      returnUrl: '',
      timestamp: Date.now(),
    })
    await relaunch(HOME)
    await push(COURSE)
    order.mockResolvedValue({ orderNo: 'N1', isFromLiveRoom: live })
    await purchase.pay({ method, amount: '9.90' })
    await pay()
    await settled()
    // Calls to the bridge are recorded by name, so `openUrl` in the list shows that the app has
    // led the buyer back to the room.
    expect([phone.asked.includes('openUrl'), feedback.toast?.text, told()]).toEqual([leadsBack, words, card])
  },
)
