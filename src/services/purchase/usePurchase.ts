import { shallowReactive, watch } from 'vue'
import { getUnshownMessage, RequestError } from '@/apis/http'
import { usePage } from '@/navigation'
import { showLoadingOverlay, toast } from '@/platform/feedback'
import { openLoginOnError } from '@/store/gate'
import { toCents } from '@/utils/prices'
import { getOfferPrice } from './amounts'
import { confirmAndPayWithCoins, payWithCoins } from './coinPayment'
import { isPricedInCoins, loadStoreVersionOnce } from './coins'
import { checkEarlierPayments } from './earlierPayments'
import { payWithMoney } from './moneyPayment'
import { findPayingPage, isPageBlocked, payingPages } from './payingPages'
import { onPaid } from './paymentChanges'
import { applyResult } from './paymentResults'
import { getPayments } from './payments'
import { purposes } from './purposes'
import type { PurchaseContext } from './seller'
import type { Offer, PaymentChoice, Purchase, PurchaseOptions, Purpose } from './types'

const NO_CHOICE: PaymentChoice = { amount: '', beans: '0' }

/**
 * Sells something on a page: from the tap on the buy button until the result of the payment is known. In setup:
 *
 *     const purchase = usePurchase('course', {
 *       product: () => ({ kind: 'course', id, name: course.value.courseTitle }),
 *       target: () => `/pages/home/courseDetail/CourseDetail?courseId=${id}&teacher=${teacher}`,
 *       createOrder: ({ integral }) =>
 *         generateOrderNO({ articleId: id, integral, buyType: 'SINGLE', payWay: 'MONEY' }),
 *       payWithCoins: () => buyRightnow({ articleId: id, teacId: columnId, integral: 0 }),
 *       checkOwned: () => request.reload().then((found) => found && found.userBuyStatus !== 'MEMBER'),
 *     })
 *     const loadOffer = async () => ({
 *       queryType: QUERY_TYPE.COURSE,
 *       priceInfo: await getUserIntegralPayInfo({ articleId: id }),
 *     })
 *     const buy = () => requireLoginAndPhone() && purchase.start(loadOffer)
 *
 * and in the template:
 *
 *     <button :disabled="purchase.isLocked" @click="buy">购买</button>
 *     <PaySheet :purchase="purchase" />
 *
 * `checkOwned` runs first, for lessons and if an earlier payment is in doubt. Once the user has confirmed, `target` is
 * read, and `createOrder` or `payWithCoins` runs. A page without a `PaySheet` calls `purchase.pay({ method, amount })`.
 * Double taps, loading overlays, messages, earlier payments and the way to the next page are taken care of.
 */
export function usePurchase(purpose: Purpose, options: PurchaseOptions): Purchase {
  const page = usePage()
  const seller: PurchaseContext = { page, purpose, options }
  const settings = purposes[purpose]
  const state = shallowReactive({ isBusy: false, sheetOffer: undefined as Offer | undefined })
  const isLocked = () => state.isBusy || isPageBlocked(page)
  const usesCoins = () => options.payWithCoins !== undefined && isPricedInCoins(purpose)
  refreshWhenPaid(seller)

  async function loadCurrencyIfNeeded() {
    if (options.payWithCoins && !settings.alwaysCostsCoins) await loadStoreVersionOnce()
  }
  // The page shows its prices in the right currency as soon as that is known. If this fails, the purchase tries again.
  loadCurrencyIfNeeded().catch(() => undefined)

  /**
   * Runs a step of the purchase, unless another one is running. Before that it finds out how earlier payments have
   * ended, which may end this purchase. `isFirstStep`: the pay sheet wasn't open before.
   */
  async function runStep(step: (closeOverlay: () => void) => Promise<unknown>, isFirstStep: boolean) {
    if (isLocked()) return
    state.isBusy = true
    state.sheetOffer = undefined
    const startedAt = Date.now()
    const closeOverlay = showLoadingOverlay('正在加载', page.key)
    try {
      await loadCurrencyIfNeeded()
      const product = options.getProduct()
      const mayBuy = await checkEarlierPayments(seller, product)
      if (!mayBuy) return
      // The user may have bought it on another phone since the page was loaded.
      const isAlreadyOwned = isFirstStep && settings.unlocksLessons && (await options.refreshOwnership?.(product))
      if (isAlreadyOwned) return toast('您已购买，无需再次支付')
      await step(closeOverlay)
    } catch (error) {
      toast(getUnshownMessage(error))
      openLoginOnError(error, startedAt)
      if (!(error instanceof RequestError)) console.error(error)
    } finally {
      closeOverlay()
      state.isBusy = false
    }
  }

  async function openSheet(offer: Offer | (() => Promise<Offer>), closeOverlay: () => void) {
    const needsOffer = !usesCoins() || settings.hasSheetForCoins || settings.confirmsCoins
    if (!needsOffer) return payWithCoins(seller, NO_CHOICE)
    const loadedOffer = typeof offer === 'function' ? await offer() : offer
    assertHasPrice(loadedOffer)
    if (usesCoins() && settings.confirmsCoins) {
      closeOverlay() // It would cover the dialog.
      return confirmAndPayWithCoins(seller, loadedOffer)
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
    start: (offer) => runStep((closeOverlay) => openSheet(offer, closeOverlay), true),
    closeSheet() {
      state.sheetOffer = undefined
    },
    pay(partialChoice) {
      const offer = state.sheetOffer
      const choice = { ...NO_CHOICE, ...partialChoice }
      const pay = () => (usesCoins() ? payWithCoins(seller, choice) : payWithMoney(seller, choice, offer))
      return runStep(pay, offer === undefined)
    },
  }
}

/**
 * Reloads the page's record when a payment is confirmed elsewhere, so that the page doesn't sell what the user owns.
 */
function refreshWhenPaid({ page, options: { refreshOwnership: checkOwned } }: PurchaseContext) {
  onPaid((payment) => {
    if (payment.state !== 'confirmed') return
    // For its own payment, the page changes anyway when it learns the result.
    const isFirstResultHere = !payment.resultReceivedAt && payingPages.get(payment.createdAt) === page
    if (!isFirstResultHere) return checkOwned?.(payment.product)
  })

  // When the user has closed the notice that the result of this page's payment isn't
  // known, the page checks it once more.
  const findUnknownPayment = () =>
    getPayments().find(
      (payment) => payment.state === 'unknown' && !payment.hasUnreadNotice && findPayingPage(payment) === page,
    )
  watch(
    () => findUnknownPayment()?.createdAt,
    async () => {
      const payment = findUnknownPayment()
      const isOwned = payment && (await checkOwned?.(payment.product))
      if (isOwned) await applyResult(payment, 'confirmed')
    },
  )
}

/** Throws if the server has sent no price: the user must not pay an amount that they can't see. */
function assertHasPrice(offer: Offer) {
  const hasPrice = Boolean(offer.priceInfo) && !Number.isNaN(toCents(getOfferPrice(offer)))
  if (!hasPrice) throw new RequestError('价格没有加载出来，请稍后再试')
}
