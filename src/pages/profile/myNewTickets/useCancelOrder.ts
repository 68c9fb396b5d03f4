import { requireData } from '@/apis/http'
import { PERSON_ROLE } from '@/apis/records/trainingOrders'
import { cancelTrainingOrder, getUnpaidOrder } from '@/apis/training'
import { useOrderCancellation } from '@/components/pay/useOrderCancellation'
import { usePageTimeout } from '@/composables'
import { createTicketProduct } from '@/features/training/products'
import { MESSAGE_READING_MS, toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { isOrderPaid } from '@/services/purchase'
import type { CodeOf } from '@/utils/codes'
import { getShownOrder } from './ticketOrder'
import { ORDER_STATUS_PARAM, type TicketOrder } from './useTicketOrder'

interface Cancellation {
  orderNo: string
  orderId?: number
  /** Whose ticket was ordered. */
  holderRole: CodeOf<typeof PERSON_ROLE>
  message?: string
}

/** Cancels the unpaid order that the page shows. */
export function useCancelOrder({ trainingTicketId, orderRequest }: TicketOrder) {
  const runLater = usePageTimeout()

  const sendCancellation = useOrderCancellation({
    sendCancellation: ({ orderNo, holderRole }: Cancellation, signal) =>
      cancelTrainingOrder({ ticketOrderNum: orderNo, orderSource: holderRole }, { signal }),
    async fetchUnpaidOrderNo() {
      const response = await getUnpaidOrder({ trainingTicketId, orderStatus: ORDER_STATUS_PARAM.UNPAID })
      return getShownOrder(requireData(response)).orderNum
    },
    fetchIsPaid({ orderNo, orderId, holderRole }) {
      const product = createTicketProduct(trainingTicketId, { isForCompanion: holderRole === PERSON_ROLE.COMPANION })
      return isOrderPaid('ticket', { orderNo, orderId, product })
    },
    onCanceled({ message }) {
      if (message) toast(message)
      runLater(MESSAGE_READING_MS, goBackOrHome)
    },
    lockAfterSuccess: true,
  })

  /** Cancels the order, and then closes the page. `message` tells the user that the order is canceled. */
  function cancelOrder(message?: string) {
    const { orderNum: orderNo = '', orderId, holderRole } = orderRequest.data.value!.shownOrder
    return sendCancellation({ orderNo, orderId, holderRole, message })
  }

  return { cancelOrder, isCanceling: sendCancellation.isLocked }
}
