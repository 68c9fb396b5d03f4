/*
 * Mounts the whole app once, with real pages for the result of an order, the result of a course
 * and the list of bank cards, and checks what they show and where they lead. A test puts records
 * into storage and answers into `server`, opens a page with `push`, and then reads the document,
 * the storage and the requests in `asked`. The records must be stored before the page opens. The
 * clock is fake, so timers run only when a test moves it, mostly through `settled`. The app is
 * shared by the tests, and a hook clears most of its state before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, defineComponent } from 'vue'
import App from '@/app/App.vue'
import '@/app/PaymentNotice.vue' // loaded here, because a fake clock doesn't wait until the app has loaded it
import { getCurrentRoute, getOpenPages, push, relaunch } from '@/navigation'
import { setPageLoader } from '@/navigation/pageCode'
import CourseCallResult from '@/pages/courseCallResult/CourseCallResult.vue'
import CallResult from '@/pages/shoping/callResult/CallResult.vue'
import PaymentList from '@/pages/shoping/fastPayment/paymentList.vue'
import { withAppInBackground } from '@/platform/appState'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { payingPages } from '@/services/purchase/paymentResults'
import { payments } from '@/services/purchase/payments'
import { startPayment, findUnreadNotice } from '@/services/purchase/paymentStates'

const HOME = 'pages/index/Index'
const RESULT = 'pages/shoping/callResult/CallResult'
const COURSE_RESULT = 'pages/courseCallResult/CourseCallResult'
const CARDS = 'pages/shoping/fastPayment/paymentList'
const built: Record<string, object> = { [RESULT]: CallResult, [COURSE_RESULT]: CourseCallResult, [CARDS]: PaymentList }
// Pages that aren't in `built` render nothing. A test can therefore follow a button to them and
// check the route without loading their code. The loader must be set before the app is mounted.
setPageLoader(async (path) => ({ default: built[path] ?? defineComponent(() => () => null) }))
createApp(App).mount(document.body.appendChild(document.createElement('div')))

/** The server: answers by path; a number is an HTTP status. */
let server: Record<string, unknown>
/**
 * Each entry has the path and the fields of one request, in the order in which the answers became
 * ready.
 */
let asked: Array<[string, Record<string, string>]>
/**
 * Moving the fake clock also runs the promises that are waiting, so 20 ms are enough for a stubbed
 * request and the rendering after it.
 */
const settled = (ms = 20) => vi.advanceTimersByTimeAsync(ms)
/**
 * Covered pages stay in the document with the class "off", so a plain search could find the title
 * of a page that the user no longer sees.
 */
const box = () => document.querySelector('.frame:not(.off)')!
const title = () => box().querySelector('main h2')?.textContent
const steps = () => [...box().querySelectorAll('main footer button')].map((one) => one.textContent)
/**
 * Nothing happens if the button is missing or disabled. A wrong text therefore shows only in a
 * later expectation.
 */
const tap = async (words: string) => {
  ;[...document.querySelectorAll('button')].find((one) => one.textContent === words && !one.disabled)?.click()
  await settled()
}
const queries = () => asked.filter(([path]) => path === '/orderPayQuery').map(([, fields]) => fields)

beforeEach(async () => {
  // The fake clock must be there before the app opens a page, or timers started by that page would
  // run in real time.
  vi.useFakeTimers()
  vi.stubGlobal(
    'fetch',
    vi.fn(async (url: string, { body }: { body: string }) => {
      const path = new URL(url).pathname
      // An answer may be a promise, which lets a test hold a response back. The request is
      // recorded only after that promise has resolved.
      const data = await server[path]
      // The body is a form, so numbers come back as text: an order id of 5 is '5' in the
      // expectations.
      asked.push([path, Object.fromEntries(new URLSearchParams(body))])
      // A path without an answer succeeds with null as its data. The number 0 is no valid status
      // for a `Response`, so the constructor throws and the request fails as if there were no
      // network.
      return typeof data === 'number'
        ? new Response('', { status: data })
        : new Response(JSON.stringify({ code: 0, msg: '', data: data ?? null }))
    }),
  )
  localStorage.clear()
  payingPages.clear()
  feedback.toast = undefined
  server = {}
  asked = []
  // This comes last, so the home page starts with empty storage and without answers from the test
  // before.
  await relaunch(HOME)
})

