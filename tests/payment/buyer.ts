import { vi } from 'vitest'
import { createApp, defineComponent, h } from 'vue'
import { getCourseDetail } from '@/apis/lessons'
import type { BuyStatus } from '@/apis/records/lessons'
import { CHECKOUT_SOURCE } from '@/apis/records/shop'
import App from '@/app/App.vue'
import '@/app/PaymentNotice.vue' // The app loads it later, and a fake clock doesn't wait for that.
import { useAssistantPopup } from '@/components/pay/useAssistantPopup'
import { useRequest } from '@/composables'
import { config } from '@/config'
import { openCheckout } from '@/features/shop/checkout'
import { push, relaunch, topPage, usePage, type Page } from '@/navigation'
import { setPageLoader } from '@/navigation/pageCode'
import { useCoursePaymentStatus } from '@/pages/home/courseDetail/purchase/useCoursePaymentStatus'
import { useCoursePurchase } from '@/pages/home/courseDetail/purchase/useCoursePurchase'
import { readPayInfo } from '@/pages/shoping/fastPayment/payInfo'
import { useCardPayment } from '@/pages/shoping/fastPayment/useCardPayment'
import { useOrders } from '@/pages/shoping/order/useOrders'
import { useConfirmation } from '@/pages/shoping/placeOrders/useConfirmation'
import { useOrderPurchase } from '@/pages/shoping/placeOrders/useOrderPurchase'
import { feedback } from '@/platform/feedback'
import { launchState } from '@/services/launchState'
import { PAY_METHOD } from '@/services/purchase'
import { payingPages } from '@/services/purchase/payingPages'
import { findUnreadNotice } from '@/services/purchase/paymentNotices'
import { getPayments } from '@/services/purchase/payments'
import { getOutcome, isPending } from '@/services/purchase/paymentStates'
import { setBindTel, startSession } from '@/store/session'
import { Database } from '../../server/core/database'
import type { ApiError, Call, Handler } from '../../server/core/endpoints'
import { getSeedUser } from '../../server/core/users'
import { getOrders, payOrder, type Order } from '../../server/database/payment/orders'
import courseEndpoints from '../../server/lessons/courses.endpoints'
import purchaseEndpoints from '../../server/membership/purchases.endpoints'
import { getBankSmsCodes, getBankCards } from '../../server/payment/bank'
import paymentEndpoints from '../../server/payment/payment.endpoints'
import addressEndpoints from '../../server/shop/addresses.endpoints'
import checkoutEndpoints from '../../server/shop/checkout.endpoints'
import orderEndpoints from '../../server/shop/orders.endpoints'
import { advanceTime } from '../support/clock'
import { letAppReact, phone, resetPhone, returnToApp } from './simulatedPhone'

/**
 * A user who buys courses and goods. The pages run the app's real composables without their templates, and the endpoints of the
 * mock server respond. `createBuyer` starts each test with an empty app, a fake clock and a database of its own.
 */

export const HOME_PAGE = 'pages/index/Index'
const COURSE_PAGE = 'pages/home/courseDetail/CourseDetail'
const CARD_PAGE = 'pages/shoping/fastPayment/paymentList'
const CHECKOUT_PAGE = 'pages/shoping/placeOrders/PlaceOrders'
const ORDERS_PAGE = 'pages/shoping/order/Order'

/** The bank card that the buyer has bound. */
const CARD = { id: 1, agreeId: 'mine', bankName: '', cardNumber: '' }

// The pages

function useCoursePage() {
  const { courseId } = usePage().query
  const courseRequest = useRequest(() => getCourseDetail({ courseId }))
  return {
    courseRequest,
    ...useCoursePurchase(courseRequest),
    isConfirming: useCoursePaymentStatus(courseRequest.data),
    /** Opens once after a purchase, on the page of the course that was bought. */
    assistantPopup: useAssistantPopup(courseRequest.reload),
  }
}
const useCardPage = () => useCardPayment(readPayInfo(usePage().query.payInfo)!, () => CARD)
function useCheckoutPage() {
  const confirmation = useConfirmation()
  return { ...confirmation, ...useOrderPurchase(confirmation) }
}

const pageSetups: Record<string, (() => unknown) | undefined> = {
  [COURSE_PAGE]: useCoursePage,
  [CARD_PAGE]: useCardPage,
  [CHECKOUT_PAGE]: useCheckoutPage,
  [ORDERS_PAGE]: useOrders,
}
/** What the setup of each open page has returned. */
const pageStates = new WeakMap<Page, unknown>()
setPageLoader(async (path) => ({
  default: defineComponent(() => {
    pageStates.set(usePage(), pageSetups[path]?.())
    return () => h('p')
  }),
}))
createApp(App).mount(document.body.appendChild(document.createElement('div')))

