import { computed } from 'vue'
import { closeTicketOrder } from '@/apis/training'
import { useOrderCancellation } from '@/components/pay/useOrderCancellation'
import { useCountdown } from '@/composables'
import {
  createElectronicTicketProduct,
  loadElectronicTicket,
  toElectronicTicketOrder,
} from '@/features/training/electronic/electronicTickets'
import { TICKET_PAID_ROUTE } from '@/features/training/routes'
import { usePage } from '@/navigation'
import { MESSAGE_READING_MS, toast } from '@/platform/feedback'
import { isOrderPaid, onReturnOrPaid, PAY_METHOD, usePurchase } from '@/services/purchase'
import { wait } from '@/utils/wait'
import type { ElectronicTicketState } from './useElectronicTicket'

interface Cancellation {
  orderNo: string
  /** Whether the user wants to order the ticket again, so that the form opens after the cancellation. */
  opensForm: boolean
}

/**
 * Lets the user pay for an electronic ticket that they have ordered, or cancel the order. `openForm` opens the form for
 * a new order.
 */
export function useUnpaidOrder(
  { ticketId, promoterId, ticketRequest }: ElectronicTicketState,
  openForm: () => Promise<void>,
) {
  const page = usePage()
  const getTicketData = () => ticketRequest.data.value!

  const getProduct = () => createElectronicTicketProduct(ticketId, getTicketData().currentTicket.subtitle)

  const { secondsLeft } = useCountdown(() => ticketRequest.data.value?.orderExpiresAt)
  const purchase = usePurchase('ticket', {
    getProduct,
    getPageAfterPayment: () => TICKET_PAID_ROUTE,
    getOrderToPay() {
      // The server has created the order already, with the promoter in it. Only the payment is missing.
      const order = getTicketData().unpaidOrderInfo
      return order ? toElectronicTicketOrder(order.orderCode, order.orderId) : null
    },
  })
  onReturnOrPaid(purchase, () => {
    page.scroller?.scrollTo(0, 0)
    return ticketRequest.reload()
  })

  const cancel = useOrderCancellation({
    sendCancellation: ({ orderNo }: Cancellation, signal) => closeTicketOrder({ ticketOrderNum: orderNo }, { signal }),
    async fetchUnpaidOrderNo() {
      const { unpaidOrderInfo } = await loadElectronicTicket(ticketId, promoterId)
      return unpaidOrderInfo?.orderCode
    },
    fetchIsPaid: ({ orderNo }) => isOrderPaid('ticket', { orderNo, product: getProduct() }),
    async onCanceled({ opensForm }) {
      if (opensForm) {
        await openForm()
        return
      }
      toast('订单已取消')
      await wait(MESSAGE_READING_MS)
      await ticketRequest.reload()
    },
  })
  const getOrderNo = () => getTicketData().unpaidOrderInfo?.orderCode ?? ''

  return {
    secondsLeft,
    pay: () => purchase.pay({ method: PAY_METHOD.WECHAT }),
    cancelOrder: () => cancel({ orderNo: getOrderNo(), opensForm: false }),
    /** Cancels the order, whose time to pay is over, and opens the form for a new one. */
    buyAgain: () => cancel({ orderNo: getOrderNo(), opensForm: true }),
    /** Whether a payment or a cancellation is in progress. */
    isBusy: computed(() => purchase.isLocked || cancel.isLocked.value),
  }
}