const stored = (records: Record<string, unknown>) => {
  for (const [key, value] of Object.entries(records)) storage.set(key, value)
}
const order = { payOrderNo: 'N1', payOrderId: 5, payType: 1, queryType: 8, businessId: 35 }

test("an order that isn't paid yet is asked about on each show, by the same values, until it is", async () => {
  stored(order)
  // With an HTTP error the result stays open, so the page must keep `queryType` in storage for the
  // next question.
  server['/orderPayQuery'] = 500
  await push(RESULT)
  await settled()
  expect([title(), storage.get('queryType')]).toEqual(['支付结果确认中', 8])
  server['/orderPayQuery'] = 'NOTPAY'
  await tap('重新查询')
  // "NOTPAY" removes these two records from storage. The later requests still carry 8 and 35, so
  // the page has to remember the values itself.
  expect([title(), storage.get('queryType'), storage.get('businessId')]).toEqual(['支付失败', undefined, undefined])
  server['/orderPayQuery'] = 'SUCCESS'
  // The app is shown twice, but only the first show asks. The requests are one with the error, one
  // with "NOTPAY" and one with "SUCCESS", which makes three. After the success, the second show
  // has nothing left to ask.
  for (let shows = 0; shows < 2; shows++) {
    await withAppInBackground(async () => undefined)
    await settled()
  }
  expect([title(), queries()]).toEqual([
    '支付成功',
    Array(3).fill(expect.objectContaining({ orderNO: 'N1', payType: '1', queryType: '8', businessId: '35' })),
  ])
})

const LODGING = { ...order, accMealTicketId: 7, accMealProjectKey: 'ai' }
// The columns are the stored records, the query, the answer of the server, the title, the buttons,
// and the route and query behind the first button. Where the answer is 0, a request would fail, so
// the title has to follow `state` in the query. Two rows hold the same lodging records:
// `queryType` 9 still leads to the goods, and 19 leads to the lodging.
test.each([
  [
    'goods',
    order,
    {},
    'SUCCESS',
    '支付成功',
    ['查看订单详情', '返回首页'],
    'pages/shoping/orderDetail/OrderDetail',
    { orderId: '5' },
  ],
  [
    'goods after a lodging that was never cleared',
    { ...LODGING, queryType: 9 },
    { state: 'true' },
    0,
    '支付成功',
    ['查看订单详情', '返回首页'],
    'pages/shoping/orderDetail/OrderDetail',
    { orderId: '5' },
  ],
  [
    'lodging',
    { ...LODGING, queryType: 19 },
    {},
    'SUCCESS',
    '支付成功',
    ['查看订单详情', '返回首页'],
    'pages/profile/aiShortVideo/AccMealOrderDetail',
    { ticketId: '7' },
  ],
  ['a training', order, { state: 'false', trainTicket: 1 }, 0, '支付失败', ['返回首页'], HOME, {}],
  [
    'an offline class',
    { ...order, payOrderType: 2, payOrderActivityId: 4 },
    { state: 'true', offlineTicket: '' },
    0,
    '报名成功',
    ['查看门票'],
    'pages/profile/offlineTicketDetail/OfflineTicketDetail',
    { orderId: '5', orderType: '2', type: '2', activityId: '4' },
  ],
  [
    "an offline class that isn't paid",
    order,
    { state: 'false', offlineTicket: '' },
    0,
    '报名失败',
    ['重新购买'],
    HOME,
    {},
  ],
] as const)('%s', async (_, records, query, answer, words, buttons, path, opened) => {
  stored(records)
  server['/orderPayQuery'] = answer
  await push(RESULT, query)
  await settled()
  expect([title(), steps()]).toEqual([words, buttons])
  await tap(buttons[0])
  // The lodging record must be gone in every row once the user has left the page. Otherwise it
  // would still be there for the result of the next order.
  expect([getCurrentRoute(), getOpenPages().at(-1)!.query, storage.get('accMealTicketId')]).toEqual([
    path,
    opened,
    undefined,
  ])
})

