import { computed, watch } from 'vue'
import { requireData } from '@/apis/http'
import { columnProfile, generateOrderNO } from '@/apis/study'
import { useAction, useRequest } from '@/composables'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { posterPurchase } from '@/services/handovers'
import { METHOD } from '@/services/payCodes'
import { confirmPaymentOf, isAwaitingConfirmation, usePurchase } from '@/services/purchase'
import { requirePhone } from '@/store/gate'
import { wait } from '@/utils/wait'
import { getPosterOffer, NOT_ON_SALE, parsePosterQuery, REJECTION_MESSAGES, toOrderFields } from './poster'

const MESSAGE_READING_MS = 1500

/** Sells what a poster offers. The user always pays the whole price with WeChat, so there is no pay sheet. */
export function usePosterPurchase() {
  const poster = parsePosterQuery(usePage().query)
  const offer = getPosterOffer(poster)

  posterPurchase.remove()
  const request = useRequest(async () => {
    const { payType: teacType, columnId: teacId, teacherId: lecturerId } = poster
    const response = requireData(await columnProfile({ teacType, teacId, lecturerId }))
    posterPurchase.set(poster)
    if (response.posterState === false) toast(NOT_ON_SALE)
    // A missing price counts as an error. Otherwise the offer would look free.
    return { ...response, columnPrice: response.buyState ? response.columnPrice : requireData(response.columnPrice) }
  })
  watch(request.data, (data) => {
    if (offer && data?.buyState) confirmPaymentOf(offer.product)
  })

  /** The server doesn't accept the order, so the offer may have changed. */
  const showRejection = useAction(async (message: string) => {
    toast(message)
    await wait(MESSAGE_READING_MS)
    await request.reload()
  })

  const purchase = usePurchase('newColumn', {
    product: () => offer!.product,
    target: () => offer!.learningPage,
    async checkOwned() {
      const data = await request.reload()
      return data && Boolean(data.buyState)
    },
    /** `amount` is the price when the user tapped the button. The page may have loaded another one since. */
    async createOrder({ amount }) {
      const order = await generateOrderNO(toOrderFields(poster, amount))
      const rejectionMessage = REJECTION_MESSAGES[Number(order?.type)]
      if (rejectionMessage) {
        void showRejection(rejectionMessage)
        return 'explained'
      }
      return order && { ...order, payFields: { promoteId: poster.promoteId } }
    },
  })

  return {
    request,
    learningPage: offer?.learningPage,
    /** The user has paid, but the server doesn't know it yet. */
    isConfirming: computed(() => offer !== undefined && isAwaitingConfirmation(offer.product)),
    isLocked: computed(() => purchase.isLocked || showRejection.isRunning.value),
    buy() {
      if (!requirePhone()) return
      return purchase.pay({ method: METHOD.WECHAT, amount: String(request.data.value!.columnPrice) })
    },
  }
}