// Each of these returns what the setup of the top page has returned. The test has to have opened the right page before.
const getTopPageState = () => pageStates.get(topPage.value!)
export const getCoursePage = () => getTopPageState() as ReturnType<typeof useCoursePage>
const getCardPage = () => getTopPageState() as ReturnType<typeof useCardPage>
export const getCheckoutPage = () => getTopPageState() as ReturnType<typeof useCheckoutPage>
export const getOrdersPage = () => getTopPageState() as ReturnType<typeof useOrders>

export async function openCourse(courseId: number) {
  await push(COURSE_PAGE, { courseId, teacher: 2 })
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

// What the user sees above all pages

/** The notice about a payment whose page is closed, or whose result isn't known. */
export function getPaymentNotice() {
  const payment = findUnreadNotice()
  return payment && { outcome: getOutcome(payment), product: payment.product.name }
}
/** Returns the payment whose result the app doesn't know yet, if there is one. */
export const findPendingPayment = () => getPayments().find(isPending)

export const isConfirmingResult = () => feedback.loadingOverlays.at(-1)?.text === '支付结果确认中'

export async function tapButton(text: string) {
  await letAppReact()
  const button = [...document.querySelectorAll('button')].find((candidate) => candidate.textContent?.trim() === text)
  button!.click()
  await letAppReact()
}

// The buyer

export const PAYMENT_METHODS = ['WECHAT', 'ALIPAY', 'CASHIER', 'CARD', 'COINS'] as const
/** How the buyer pays. Coins are paid on iOS, and everything else on Android. */
export type PaymentMethod = (typeof PAYMENT_METHODS)[number]

const endpoints = {
  ...courseEndpoints,
  ...purchaseEndpoints,
  ...paymentEndpoints,
  ...addressEndpoints,
  ...orderEndpoints,
  ...checkoutEndpoints,
  confirmGoodsOrder: checkoutEndpoints.confirmGoodsOrderAnywhere,
} as unknown as Record<string, Handler>

interface BuyOptions {
  /** How often the buyer taps each button, by default once. */
  taps?: number
  /** The buyer buys the whole column instead of the course alone. */
  wholeColumn?: boolean
}

export async function createBuyer(paymentMethod: PaymentMethod) {
  const db = new Database()
  const user = getSeedUser(db, 'customer')
  const seedOrderCount = getOrders(db).length
  const getNewOrders = () => getOrders(db).slice(seedOrderCount)
  const findOrder = (productId: number) => getNewOrders().find(({ subject }) => subject === productId)!
  getBankCards(db).push({ ...CARD, userId: user.userId, number: '' })

  // The keys of these three maps are the names of endpoints.
  /** Runs after the server has done its work, and can delay, replace or lose the response. */
  const responseHooks = new Map<string, () => Promise<Response | void>>()
  /** The database that the endpoint reads instead of the current one. */
  const outdatedDatabases = new Map<string, Database>()
  /** Fields that replace those in the response. */
  const overriddenFields = new Map<string, object>()

  async function respond(url: string, { body }: { body: string }): Promise<Response> {
    const name = url.slice(url.lastIndexOf('/') + 1)
    const call: Call = {
      db: outdatedDatabases.get(name) ?? db,
      fields: Object.fromEntries(new URLSearchParams(body)),
      user,
      requireUser: () => user,
      platform: 'A',
      pathParam: '',
      origin: '',
      log() {},
    }
    const envelope = await callEndpoint(name, call)
    if ('data' in envelope && overriddenFields.has(name)) Object.assign(envelope.data!, overriddenFields.get(name))
    const otherResponse = await responseHooks.get(name)?.()
    return otherResponse ?? new Response(JSON.stringify(envelope))
  }

  /** Until the returned function is called, the hook runs for all responses of these endpoints. */
  function hookResponses(names: string[], hook: () => Promise<Response | void>) {
    names.forEach((name) => responseHooks.set(name, hook))
    return () => names.forEach((name) => responseHooks.delete(name))
  }

  vi.useFakeTimers()
  vi.stubGlobal('fetch', respond)
  localStorage.clear()
  resetPhone(paymentMethod === 'COINS' ? 'ios' : 'android')
  launchState.onlineVersion = config.unifiedVersion // otherwise iOS wouldn't accept coins
  payingPages.clear()
  feedback.dialogs.splice(0)
  feedback.toast = undefined
  startSession({ token: 't', userinfo: { userId: user.userId } })
  setBindTel(true)
  await relaunch(HOME_PAGE)

  /** Taps "立即支付" in the open pay sheet. Coins have a dialog instead. */
  async function confirmPurchase(taps = 1) {
    const coinDialog = feedback.dialogs.find(({ title }) => title === '确认购买')
    if (coinDialog) {
      coinDialog.close({ confirmed: true, value: '' })
      return letAppReact()
    }
    const { purchase } = getCoursePage()
    if (!purchase.sheetOffer) return
    const method = paymentMethod === 'COINS' ? undefined : PAY_METHOD[paymentMethod]
    for (let tap = 0; tap < taps; tap++) void purchase.pay({ method, amount: '19.90' })
    await letAppReact()
  }

  /**
   * Pays in the payment app, or on the card page, that `buyCourse` or `buyGoods` has opened. The server has the money then, but the
   * app only learns the result when the test calls the returned function.
   */
  async function payInChannel(): Promise<() => Promise<unknown>> {
    if (paymentMethod === 'COINS') return letAppReact // The purchase was complete when the buyer confirmed it.
    if (paymentMethod === 'CARD') {
      const cardPage = getCardPage()
      await cardPage.sendCode()
      const smsCode = [...getBankSmsCodes(db).values()].at(-1)!.code
      void cardPage.confirm(smsCode)
      await letAppReact()
      return () => advanceTime(1100) // The page closes a second after the payment.
    }
    const { reportOutcome } = phone
    payOrder(db, getNewOrders().at(-1)!, PAY_METHOD[paymentMethod])
    if (paymentMethod === 'CASHIER') return () => returnToApp('success')
    return async () => {
      reportOutcome('paid')
      await letAppReact()
    }
  }

  return {
    user,
    /** All orders of the buyer, the oldest first. */
    getOrders: () => getNewOrders().map(({ subject, state }) => ({ productId: subject, state })),
    getFirstOrderTitle: () => getNewOrders()[0].title,
    findOrder,

    /**
     * Buys the course on the top page: from the buy button until the payment app or the card page is open. A purchase with coins is
     * complete by then.
     */
    async buyCourse({ wholeColumn = false, taps = 1 }: BuyOptions = {}) {
      for (let tap = 0; tap < taps; tap++) void getCoursePage().buyCourse({ column: wholeColumn })
      await letAppReact()
      await confirmPurchase(taps)
    },
    /** Buys the goods on the top page, until the payment app or the card page is open. */
    async buyGoods() {
      void getCheckoutPage().pay()
      await letAppReact()
      await confirmPurchase()
    },
    confirmPurchase,

    payInChannel,
    async payAndReport() {
      const reportToApp = await payInChannel()
      await reportToApp()
    },
    /**
     * The buyer pays with WeChat, which doesn't tell the app the result. The server gets the money when the test calls the returned
     * function.
     */
    payUnnoticed(productId = getNewOrders().at(-1)!.subject): () => void {
      const order = findOrder(productId)
      return () => payOrder(db, order, PAY_METHOD.WECHAT)
    },
    /** The buyer returns to the app by hand, sees the notice that the result isn't known, and closes it. */
    async returnWithoutResult() {
      await returnToApp()
      await advanceTime(3000)
      await tapButton('稍后再说')
    },

    // The server and the network. Each of these functions returns another one, which ends the problem.

    loseResponses: (...names: string[]) => hookResponses(names, () => Promise.reject(new Error('offline'))),
    failRequests: (...names: string[]) => hookResponses(names, async () => new Response('', { status: 500 })),
    /** Holds back the next response of each endpoint. */
    holdResponses(...names: string[]) {
      let release = () => {}
      const releaseSignal = new Promise<void>((resolve) => {
        release = resolve
      })
      for (const name of names) {
        responseHooks.set(name, () => {
          responseHooks.delete(name)
          return releaseSignal
        })
      }
      return async () => {
        release()
        await letAppReact()
      }
    },
    /** Makes the server respond as if it didn't know yet that the last order was paid. */
    hideLastPayment() {
      const outdatedDb = new Database()
      const lastOrder: Order = { ...getNewOrders().at(-1)!, state: 'unpaid' }
      getOrders(outdatedDb).push(lastOrder)
      for (const name of ['orderPayQuery', 'getCourseDetail']) outdatedDatabases.set(name, outdatedDb)
      return () => outdatedDatabases.clear()
    },

    setBuyStatus(userBuyStatus: BuyStatus) {
      overriddenFields.set('getCourseDetail', { userBuyStatus })
    },
    /** The first page of the order list is empty, as if the buyer's orders were on later pages. */
    emptyFirstOrderPage() {
      overriddenFields.set('getOrderList', { orderList: [] })
    },
  }
}
export type Buyer = Awaited<ReturnType<typeof createBuyer>>

/** Returns what the mock server sends, apart from its HTTP layer. An endpoint that isn't listed returns nothing. */
async function callEndpoint(name: string, call: Call) {
  try {
    return { code: 0, data: (await endpoints[name]?.(call)) ?? null }
  } catch (error) {
    const { code, msg } = error as ApiError
    return { code, msg }
  }
}
