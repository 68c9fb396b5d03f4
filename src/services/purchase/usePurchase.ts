import { shallowReactive, watch } from 'vue'
import { getUnshownMessage, RequestError } from '@/apis/http'
import { usePage } from '@/navigation'
import { showLoadingOverlay, toast } from '@/platform/feedback'
import { openLoginOnError } from '@/store/loginPage'
import { toCents } from '@/utils/prices'
import { getOfferPrice } from './amounts'
import { confirmAndPayWithCoins, payWithCoins } from './coinPayment'
import { isPricedInCoins, loadStoreVersionOnce } from './coins'
import { ALREADY_OWNED, checkEarlierPayments } from './earlierPayments'
import { payWithMoney } from './moneyPayment'
import { findPayingPage, isPageBlocked, payingPages } from './payingPages'
import { onPaid } from './paymentChanges'
import { applyResult } from './paymentResults'
import { getPayments } from './payments'
import { purposeSettings } from './purposes'
import type { Offer, PaymentChoice, Purchase, PurchaseContext, PurchaseOptions, Purpose } from './types'

/** For what the page leaves out when it calls `pay`. */
const DEFAULT_CHOICE: PaymentChoice = { amount: '', beans: '0' }

/**
 * Sells something on a page: from the tap on the buy button until the result of the payment is known. In setup:
 *
 *     const purchase = usePurchase('course', {
 *       getProduct: () => ({ kind: 'course', id: courseId, name: course.value.title }),
 *       getTarget: () => `/pages/home/courseDetail/CourseDetail?courseId=${courseId}`,
 *       createOrder: ({ beans }) => generateOrderNO({ articleId: courseId, integral: beans }),
 *     })
 *     const loadOffer = async () => ({ priceInfo: await getUserIntegralPayInfo({ articleId: courseId }) })
 *     const buy = () => purchase.start(loadOffer)
 *
 * and in the template:
 *
 *     <button :disabled="purchase.isLocked" @click="buy">购买</button>
 *     <PaySheet :purchase="purchase" />
 *
 * A page without a `PaySheet` calls `purchase.pay({ method, amount })`. The options run in this order:
 *
 * 1. `refreshOwnership`, if the product unlocks lessons or the result of an earlier payment is unknown.
 * 2. Once the user has confirmed the price: `getTarget`, and then `createOrder` or `payWithCoins`.
 *
 * Double taps, loading overlays, messages, earlier payments and the way to the next page are taken care of.
 */
export function usePurchase(purpose: Purpose, options: PurchaseOptions): Purchase {
  const page = usePage()
  const context: PurchaseContext = { page, purpose, options }
  const settings = purposeSettings[purpose]
  const state = shallowReactive({ isBusy: false, sheetOffer: undefined as Offer | undefined })
  const isLocked = () => state.isBusy || isPageBlocked(page)
  const usesCoins = () => options.payWithCoins !== undefined && isPricedInCoins(purpose)
  refreshWhenConfirmed(context)
  recheckUnknownPayment(context)

  async function loadCurrency() {
    const dependsOnVersion = options.payWithCoins && !settings.alwaysCostsCoinsOnIos
    if (dependsOnVersion) await loadStoreVersionOnce()
  }
  // The page shows its prices in the right currency as soon as that is known. If this fails, the purchase tries again.
  loadCurrency().catch(() => undefined)

  /**
   * Runs a step of the purchase, unless another one is running. With a pay sheet there are two: the first opens the
   * sheet, and the second pays. Before each step, the page finds out how earlier payments have ended, which may end
   * this purchase. Before the first, it also finds out whether the user already owns the product.
   */
  async function runStep(step: (closeOverlay: () => void) => Promise<unknown>, isFirstStep: boolean) {
    if (isLocked()) return
    state.isBusy = true
    state.sheetOffer = undefined
    const startedAt = Date.now()
    const closeOverlay = showLoadingOverlay('正在加载', page.key)
    try {
      await loadCurrency()
      const product = options.getProduct()
      const canBuy = await checkEarlierPayments(context, product)
      if (!canBuy) return
      if (isFirstStep && settings.unlocksLessons) {
        // The user may have bought it on another phone since the page was loaded.
        const isOwned = await options.refreshOwnership?.(product)
        if (isOwned) return toast(ALREADY_OWNED)
      }
      await step(closeOverlay)
    } catch (error) {
      toast(getUnshownMessage(error)) // Shows nothing if the user has already seen the message.
      openLoginOnError(error, startedAt)
      if (!(error instanceof RequestError)) console.error(error)
    } finally {
      closeOverlay()
      state.isBusy = false
    }
  }

  /** Opens the pay sheet. If the user pays with coins, a dialog may take its place, or the coins are taken at once. */
  async function startCheckout(offer: Offer | (() => Promise<Offer>), closeOverlay: () => void) {
    const confirmation = usesCoins() ? settings.coinConfirmation : 'sheet'
    if (!confirmation) return payWithCoins(context, DEFAULT_CHOICE)

    const loadedOffer = typeof offer === 'function' ? await offer() : offer
    assertHasPrice(loadedOffer)
    if (confirmation === 'dialog') {
      closeOverlay() // It would cover the dialog.
      return confirmAndPayWithCoins(context, loadedOffer)
    }
    state.sheetOffer = loadedOffer
  }

  return {
    get isLocked() {
      return isLocked()
    },
    get sheetOffer() {
      return state.sheetOffer
    },
    get usesCoins() {
      return usesCoins()
    },
    start: (offer) => runStep((closeOverlay) => startCheckout(offer, closeOverlay), true),
    closeSheet() {
      state.sheetOffer = undefined
    },
    pay(partialChoice) {
      const offer = state.sheetOffer // Read now, because `runStep` closes the sheet.
      const choice = { ...DEFAULT_CHOICE, ...partialChoice }
      const sendPayment = () => (usesCoins() ? payWithCoins(context, choice) : payWithMoney(context, choice, offer))
      const isFirstStep = offer === undefined
      return runStep(sendPayment, isFirstStep)
    },
  }
}

/** Reloads the page when a payment is confirmed elsewhere, so that the page doesn't sell what the user owns. */
function refreshWhenConfirmed({ page, options }: PurchaseContext) {
  onPaid((payment) => {
    if (payment.state !== 'confirmed') return
    // If the channel has reported no result before, this is the first one, and `applyResult` changes the paying page.
    const isFirstResult = payment.resultReceivedAt === undefined
    const isHandledByPage = isFirstResult && payingPages.get(payment.createdAt) === page
    if (!isHandledByPage) return options.refreshOwnership?.(payment.product)
  })
}

/**
 * If the result of this page's payment is unknown, a notice tells the user. Once the user has closed the notice, this
 * finds out whether they own the product by now.
 */
function recheckUnknownPayment({ page, options }: PurchaseContext) {
  const findUnknownPayment = () =>
    getPayments().find(
      (payment) => payment.state === 'unknown' && !payment.hasUnreadNotice && findPayingPage(payment) === page,
    )
  watch(
    () => findUnknownPayment()?.createdAt,
    async () => {
      const payment = findUnknownPayment()
      const isOwned = payment && (await options.refreshOwnership?.(payment.product))
      if (isOwned) await applyResult(payment, 'confirmed')
    },
  )
}

/** Throws if the server has sent no price: the user must not pay an amount that they can't see. */
function assertHasPrice(offer: Offer) {
  const hasPrice = Boolean(offer.priceInfo) && !Number.isNaN(toCents(getOfferPrice(offer)))
  if (!hasPrice) throw new RequestError('价格没有加载出来，请稍后再试')
}
