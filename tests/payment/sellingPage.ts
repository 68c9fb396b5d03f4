/**
 * A page that sells something with `usePurchase`, on a simulated phone. The test decides what the page sells
 * (`purchaseOptions`), and how the server responds (`server`). Call `openSellingPageBeforeEach` once per file.
 */

import { beforeEach, vi } from 'vitest'
import { createApp, defineComponent, h } from 'vue'
import App from '@/app/App.vue'
import { getCurrentPath, getOpenPages, push, relaunch } from '@/navigation'
import { setPageLoader } from '@/navigation/pageCode'
import { feedback } from '@/platform/feedback'
import { usePurchase, type Order, type PaymentChoice, type Purchase, type Purpose } from '@/services/purchase'
import { payingPages } from '@/services/purchase/payingPages'
import { findUnreadNotice } from '@/services/purchase/paymentNotices'
import { getOutcome } from '@/services/purchase/paymentStates'
import { getPayments } from '@/services/purchase/payments'
import { phone, resetPhone } from './simulatedPhone'

export const HOME_PAGE = 'pages/index/Index'
export const SELLING_PAGE = 'pages/home/courseDetail/CourseDetail'
export const OTHER_PAGE = 'pages/home/curriculum/Curriculum'
const SELLING_PAGE_QUERY = { courseId: 7 }
export const SELLING_PAGE_URL = `/${SELLING_PAGE}?courseId=7`
export const PRODUCT = { kind: 'course', id: 7, name: '睡眠课' }

type CreateOrder = (choice: PaymentChoice) => Promise<Order | 'userInformed'>

const createDefaultOptions = () => ({
  purpose: 'course' as Purpose,
  /** What opens after a payment: the selling page again, as for courses. */
  target: SELLING_PAGE_URL,
  createOrder: vi.fn<CreateOrder>(async () => ({ orderNo: 'N1', orderId: 1 })),
  payWithCoins: undefined as ((choice: PaymentChoice) => Promise<void>) | undefined,
  refreshOwnership: undefined as (() => Promise<boolean | undefined>) | undefined,
  onSheetCanceled: undefined as (() => void) | undefined,
})
/** What the page passes to `usePurchase` when it opens. Use `reopenSellingPage` to change it. */
export const purchaseOptions = createDefaultOptions()

let purchase: Purchase
/** Returns the purchase of the selling page that was opened last. */
export const getPurchase = () => purchase

const SellingPage = defineComponent(() => {
  const { purpose, target, createOrder, payWithCoins, refreshOwnership, onSheetCanceled } = purchaseOptions
  purchase = usePurchase(purpose, {
    getProduct: () => PRODUCT,
    getTarget: () => target,
    createOrder,
    payWithCoins,
    refreshOwnership,
    onSheetCanceled,
  })
  return () => h('p')
})
const EmptyPage = defineComponent(() => () => h('p'))

// Use these two in `server.responses`, to make a request fail.
/** The server rejects the request. */
export const REJECTION = Symbol('rejection')
/** The request never reaches the server. */
export const NETWORK_FAILURE = Symbol('network failure')

export const server = {
  /** The data of the responses by path. All other requests get `null`. */
  responses: {} as Record<string, unknown>,
  requestedPaths: [] as string[],
}

async function respond(url: string): Promise<Response> {
  const path = new URL(url).pathname
  server.requestedPaths.push(path)
  const data = server.responses[path] ?? null
  if (data === NETWORK_FAILURE) throw new Error('offline')
  const envelope = data === REJECTION ? { code: 9, msg: '系统繁忙' } : { code: 0, msg: '', data }
  return new Response(JSON.stringify(envelope))
}

export type PaymentStatus = 'SUCCESS' | 'NOTPAY' | typeof REJECTION | typeof NETWORK_FAILURE
/** Sets what the server says when the app asks whether an order is paid. By default, it doesn't know of a payment. */
export function setPaymentStatus(status: PaymentStatus) {
  server.responses['/orderPayQuery'] = status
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
    feedback.loadingOverlays.length = 0
    feedback.dialogs.length = 0
    server.requestedPaths = []
    server.responses = { '/callWeixin': { prepayId: 'p1' }, '/aliPayOrder': 'signed order' }
    await reopenSellingPage(createDefaultOptions())
  })
}

/** Closes all pages, and opens the selling page again with other options. */
export async function reopenSellingPage(changes: Partial<typeof purchaseOptions>) {
  Object.assign(purchaseOptions, changes)
  await relaunch(HOME_PAGE)
  await push(SELLING_PAGE, SELLING_PAGE_QUERY)
}

export const getLastPaymentState = () => getPayments().at(-1)?.state

/** The outcome in the notice above all pages, if there is one. */
export function getNoticeOutcome() {
  const payment = findUnreadNotice()
  return payment && getOutcome(payment)
}

/** The address of the top page with its query, such as "/pages/index/Index?id=1". */
export function getCurrentUrl() {
  const query = new URLSearchParams(getOpenPages().at(-1)!.query as Record<string, string>).toString()
  return `/${getCurrentPath()}${query && `?${query}`}`
}

/** Whether the app has asked WeChat, Alipay or another app for anything. */
export const hasCalledOtherApps = () => phone.calls.length > 0