test("a training's own payment goes on by itself, and nothing else is asked", async () => {
  // The context has the same order code, 'N1', as the stored order, so it belongs to this payment.
  stored({
    ...order,
    trainingPaymentContext: {
      ticketId: 8,
      orderCode: 'N1',
      nextUrl: '/pages/profile/accMealOrder/AccMealOrder?ticketId=8',
    },
  })
  Object.assign(server, {
    '/orderPayQuery': 'SUCCESS',
    '/vlmr/web/study/getTrainingTicketUserStatus': { hasPaidTicket: true },
  })
  await push(RESULT, { state: 'true', trainTicket: 1 })
  // This is checked before the clock moves on, while the result page is still the open one. It
  // must not show a title, because the user is about to be taken further.
  expect([title(), asked.some(([path]) => path.includes('ContestedRole'))]).toEqual([undefined, false])
  await settled(100)
  expect(getCurrentRoute()).toBe('pages/profile/accMealOrder/AccMealOrder')
})

test('a member from a live room finds the way back there', async () => {
  stored({
    LiveTradeReentryContext: {
      liveId: '9',
      goodsId: '5',
      reentryUrl: '/pages/live/detail/index',
      returnUrl: 'https://live.example/live-web/',
      timestamp: Date.now(),
    },
  })
  // The spy keeps the test from opening a real window and records the address instead.
  const opened = vi.spyOn(window, 'open').mockReturnValue(null)
  await push(RESULT, { state: 'true' })
  document.querySelector<HTMLElement>('.capsule')!.click()
  await settled()
  // The address is put together from `returnUrl`, a '#', `reentryUrl` and the id of the live room,
  // here 9. The check allows more parameters to follow.
  expect(opened.mock.lastCall![0]).toContain('https://live.example/live-web/#/pages/live/detail/index?liveId=9')
})

test('offices of a class are offered once, and none is asked for without a choice', async () => {
  stored(order)
  Object.assign(server, {
    '/orderPayQuery': 'SUCCESS',
    '/practice/honour/queryContestedRoleList': [{ id: 3, name: '班长', description: '带头' }],
  })
  await push(RESULT)
  await settled()
  expect(feedback.dialogs.map((one) => one.title)).toEqual(['班委选拔'])
  // Confirming this dialog leads to the form with the list of roles.
  feedback.dialogs[0].close({ confirmed: true, value: '' })
  await settled()
  // Nothing is chosen yet, so this tap must bring the toast and send nothing.
  await tap('提交')
  expect(feedback.toast?.text).toBe('请选择职位')
  const list = document.querySelector('select')!
  // The server offers a single role, and index 1 is the one that sends `roleId` 3, so the entry at
  // index 0 is not a role. A change made by code fires no event, which is why the next line sends
  // one.
  list.selectedIndex = 1
  list.dispatchEvent(new Event('change'))
  await settled()
  await tap('提交')
  // The last request is the submission, and the only open dialog is the one about its success. The
  // question about the offices has not come back.
  expect([asked.at(-1), feedback.dialogs.map((one) => one.title)]).toEqual([
    ['/practice/honour/submitCampaignFor', expect.objectContaining({ orderId: '5', roleId: '3' })],
    ['提交成功'],
  ])
  // The hook before each test doesn't empty the list of dialogs, so this one would still be open
  // in the next test.
  feedback.dialogs[0].close({ confirmed: true, value: '' })
})

