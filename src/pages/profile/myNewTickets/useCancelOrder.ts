import { requireData } from '@/apis/http'
import { closeOrder, getUnpaidOrder } from '@/apis/training'
import { useOrderCancellation } from '@/components/pay/useOrderCancellation'
import { usePageTimeout } from '@/composables'
import { MESSAGE_READING_MS, toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { getShownOrder } from './ticketOrder'
import { ORDER_STATUS_PARAM, type TicketOrder } from './useTicketOrder'

/** Cancels the unpaid order that the page shows. */
export function useCancelOrder({ trainingTicketId, request }: TicketOrder) {
  const runLater = usePageTimeout()

  const sendCancellation = useOrderCancellation({
    sendCancellation: ({ orderNo, source }: { orderNo?: string; source: number; message?: string }, signal) =>
      closeOrder({ ticketOrderNum: orderNo, orderSource: source }, { signal }),
    async fetchUnpaidOrderNo() {
      const response = await getUnpaidOrder({ trainingTicketId, orderStatus: ORDER_STATUS_PARAM.UNPAID })
      return getShownOrder(requireData(response)).orderNum
    },
    onCanceled({ message }) {
      if (message) toast(message)
      runLater(MESSAGE_READING_MS, goBackOrHome)
    },
    lockAfterSuccess: true,
  })

  /** Afterwards the page closes. `message` tells the user that the order is canceled. */
  function cancelOrder(message?: string) {
    const { orderNum: orderNo, source } = request.data.value!.shownOrder
    return sendCancellation({ orderNo, source, message })
  }

  return { cancelOrder, isCanceling: sendCancellation.isRunning }
}
