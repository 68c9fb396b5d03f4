/**
 * A user who buys courses and goods in the real app. Their actions are here. `buyerPages.ts` has the pages and what the
 * user sees there, and `simulatedServer.ts` responds with the endpoints of the mock server.
 */

import { vi } from 'vitest'
import { config } from '@/config'
import { relaunch } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { launchState } from '@/services/launchState'
import { PAY_METHOD } from '@/services/purchase'
import { payingPages } from '@/services/purchase/payingPages'
import { setHasPhone, startSession } from '@/store/session'
import { Database } from '../../server/core/database'
import { getSeedUser, type User } from '../../server/core/users'
import { payOrder } from '../../server/database/payment/orders'
import { getBankCards } from '../../server/payment/bank'
import { advanceTime } from '../support/clock'
import {
  BOUND_CARD,
  getCardPage,
  getCheckoutPage,
  getCoursePage,
  getPurchase,
  HOME_PAGE,
  tapButton,
} from './buyerPages'
import { getLastSmsCode, trackNewOrders } from './serverState'
import { phone, resetPhone, returnToApp } from './simulatedPhone'
import { createSimulatedServer } from './simulatedServer'
import { letAppReact, waitForReportTimeout } from './waits'

export const PAYMENT_METHODS = ['WECHAT', 'ALIPAY', 'CASHIER', 'CARD', 'COINS'] as const
/** Coins exist only on iOS. All other methods are tested on Android. */
export type PaymentMethod = (typeof PAYMENT_METHODS)[number]
export const MONEY_METHODS = PAYMENT_METHODS.filter((method) => method !== 'COINS')

/** The price of the course. For goods it is wrong, but the server calculates the amount itself. */
const SHOWN_PRICE = '19.90'

interface BuyOptions {
  /** How often the buyer taps each button, by default once. */
  taps?: number
  /** The buyer buys the whole column instead of the course alone. */
  wholeColumn?: boolean
}

/** Starts a test with an empty app on its home page, a fake clock, and a new database. */
export async function createBuyer(paymentMethod: PaymentMethod) {
  vi.useFakeTimers()
  const db = new Database()
  const user = getSeedUser(db, 'customer')
  getBankCards(db).push({ ...BOUND_CARD, userId: user.userId, number: '' })
  const getNewOrders = trackNewOrders(db)
  const findOrder = (productId: number) => getNewOrders().find((order) => order.productId === productId)!
  const server = createSimulatedServer(db, user)
  vi.stubGlobal('fetch', server.respond)
  await startApp(user, paymentMethod === 'COINS' ? 'ios' : 'android')

  /** Taps "立即支付" in the pay sheet. A purchase with coins has a dialog instead. */
  async function confirmPurchase({ taps = 1, method = paymentMethod }: { taps?: number; method?: PaymentMethod } = {}) {
    const coinDialog = feedback.dialogs.find(({ title }) => title === '确认购买')
    if (coinDialog) {
      coinDialog.close({ confirmed: true, value: '' })
      return letAppReact()
    }
    const purchase = getPurchase()
    // The app may have refused to sell, for example because the result of an earlier payment is unknown.
    if (!purchase.sheetOffer || method === 'COINS') return
    for (let tap = 0; tap < taps; tap++) void purchase.pay({ method: PAY_METHOD[method], amount: SHOWN_PRICE })
    await letAppReact()
  }

  /**
   * Completes the payment for which `buyCourse` or `buyGoods` has opened the payment app or the card page. The server
   * has the money then, but the app doesn't know. Returns a function that reports the result to the app.
   */
  async function payWithoutReport(): Promise<() => Promise<unknown>> {
    if (paymentMethod === 'COINS') return letAppReact // The purchase was complete when the buyer confirmed it.
    if (paymentMethod === 'CARD') {
      const cardPage = getCardPage()
      await cardPage.sendCode()
      void cardPage.payWithCode(getLastSmsCode(db))
      await letAppReact()
      return () => advanceTime(1100) // The page closes a second after the payment.
    }
    const { reportOutcome } = phone // Belongs to this payment. The next one replaces it.
    payOrder(db, getNewOrders().at(-1)!, PAY_METHOD[paymentMethod])
    if (paymentMethod === 'CASHIER') return () => returnToApp('success')
    return async () => {
      reportOutcome('paid')
      await letAppReact()
    }
  }

  return {
    user,
    paymentMethod,
    server,
    /** All orders of the buyer, the oldest first. */
    getOrders: () => getNewOrders().map(({ productId, state }) => ({ productId, state })),
    getFirstOrderTitle: () => getNewOrders()[0].title,
    /** Returns the first order for the product. */
    findOrder,

    /**
     * Buys the course on the top page: from the buy button until the payment app or the card page is open. A purchase
     * with coins is complete by then.
     */
    async buyCourse({ wholeColumn = false, taps = 1 }: BuyOptions = {}) {
      // Not awaited, since it may first wait for the result of an earlier payment.
      for (let tap = 0; tap < taps; tap++) {
        const { buyCourse, buyColumn } = getCoursePage()
        void (wholeColumn ? buyColumn() : buyCourse())
      }
      await letAppReact()
      await confirmPurchase({ taps })
    },
    /** Orders the goods on the checkout page, until the payment app or the card page is open. */
    async buyGoods(method = paymentMethod) {
      void getCheckoutPage().pay()
      await letAppReact()
      await confirmPurchase({ method })
    },
    confirmPurchase,

    payWithoutReport,
    async payAndReport() {
      const reportToApp = await payWithoutReport()
      await reportToApp()
    },
    /**
     * The buyer pays with WeChat, and neither the app nor the server is told. Returns a function that tells the server.
     * By default, this is about the last order.
     */
    payWithLateNotification(productId?: number): () => void {
      const order = productId === undefined ? getNewOrders().at(-1)! : findOrder(productId)
      return () => payOrder(db, order, PAY_METHOD.WECHAT)
    },
    /** The buyer returns to the app by hand, sees the notice that the result isn't known, and closes it. */
    async returnWithoutReport() {
      await returnToApp()
      await waitForReportTimeout()
      await tapButton('稍后再说')
    },
  }
}
export type Buyer = Awaited<ReturnType<typeof createBuyer>>

async function startApp({ userId }: User, os: 'android' | 'ios') {
  localStorage.clear()
  resetPhone(os)
  launchState.onlineVersion = config.unifiedVersion // Otherwise the app wouldn't accept coins on iOS.
  payingPages.clear()
  feedback.dialogs.splice(0)
  feedback.toast = undefined
  startSession({ token: 't', userinfo: { userId } })
  setHasPhone(true)
  await relaunch(HOME_PAGE)
}
