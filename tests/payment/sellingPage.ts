/**
 * A page that sells something with `usePurchase`, on a simulated phone. The test decides what the page sells
 * (`purchaseOptions`), and chooses the responses of the server (`fakeServer.ts`). Call `openSellingPageBeforeEach` once
 * per file.
 */

import { beforeEach, vi, type Mock } from 'vitest'
import { defineComponent, h } from 'vue'
import { formatRoute, push, relaunch, topPage } from '@/navigation'
import { usePurchase, type Purchase, type PurchaseOptions, type Purpose } from '@/services/purchase'
import { findUnreadNotice } from '@/services/purchase/paymentNotices'
import { getOutcome } from '@/services/purchase/paymentStates'
import { getPayments } from '@/services/purchase/payments'
import { mountApp } from '../support/mountApp'
import { server, startFakeServer } from './fakeServer'
import { resetApp } from './resetApp'
import { phone, resetPhone } from './simulatedPhone'

export const PRODUCT = { kind: 'course', id: 7, name: '睡眠课' }
export const HOME_PAGE = 'pages/index/Index'
export const SELLING_PAGE = 'pages/home/courseDetail/CourseDetail'
export const SELLING_PAGE_URL = `/${SELLING_PAGE}?courseId=${PRODUCT.id}`
export const OTHER_PAGE = 'pages/home/curriculum/Curriculum'

interface SellingOptions extends Pick<PurchaseOptions, 'payWithCoins' | 'refreshOwnership' | 'onSheetCanceled'> {
  purpose: Purpose
  /** What opens after a payment. */
  target: string
  getOrderToPay: Mock<PurchaseOptions['getOrderToPay']>
}

const createDefaultOptions = (): SellingOptions => ({
  purpose: 'course',
  target: SELLING_PAGE_URL, // As for courses, the selling page opens again.
  getOrderToPay: vi.fn<PurchaseOptions['getOrderToPay']>(async () => ({ orderNo: 'N1', orderId: 1 })),
  // Listed here, so that the default options replace those of the previous test.
  payWithCoins: undefined,
  refreshOwnership: undefined,
  onSheetCanceled: undefined,
})

/** What the page passes to `usePurchase` when it opens. Use `reopenSellingPage` to change it. */
export const purchaseOptions = createDefaultOptions()

let purchase: Purchase

/** Returns the purchase of the selling page that was opened last. */
export const getPurchase = () => purchase

const SellingPage = defineComponent(() => {
  const { purpose, target, ...otherOptions } = purchaseOptions
  purchase = usePurchase(purpose, { getProduct: () => PRODUCT, getPageAfterPayment: () => target, ...otherOptions })
  return () => h('p')
})

export function openSellingPageBeforeEach() {
  mountApp({ [SELLING_PAGE]: SellingPage })
  beforeEach(async () => {
    resetApp()
    startFakeServer()
    resetPhone()
    server.responses = { aliPayOrder: 'signed order' } // Without this, the app wouldn't open Alipay.
    await reopenSellingPage(createDefaultOptions())
  })
}

/** Closes all pages, changes these options, and opens the selling page again. */
export async function reopenSellingPage(changes: Partial<SellingOptions>) {
  Object.assign(purchaseOptions, changes)
  await relaunch(HOME_PAGE)
  await push(SELLING_PAGE, { courseId: PRODUCT.id })
}

export const getLastPaymentState = () => getPayments().at(-1)?.state

/** Returns the outcome in the notice above all pages, if there is one. */
export function getNoticeOutcome() {
  const payment = findUnreadNotice()
  return payment && getOutcome(payment)
}

/** Returns the address of the top page with its query, such as "/pages/index/Index?id=1". */
export const getCurrentUrl = () => formatRoute(topPage.value!)

/** Whether the app has asked WeChat, Alipay or another app for anything. */
export const hasCalledOtherApps = () => phone.calls.length > 0
