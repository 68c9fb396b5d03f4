import { shallowReactive } from 'vue'
import { getMessageToShow, RequestError } from '@/apis/http'
import { usePage } from '@/navigation'
import { showLoadingOverlay, toast } from '@/platform/feedback'
import { openLoginOnError } from '@/store/loginPage'
import { toCents } from '@/utils/prices'
import { getOfferPrice } from './amounts'
import { buyWithCoins, confirmAndBuyWithCoins } from './coinPayment'
import { isPricedInCoins, ensureStoreVersionIsKnown } from './coins'
import { ALREADY_OWNED, checkEarlierPayments } from './earlierPayments'
import { buyWithMoney } from './moneyPayment'
import { isPageBlocked } from './payingPages'
import { purposeSettings } from './purposes'
import { useRefreshAfterPayment } from './refreshAfterPayment'
import type { Offer, PaymentChoice, Purchase, PurchaseContext, PurchaseOptions, Purpose } from './types'

/**
 * Replaces what the page leaves out when it calls `pay`. The amount is an empty string, because "0" would mean that
 * there is nothing to pay.
 */
const DEFAULT_CHOICE: PaymentChoice = { amount: '', beans: '0' }

/**
 * Sells something on a page: from the tap on the buy button until the result of the payment is known. In setup:
 *
 *     const purchase = usePurchase('course', {
 *       getProduct: () => ({ kind: 'course', id: courseId, name: course.value.title }),
 *       getPageAfterPayment: () => `/pages/home/courseDetail/CourseDetail?courseId=${courseId}`,
 *       getOrderToPay: ({ beans }) => generateOrderNO({ articleId: courseId, integral: beans }),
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
 * 1. `getProduct`.
 * 2. `refreshOwnership`, if the product unlocks lessons or the result of an earlier payment is unknown.
 * 3. Once the user has confirmed the price: `getPageAfterPayment`, and then `getOrderToPay` or `payWithCoins`.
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
  useRefreshAfterPayment(context)

  /** Finds out whether the price is in coins or in money. This can depend on the version in the store. */
  async function prepareCurrency() {
    const needsStoreVersion = options.payWithCoins !== undefined && !settings.alwaysCostsCoinsOnIos
    if (needsStoreVersion) await ensureStoreVersionIsKnown()
  }
  // The page shows its prices in the right currency as soon as that is known. If this fails, the purchase tries again.
  prepareCurrency().catch(() => undefined)

  /**
   * Runs a step of the purchase, unless another one is running. With a pay sheet there are two: the first opens the
   * sheet, and the second pays. Before each step, the page finds out how earlier payments have ended, which may end
   * this purchase. With `checksOwnership`, it also finds out whether the user already owns the product.
   */
  async function runStep(
    step: (closeOverlay: () => void) => Promise<unknown>,
    { checksOwnership }: { checksOwnership: boolean },
  ) {
    if (isLocked()) return
    state.isBusy = true
    state.sheetOffer = undefined
    const tappedAt = Date.now()
    const closeOverlay = showLoadingOverlay('正在加载', page.key)
    try {
      await prepareCurrency()
      const product = options.getProduct()
      const canBuy = await checkEarlierPayments(context, product)
      if (!canBuy) return
      if (checksOwnership && settings.unlocksLessons) {
        // The user may have bought it on another phone since the page was loaded.
        const isOwned = await options.refreshOwnership?.(product)
        if (isOwned) return toast(ALREADY_OWNED)
      }
      await step(closeOverlay)
    } catch (error) {
      toast(getMessageToShow(error)) // Shows nothing if the user has already seen the message.
      openLoginOnError(error, tappedAt)
      if (!(error instanceof RequestError)) console.error(error)
    } finally {
      closeOverlay()
      state.isBusy = false
    }
  }

  /**
   * Opens the pay sheet. If the user pays with coins, a dialog may take its place, or the coins are taken immediately.
   */
  async function startCheckout(offer: Offer | (() => Promise<Offer>), closeOverlay: () => void) {
    const confirmation = usesCoins() ? settings.coinConfirmation : 'sheet'
    if (confirmation === 'none') return buyWithCoins(context, DEFAULT_CHOICE)

    const loadedOffer = typeof offer === 'function' ? await offer() : offer
    if (page.view.isClosed) return // Nobody is asked to pay after leaving the page.
    assertHasPrice(loadedOffer)
    if (confirmation === 'dialog') {
      closeOverlay() // It would cover the dialog.
      return confirmAndBuyWithCoins(context, loadedOffer)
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
    start: (offer) => runStep((closeOverlay) => startCheckout(offer, closeOverlay), { checksOwnership: true }),
    closeSheet() {
      if (!state.sheetOffer) return
      state.sheetOffer = undefined
      options.onSheetCanceled?.()
    },
    pay(partialChoice) {
      const offer = state.sheetOffer // Read now, because `runStep` closes the sheet.
      const choice = { ...DEFAULT_CHOICE, ...partialChoice }
      const sendPayment = () => (usesCoins() ? buyWithCoins(context, choice) : buyWithMoney(context, choice, offer))
      const checksOwnership = offer === undefined // If the sheet was open, `start` has already checked it.
      return runStep(sendPayment, { checksOwnership })
    },
  }
}

/** Throws if the server has sent no price: the user must not pay an amount that they can't see. */
function assertHasPrice(offer: Offer) {
  const hasPrice = Boolean(offer.priceInfo) && !Number.isNaN(toCents(getOfferPrice(offer)))
  if (!hasPrice) throw new RequestError('价格没有加载出来，请稍后再试') // `runStep` shows this message.
}
