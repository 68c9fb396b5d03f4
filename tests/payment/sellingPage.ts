import { beforeEach, vi, type Mock } from 'vitest'
import { createApp, defineComponent, h } from 'vue'
import App from '@/app/App.vue'
import { getCurrentRoute, getOpenPages, push, relaunch } from '@/navigation'
import { setPageLoader } from '@/navigation/pageCode'
import { feedback } from '@/platform/feedback'
import { usePurchase, type Order, type PaymentChoice, type Purchase, type Purpose } from '@/services/purchase'
import { payingPages } from '@/services/purchase/payingPages'
import { findUnreadNotice } from '@/services/purchase/paymentNotices'
import { getOutcome } from '@/services/purchase/paymentStates'
import { getPayments } from '@/services/purchase/payments'
import { phone, resetPhone } from './simulatedPhone'

/**
 * A page that sells something with `usePurchase`, on a simulated phone. The test decides what the page sells (`seller`), and how
 * the server responds (`server`). Call `openSellingPageBeforeEach` once per file.
 */

export const HOME_PAGE = 'pages/index/Index'
export const SELLING_PAGE = 'pages/home/courseDetail/CourseDetail'
export const OTHER_PAGE = 'pages/home/curriculum/Curriculum'
/** The route that opens after a payment: the selling page again, as for courses. */
export const PAID_ROUTE = `/${SELLING_PAGE}?courseId=7`
export const PRODUCT = { kind: 'course', id: 7, name: '睡眠课' }

type CreateOrder = (choice: PaymentChoice) => Promise<Order>

/** The options of `usePurchase`. The page reads most of them when it opens. */
export const seller = {
  purpose: 'course' as Purpose,
  target: PAID_ROUTE,
  createOrder: undefined as unknown as Mock<CreateOrder>,
  payWithCoins: undefined as ((choice: PaymentChoice) => Promise<void>) | undefined,
  refreshOwnership: undefined as (() => Promise<boolean | undefined>) | undefined,
}

/** What `usePurchase` has returned on the page that was opened last. */
export let purchase: Purchase

const SellingPage = defineComponent(() => {
  const { purpose, payWithCoins, refreshOwnership } = seller
  purchase = usePurchase(purpose, {
    getProduct: () => PRODUCT,
    getTarget: () => seller.target,
    createOrder: seller.createOrder,
    payWithCoins,
    refreshOwnership,
  })
  return () => h('p')
})
const EmptyPage = defineComponent(() => () => h('p'))

/** A response with which the server rejects a request. */
export const REJECTION = Symbol('rejection')
/** A request that never reaches the server. */
export const NO_NETWORK = Symbol('no network')

export const server = {
  /** The data of the responses by path. All other requests get `null`. */
  responses: {} as Record<string, unknown>,
  /** The paths of all requests. */
  requests: [] as string[],
}

async function respond(url: string): Promise<Response> {
  const path = new URL(url).pathname
  server.requests.push(path)
  const data = server.responses[path] ?? null
  if (data === NO_NETWORK) throw new Error('offline')
  const envelope = data === REJECTION ? { code: 9, msg: '系统繁忙' } : { code: 0, msg: '', data }
  return new Response(JSON.stringify(envelope))
}

/** The endpoint that tells whether an order is paid: 'SUCCESS' or 'NOTPAY'. */
export const PAYMENT_QUERY = '/orderPayQuery'
export function setPaymentStatus(status: 'SUCCESS' | 'NOTPAY' | typeof REJECTION | typeof NO_NETWORK) {
  server.responses[PAYMENT_QUERY] = status
}

export function openSellingPageBeforeEach() {
  setPageLoader(async (path) => ({ default: path === SELLING_PAGE ? SellingPage : EmptyPage }))
  createApp(App).mount(document.body.appendChild(document.createElement('div')))

  beforeEach(async () => {
    vi.useFakeTimers()
    vi.stubGlobal('fetch', vi.fn(respond))
    localStorage.clear()
    payingPages.clear()
    resetPhone()
    feedback.toast = undefined
    server.requests = []
    server.responses = { '/callWeixin': { prepayId: 'p1' }, '/aliPayOrder': 'signed order' }
    Object.assign(seller, {
      purpose: 'course',
      target: PAID_ROUTE,
      createOrder: vi.fn<CreateOrder>(async () => ({ orderNo: 'N1', orderId: 1 })),
      payWithCoins: undefined,
      refreshOwnership: undefined,
    })
    await relaunch(HOME_PAGE)
    await push(SELLING_PAGE, { courseId: 7 })
  })
}

/** Opens the page anew, so that it reads the changed options of `seller`. */
export async function reopenSellingPage(changes: Partial<typeof seller>) {
  Object.assign(seller, changes)
  await relaunch(HOME_PAGE)
  await push(SELLING_PAGE, { courseId: 7 })
}

export const getLastPaymentState = () => getPayments().at(-1)?.state

/** The outcome in the notice above all pages, if there is one. */
export function getNoticeOutcome() {
  const payment = findUnreadNotice()
  return payment && getOutcome(payment)
}

/** The route on top, such as "pages/index/Index?id=1". */
export function getRouteOnTop() {
  const query = new URLSearchParams(getOpenPages().at(-1)!.query as Record<string, string>).toString()
  return query ? `${getCurrentRoute()}?${query}` : getCurrentRoute()
}

/** Whether the app has asked WeChat, Alipay or another app for anything. */
export const hasCalledOtherApps = () => phone.calls.length > 0
