/**
 * The pages on which the buyer of `buyer.ts` buys courses and goods, and what the buyer sees above all pages. The pages
 * run the app's real composables, without their templates. Importing this file mounts the app.
 */

import { defineComponent, h } from 'vue'
import { getCourseDetail } from '@/apis/lessons'
import { CHECKOUT_SOURCE } from '@/apis/records/shop'
import '@/app/PaymentNotice.vue' // The app imports it lazily, and advancing a fake clock doesn't wait for that.
import { useAssistantPopup } from '@/components/pay/useAssistantPopup'
import { useRequest } from '@/composables'
import { openCheckout } from '@/features/shop/checkout'
import { push, relaunch, topPage, usePage, type Page } from '@/navigation'
import { useCoursePaymentStatus } from '@/pages/home/courseDetail/purchase/useCoursePaymentStatus'
import { useCoursePurchase } from '@/pages/home/courseDetail/purchase/useCoursePurchase'
import { readPayInfo } from '@/pages/shoping/fastPayment/payInfo'
import { useCardPayment } from '@/pages/shoping/fastPayment/useCardPayment'
import { useOrders } from '@/pages/shoping/order/useOrders'
import { useOrderPreview } from '@/pages/shoping/placeOrders/useOrderPreview'
import { useOrderPurchase } from '@/pages/shoping/placeOrders/useOrderPurchase'
import { feedback } from '@/platform/feedback'
import type { Purchase } from '@/services/purchase'
import { payingPages } from '@/services/purchase/payingPages'
import { findUnreadNotice } from '@/services/purchase/paymentNotices'
import { resumePayments } from '@/services/purchase/paymentResults'
import { getPayments } from '@/services/purchase/payments'
import { getOutcome, isPending } from '@/services/purchase/paymentStates'
// This import installs the phone's bridge before the app is mounted below.
import './simulatedPhone'
import { mountApp } from '../support/mountApp'
import { letAppReact } from './waits'

export const HOME_PAGE = 'pages/index/Index'
const COURSE_PAGE = 'pages/home/courseDetail/CourseDetail'
const CARD_PAGE = 'pages/shoping/fastPayment/paymentList'
const CHECKOUT_PAGE = 'pages/shoping/placeOrders/PlaceOrders'
const ORDERS_PAGE = 'pages/shoping/order/Order'

/** The bank card with which the buyer pays. */
export const BOUND_CARD = { id: 1, agreeId: 'mine', bankName: '', cardNumber: '' }

function useCoursePage() {
  const { courseId } = usePage().query
  const courseRequest = useRequest(() => getCourseDetail({ courseId }))
  return {
    courseRequest,
    ...useCoursePurchase(courseRequest),
    isConfirming: useCoursePaymentStatus(courseRequest.data),
    /**
     * The popup with the buyer's teaching assistant. It opens once after a purchase, on the page of the course that was
     * bought.
     */
    assistantPopup: useAssistantPopup(courseRequest.reload),
  }
}

const useCardPage = () => useCardPayment(readPayInfo(usePage().query.payInfo)!, () => BOUND_CARD)

function useCheckoutPage() {
  const previewState = useOrderPreview()
  return { ...previewState, ...useOrderPurchase(previewState) }
}

const pageSetups: Record<string, () => unknown> = {
  [COURSE_PAGE]: useCoursePage,
  [CARD_PAGE]: useCardPage,
  [CHECKOUT_PAGE]: useCheckoutPage,
  [ORDERS_PAGE]: useOrders,
}

/** What the setup of each open page has returned. */
const pageStates = new WeakMap<Page, unknown>()

const createPage = (setup: () => unknown) =>
  defineComponent(() => {
    pageStates.set(usePage(), setup())
    return () => h('p')
  })
mountApp(Object.fromEntries(Object.entries(pageSetups).map(([path, setup]) => [path, createPage(setup)])))

/** Returns what the setup of the top page has returned. */
function getTopPageState(expectedPath: string) {
  const { path } = topPage.value!
  if (path !== expectedPath) throw new Error(`The open page is ${path}, not ${expectedPath}.`)
  return pageStates.get(topPage.value!)
}
export const getCoursePage = () => getTopPageState(COURSE_PAGE) as ReturnType<typeof useCoursePage>
export const getCardPage = () => getTopPageState(CARD_PAGE) as ReturnType<typeof useCardPage>
export const getCheckoutPage = () => getTopPageState(CHECKOUT_PAGE) as ReturnType<typeof useCheckoutPage>
export const getOrdersPage = () => getTopPageState(ORDERS_PAGE) as ReturnType<typeof useOrders>

/** Returns the purchase of the top page. Every page that sells something has one. */
export const getPurchase = () => (pageStates.get(topPage.value!) as { purchase: Purchase }).purchase

export async function openCourse(courseId: number) {
  await push(COURSE_PAGE, { courseId })
  await letAppReact()
}

/** Opens the page that confirms an order, as the button "立即购买" on the page of the goods does. */
export async function openGoodsCheckout(skuId: number) {
  await openCheckout({ type: CHECKOUT_SOURCE.GOODS_PAGE, skuIds: String(skuId), goodsNums: 1 })
  await letAppReact()
}

export async function openOrderList() {
  await push(ORDERS_PAGE)
  await letAppReact()
}

/** Restarts the app. It forgets which pages were waiting for payments, and finds out the results of earlier ones. */
export async function restartApp() {
  await relaunch(HOME_PAGE)
  payingPages.clear()
  await resumePayments()
}

/** Returns the notice about a payment whose page is closed, or whose result isn't known, if there is one. */
export function getPaymentNotice() {
  const payment = findUnreadNotice()
  return payment && { outcome: getOutcome(payment), product: payment.product.name }
}

/** Whether an overlay tells the user to wait for the result of an earlier payment. */
export const isConfirmationOverlayShown = () => feedback.loadingOverlays.at(-1)?.text === '支付结果确认中'

export async function tapButton(text: string) {
  await letAppReact()
  const button = [...document.querySelectorAll('button')].find((candidate) => candidate.textContent?.trim() === text)
  if (!button) throw new Error(`There is no button "${text}".`)
  button.click()
  await letAppReact()
}

/** Returns the payment whose result the app doesn't know yet, if there is one. */
export const findPendingPayment = () => getPayments().find(isPending)
