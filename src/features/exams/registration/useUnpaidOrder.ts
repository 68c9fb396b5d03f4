import { examRegistrationCancelOrder, examRegistrationPayDetail } from '@/apis/certificate'
import { useOrderCancellation } from '@/components/pay/useOrderCancellation'
import { secondsFromNow, useCountdown, usePageTimeout, useRequest } from '@/composables'
import { replace } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isOrderPaid, onReturnOrPaid } from '@/services/purchase'
import { getExamRoute } from '../routes'
import { toExamProduct, useExamPurchase } from './useExamPurchase'

const MS_TO_READ_MESSAGE = 1500

interface Cancellation {
  orderNo: string
  /** For the page that opens afterwards, when the order may be gone. */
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
    const order = await examRegistrationPayDetail()
    const initialSecondsLeft = Number(order?.surplusTime)
    return {
      order: order?.orderCode ? order : undefined,
      /** Missing if the order had already expired when it was loaded. The page then has no buttons for it. */
      expiresAt: initialSecondsLeft > 0 ? secondsFromNow(initialSecondsLeft) : undefined,
    }
  })
  const getOrder = () => request.data.value?.order
  const { secondsLeft, isOver: isExpired } = useCountdown(() => request.data.value?.expiresAt)

  const { purchase, openPaySheet } = useExamPurchase({
    getExamId: () => getOrder()?.certExamId ?? '',
    getOrderToPay() {
      const order = getOrder()
      if (!order) return 'userInformed' // It was paid or canceled elsewhere, and the page says that there is none.
      return { orderNo: order.orderCode, amount: order.price }
    },
  })
  const pay = () => openPaySheet(getOrder()?.price, request.data.value?.expiresAt)

  const cancelOrder = useOrderCancellation({
    sendCancellation: ({ orderNo }: Cancellation, signal) =>
      examRegistrationCancelOrder({ orderCode: orderNo }, { signal }),
    fetchUnpaidOrderNo: async () => (await examRegistrationPayDetail())?.orderCode,
    fetchIsPaid: ({ orderNo, examId }) => isOrderPaid('exam', { orderNo, product: toExamProduct(examId) }),
    lockAfterSuccess: true,
    onCanceled({ message, examId }) {
      toast(message)
      runLater(MS_TO_READ_MESSAGE, () => replace(getExamRoute(examId)))
    },
  })
  /** Cancels the order. Then `message` appears, and the exam's detail page opens, where the user can register again. */
  function cancel(message: string) {
    const { orderCode: orderNo, certExamId: examId } = getOrder()!
    return cancelOrder({ orderNo, examId, message })
  }

  // The order may have been paid, or may have expired, while the user was away.
  onReturnOrPaid(purchase, () => {
    if (!cancelOrder.isRunning.value) void request.reload()
  })

  return { request, secondsLeft, isExpired, purchase, pay, cancel, isCanceling: cancelOrder.isRunning }
}
