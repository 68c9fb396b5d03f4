import { examRegistrationCancelOrder, getUnpaidExamOrder } from '@/apis/certificate'
import { useOrderCancellation } from '@/components/pay/useOrderCancellation'
import { secondsFromNow, useCountdown, usePageTimeout, useRequest } from '@/composables'
import { replace } from '@/navigation'
import { MESSAGE_READING_MS, toast } from '@/platform/feedback'
import { isOrderPaid, onReturnOrPaid } from '@/services/purchase'
import { getExamRoute } from '../routes'
import { createExamProduct, useExamPurchase } from './useExamPurchase'

interface Cancellation {
  orderNo: string
  /** The page of this exam opens afterwards. Stored here, because a reload may have removed the order by then. */
  examId: number
  /** Shown after the cancellation. Empty if the user only wants to register again. */
  message: string
}

/**
 * The unpaid order of a user who has registered for an exam. The user can pay or cancel it. There is at most one such
 * order.
 */
export function useUnpaidOrder() {
  const runLater = usePageTimeout()
  const request = useRequest(async () => {
    const order = await getUnpaidExamOrder()
    const secondsToPay = Number(order?.surplusTime ?? 0)
    return {
      // Without an unpaid order, the server may send an empty object.
      order: order?.orderCode ? order : undefined,
      /** Missing if the order had already expired when it was loaded. The page then has no buttons for it. */
      expiresAt: secondsToPay > 0 ? secondsFromNow(secondsToPay) : undefined,
    }
  })
  const getOrder = () => request.data.value?.order
  /** `isExpired` is true once the order expires while the page is open. */
  const { secondsLeft, isOver: isExpired } = useCountdown(() => request.data.value?.expiresAt)

  const { purchase, openPaySheet } = useExamPurchase({
    getExamId: () => getOrder()?.certExamId ?? '',
    getOrderToPay() {
      const order = getOrder()
      // The order was paid or canceled elsewhere. The page already says that there is none.
      if (!order) return 'userInformed'
      return { orderNo: order.orderCode, amount: order.price }
    },
  })
  const pay = () => openPaySheet({ price: getOrder()?.price, expiresAt: request.data.value?.expiresAt })

  const cancelOrder = useOrderCancellation({
    sendCancellation: ({ orderNo }: Cancellation, signal) =>
      examRegistrationCancelOrder({ orderCode: orderNo }, { signal }),
    fetchUnpaidOrderNo: async () => (await getUnpaidExamOrder())?.orderCode,
    fetchIsPaid: ({ orderNo, examId }) => isOrderPaid('exam', { orderNo, product: createExamProduct(examId) }),
    lockAfterSuccess: true, // Another page is about to open.
    onCanceled({ message, examId }) {
      toast(message)
      runLater(MESSAGE_READING_MS, () => replace(getExamRoute(examId)))
    },
  })
  /** Cancels the order. Then `message` appears, and the exam's detail page opens, where the user can register again. */
  function cancel(message: string) {
    const { orderCode: orderNo, certExamId: examId } = getOrder()! // The page has a button for this only with an order.
    return cancelOrder({ orderNo, examId, message })
  }

  // The order may have been paid, or may have expired, while the user was away.
  onReturnOrPaid(purchase, () => {
    if (!cancelOrder.isLocked.value) void request.reload()
  })

  return { request, secondsLeft, isExpired, purchase, pay, cancel, isCanceling: cancelOrder.isLocked }
}