// The last column is the number of `pushQRCode` requests. Only a paid course may send one.
test.each([
  ['SUCCESS', '操作成功', 1],
  ['NOTPAY', '支付失败', 0],
  [500, '支付结果确认中', 0],
])('a course that is %s: %s', async (answer, words, cards) => {
  stored({ payCourseOrderId: 'C1', pay: 1, payType: 1, queryType: 1, businessId: 35 })
  server['/orderPayQuery'] = answer
  // The code in the query, 'C2', wins over the stored order 'C1', as the first status request
  // shows.
  await push(COURSE_RESULT, { code: 'C2' })
  // The result is held back for about two seconds: there is no title after 1900 ms, and there is
  // one 200 ms later.
  await settled(1900)
  expect(title()).toBeUndefined()
  await settled(200)
  // The record `pay` is removed only after a success. In the other two cases it keeps its value of
  // 1.
  expect([title(), queries()[0], storage.get('pay')]).toMatchObject([
    words,
    { orderNO: 'C2', businessId: '35' },
    cards ? undefined : 1,
  ])
  expect(asked.filter(([path]) => path.endsWith('pushQRCode'))).toHaveLength(cards)
})

test.each([
  ['the money came all the same', 'SUCCESS', '支付成功', 'success', 'paid'],
  ['nobody knows yet', 'NOTPAY', '银行还没有确认，请稍后查看支付结果', undefined, 'unknown'],
])("the bank doesn't answer, and %s", async (_, state, words, word, told) => {
  // The app was restarted on the card page: no other page hears of the payment.
  startPayment(
    {
      state: 'new',
      orderNo: 'N1',
      purpose: 'course',
      product: { kind: 'course', id: 7 },
      method: 7,
      target: HOME,
      pageUrl: '',
      createdAt: Date.now(),
    },
    'cardListOpened',
  )
  Object.assign(server, {
    '/vlmr/web/4.3.300/member/queryCardList': [{ id: 1, agreeId: 'a', bankName: '工商银行', cardNumber: '**** 1' }],
    '/callWeixin': { thpinfo: 'a\\nb' },
    '/orderPayQuery': state,
  })
  // The order code is that of the payment started above, which is how the result of this page
  // reaches that payment.
  await push(CARDS, { payInfo: { businessType: 1, orderCode: 'N1', orderId: 5, type: 1, paymentAmount: '9.50' } })
  // The promise below replaces this function with its own `done` at once, so the test can decide
  // when the bank answers.
  let answer = (_: number) => {}
  server['/payConfirm'] = new Promise<number>((done) => {
    answer = done
  })
  await settled()
  await tap('确认支付')
  const field = document.querySelector('input')!
  field.value = '123'
  // Setting the value by code fires no event, so the page would not learn of the text without this
  // one.
  field.dispatchEvent(new Event('input'))
  await settled()
  await tap('提交')
  // The answer is still held back here. The state must already be stored, because after a restart
  // it is all that the app knows of the payment.
  expect(payments()[0].state).toBe('paying') // the app may end here
  // The number becomes the HTTP status, so the page learns nothing about the money and has to ask
  // for the state of the order.
  answer(504)
  // `vi.waitFor` moves the fake clock by itself between its attempts. The payment is still
  // "paying" at this point, even if the toast already reports success.
  await vi.waitFor(() =>
    expect([feedback.toast?.text, storage.get('fastPayStatus'), payments()[0].state]).toEqual([words, word, 'paying']),
  )
  // A second tap must not begin another payment, so there is still just one `callWeixin` request.
  await tap('确认支付')
  expect(asked.filter(([path]) => path === '/callWeixin')).toHaveLength(1)
  // The server sent `thpinfo` as the letter a, a backslash, the letter n and the letter b. The
  // backslash and the n after it must be removed before the text goes back, which leaves 'ab'.
  expect(asked.find(([path]) => path === '/payConfirm')![1]).toMatchObject({
    orderCode: 'N1',
    thpinfo: 'ab',
    smsCode: '123',
  })
  // The page goes back to the target of the payment by itself. No selling page is open to show the
  // result, so it has to appear as a notice.
  await settled(1000)
  expect([getCurrentRoute(), findUnreadNotice()?.state]).toEqual([HOME, told])
})
