import { isRejection } from '@/apis/http'
import { PERSON_ROLE, type TrainingTicketDetail } from '@/apis/records/training'
import { createTicketProduct } from '@/features/training/products'
import { TICKET_PAID_ROUTE } from '@/features/training/routes'
import { toast } from '@/platform/feedback'
import { PAY_METHOD, onReturnOrPaid, usePurchase, type QueryType } from '@/services/purchase'
import { getTicketQueryType, prepareTicketPayment } from '@/services/training'
import type { TicketOrder } from './useTicketOrder'

/** The payment for the unpaid order that the page shows. */
export function useOrderPayment({ trainingTicketId, request }: TicketOrder) {
  const getData = () => request.data.value!

  const purchase = usePurchase('ticket', {
    getProduct() {
      const { shownOrder, ticket } = getData()
      const isForCompanion = shownOrder.source === PERSON_ROLE.COMPANION
      return createTicketProduct(trainingTicketId, { isForCompanion, name: ticket?.title })
    },
    getTarget: () => TICKET_PAID_ROUTE,
    createOrder({ method: payType = PAY_METHOD.WECHAT }) {
      const { ticket = {}, shownOrder } = getData()
      const { orderNum: orderCode = '', orderId = '', total } = shownOrder
      const target = prepareTicketPayment(ticket, trainingTicketId, { orderCode, orderId, payType })
      return { orderNo: orderCode, orderId, amount: total, target }
    },
    async onPaymentNotStarted(_, error) {
      // The order may have been canceled or paid on another phone.
      if (isRejection(error)) await request.reload()
    },
  })
  onReturnOrPaid(purchase, request.reload)

  function pay() {
    const { ticket, shownOrder, expiresAt } = getData()
    const queryType = ticket && findQueryType(ticket)
    if (queryType) void purchase.start({ queryType, priceInfo: { price: shownOrder.total }, expiresAt })
    else toast('无法确认支付配置，请重新加载')
  }

  return { purchase, pay }
}

function findQueryType(ticket: TrainingTicketDetail): QueryType | undefined {
  try {
    return getTicketQueryType(ticket)
  } catch {
    return undefined
  }
}
