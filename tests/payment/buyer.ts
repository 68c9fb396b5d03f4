/**
 * A user who buys courses and goods in the real app, on a simulated phone. The mock server responds. This file contains
 * what the user does, `buyerPages.ts` the pages and what the user sees there, and `simulatedServer.ts` the problems
 * that a test can cause.
 *
 * After a payment, WeChat (or another payment app) reports the result to our app, and notifies our server. Either
 * message can be late or missing:
 *
 *                              our app            our server
 *     payAndReport             knows the result   knows the result
 *     payWithoutReport         is told later      knows the result
 *     payWithoutNotification   isn't told         is told later
 *
 * "Later" means when the test calls the returned function. After `server.hideLastPayment`, our server also responds as
 * if it hadn't been told, although `getOrders` shows the payment.
 */

import { config } from '@/config'
import { relaunch } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { launchState } from '@/services/launchState'
import { PAY_METHOD } from '@/services/purchase'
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
import { resetApp } from './resetApp'
import { getLastSmsCode, trackNewOrders } from './serverState'
import { phone, resetPhone, returnToApp } from './simulatedPhone'
import { createSimulatedServer } from './simulatedServer'
import { letAppReact, waitForReportTimeout } from './waits'

export const PAYMENT_METHODS = ['WECHAT', 'ALIPAY', 'CASHIER', 'CARD', 'COINS'] as const

/** How the buyer pays. Coins exist only on iOS. All other methods are tested on Android. */
export type PaymentMethod = (typeof PAYMENT_METHODS)[number]
export const MONEY_METHODS = PAYMENT_METHODS.filter((method) => method !== 'COINS')

/** The price of the course. For goods it is wrong, but the server calculates the amount itself. */
const SHOWN_PRICE = '19.90'

export type Buyer = Awaited<ReturnType<typeof startAppAsBuyer>>

/**
 * Starts a test with an empty app on its home page, a fake clock, and a new database. Returns what the buyer can do.
 */
export async function startAppAsBuyer(paymentMethod: PaymentMethod) {
  const db = new Database()
  const user = getSeedUser(db, 'customer')
  getBankCards(db).push({ ...BOUND_CARD, userId: user.userId, number: '' }) // Payments don't need the number.
  const getNewOrders = trackNewOrders(db)
  /** Returns the first order for the product. */
  const findOrder = (productId: number) => getNewOrders().find((order) => order.productId === productId)!
  const server = createSimulatedServer(db, user)
  await startApp(user, paymentMethod === 'COINS' ? 'ios' : 'android')

  /**
   * Completes the payment for which `buyCourse` or `buyGoods` has opened the payment app or the card page. Returns a
   * function that reports the result to our app.
   */
  async function payWithoutReport(): Promise<() => Promise<unknown>> {
    if (paymentMethod === 'COINS') return letAppReact // The purchase was complete when the buyer confirmed it.
    if (paymentMethod === 'CARD') return payOnCardPage(db)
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
    findOrder,

    ...createOrderActions(paymentMethod),

    payWithoutReport,
    async payAndReport() {
      const reportToApp = await payWithoutReport()
      await reportToApp()
    },
    /**
     * Pays with WeChat. Returns a function that notifies our server. Until the test calls it, nobody but WeChat knows
     * of the payment. By default, this pays the last order.
     */
    payWithoutNotification(productId?: number): () => void {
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

async function startApp({ userId }: User, os: 'android' | 'ios') {
  resetApp()
  resetPhone(os)
  launchState.onlineVersion = config.unifiedVersion // Without this, the app wouldn't accept coins on iOS.
  startSession({ token: 't', userinfo: { userId } })
  setHasPhone(true)
  await relaunch(HOME_PAGE)
}

interface BuyOptions {
  /** How often the buyer taps each button, by default once. */
  taps?: number
  /** If true, the buyer buys the whole column instead of the course alone. */
  wholeColumn?: boolean
}

interface ConfirmOptions {
  taps?: number
  /** The payment method. By default, this is the one with which the buyer always pays. */
  method?: PaymentMethod
}

/**
 * Creates the functions with which the buyer gets to the payment app or the card page. A purchase with coins is then
 * already complete.
 */
function createOrderActions(usualMethod: PaymentMethod) {
  /**
   * Taps "立即支付" in the pay sheet. A purchase with coins has a dialog instead. Does nothing if neither is open, because
   * the app may refuse to sell while the result of an earlier payment is unknown.
   */
  async function confirmPurchase({ taps = 1, method = usualMethod }: ConfirmOptions = {}) {
    const coinDialog = feedback.dialogs.find(({ title }) => title === '确认购买')
    if (coinDialog) {
      coinDialog.close({ confirmed: true, value: '' })
      return letAppReact()
    }
    const purchase = getPurchase()
    if (!purchase.sheetOffer || method === 'COINS') return
    for (let tap = 0; tap < taps; tap++) void purchase.pay({ method: PAY_METHOD[method], amount: SHOWN_PRICE })
    await letAppReact()
  }

  return {
    confirmPurchase,
    /** Buys the course on the top page. */
    async buyCourse({ wholeColumn = false, taps = 1 }: BuyOptions = {}) {
      // Not awaited, since it may first wait for the result of an earlier payment.
      for (let tap = 0; tap < taps; tap++) {
        const { buyCourse, buyColumn } = getCoursePage()
        void (wholeColumn ? buyColumn() : buyCourse())
      }
      await letAppReact()
      await confirmPurchase({ taps })
    },
    /** Orders the goods on the checkout page. */
    async buyGoods(method = usualMethod) {
      void getCheckoutPage().pay()
      await letAppReact()
      await confirmPurchase({ method })
    },
  }
}

/** Pays with the card and the SMS code. Returns a function that waits until the page has closed. */
async function payOnCardPage(db: Database) {
  const cardPage = getCardPage()
  await cardPage.sendCode()
  void cardPage.payWithCode(getLastSmsCode(db))
  await letAppReact()
  return () => advanceTime(1100) // The page closes a second after the payment.
}
