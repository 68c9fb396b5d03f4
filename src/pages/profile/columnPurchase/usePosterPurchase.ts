import { computed, watch } from 'vue'
import { getPosterColumn } from '@/apis/catalogue'
import { requireData } from '@/apis/http'
import { generateOrderNO } from '@/apis/membership'
import { useAction, useRequest } from '@/composables'
import { usePage } from '@/navigation'
import { toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { posterPageQuery } from '@/services/handovers/payment'
import { PAY_METHOD } from '@/services/payCodes'
import { markPaymentConfirmed, isProductAwaitingConfirmation, usePurchase } from '@/services/purchase'
import { requirePhone } from '@/store/gate'
import { wait } from '@/utils/wait'
import {
  getPosterOffer,
  NOT_ON_SALE_MESSAGE,
  ORDER_ERROR_MESSAGES,
  parsePosterQuery,
  toOrderFields,
  toProfileFields,
  toStoredPoster,
} from './poster'

/** Sells what a poster offers. Buyers always pay the whole price with WeChat, so there is no payment sheet. */
export function usePosterPurchase() {
  const poster = parsePosterQuery(usePage().query)
  const offer = getPosterOffer(poster)

  // For older versions of the app, the phone stores from which poster the user is buying. An earlier poster may still
  // be stored, so it is removed until the one on this page has loaded.
  posterPageQuery.remove()
  const productRequest = useRequest(async () => {
    const response = requireData(await getPosterColumn(toProfileFields(poster)))
    posterPageQuery.set(toStoredPoster(poster))
    if (response.posterState === false) toast(NOT_ON_SALE_MESSAGE)
    const isOwned = Boolean(response.buyState)
    return {
      isOwned,
      // A missing price counts as an error. Without this, the offer would look free.
      price: isOwned ? response.columnPrice : requireData(response.columnPrice),
      posterPicture: response.recommendImage,
    }
  })
  // After a payment, `isConfirming` is true until the server says that the user owns the product.
  watch(productRequest.data, (product) => {
    if (offer && product?.isOwned) markPaymentConfirmed(offer.product)
  })

  /**
   * Tells the user why the server hasn't created an order. Then loads the product again, because it may have changed.
   * This is an action so that `isLocked` is true meanwhile.
   */
  const showOrderError = useAction(async (message: string) => {
    toast(message)
    await wait(MESSAGE_READING_MS)
    await productRequest.reload()
  })

  // The page only shows the button that calls `buy` if there is an offer and its price has loaded.
  const purchase = usePurchase('newColumn', {
    getProduct: () => offer!.product,
    getPageAfterPayment: () => offer!.learningPage,
    async refreshOwnership() {
      const product = await productRequest.reload()
      return product?.isOwned
    },
    // `amount` is the price that the user has seen when tapping the button. The page may have loaded another one since.
    async getOrderToPay({ amount }) {
      const order = await generateOrderNO(toOrderFields(poster, amount))
      const errorMessage = ORDER_ERROR_MESSAGES[Number(order?.type)]
      if (errorMessage) {
        void showOrderError(errorMessage)
        return 'userInformed'
      }
      if (!order) return null // `usePurchase` tells the user.
      return { ...order, payFields: { promoteId: poster.promoteId } }
    },
  })

  return {
    productRequest,
    /** Where buyers find their courses. `undefined` if this version of the app can't sell what the poster offers. */
    learningPage: offer?.learningPage,
    /** Whether the user has paid, but the server hasn't confirmed the payment yet. */
    isConfirming: computed(() => offer !== undefined && isProductAwaitingConfirmation(offer.product)),
    isLocked: computed(() => purchase.isLocked || showOrderError.isLocked.value),
    buy() {
      if (!requirePhone()) return
      return purchase.pay({ method: PAY_METHOD.WECHAT, amount: String(productRequest.data.value!.price) })
    },
  }
}
