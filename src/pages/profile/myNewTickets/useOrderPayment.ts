import { isRejection } from '@/apis/http'
import type { TrainingTicketDetail } from '@/apis/records/training'
import { PERSON_ROLE } from '@/apis/records/trainingOrders'
import { createTicketProduct } from '@/features/training/products'
import { TICKET_PAID_ROUTE } from '@/features/training/routes'
import { toast } from '@/platform/feedback'
import { PAY_METHOD, onReturnOrPaid, usePurchase, type QueryType } from '@/services/purchase'
import { getTicketQueryType, prepareTicketPayment } from '@/services/training'
import type { TicketOrder } from './useTicketOrder'

/** The payment for the unpaid order that the page shows. */
export function useOrderPayment({ trainingTicketId, orderRequest }: TicketOrder) {
  /** Returns the order. It has always loaded when this is called, because the page shows no pay button before. */
  const getOrderData = () => orderRequest.data.value!

  const purchase = usePurchase('ticket', {
    getProduct() {
      const { shownOrder, ticket } = getOrderData()
      const isForCompanion = shownOrder.holderRole === PERSON_ROLE.COMPANION
      return createTicketProduct(trainingTicketId, { isForCompanion, name: ticket?.title })
    },
    getPageAfterPayment: () => TICKET_PAID_ROUTE,
    /** The order exists already, so this only returns it. */
    getOrderToPay({ method = PAY_METHOD.WECHAT }) {
      const { ticket = {}, shownOrder } = getOrderData()
      const { orderNum = '', orderId = '', total } = shownOrder
      // If the user can book lodging after the payment, this opens that page. Otherwise it is `undefined`, and the
      // result of `getTarget` opens.
      const lodgingTarget = prepareTicketPayment(ticket, trainingTicketId, {
        orderCode: orderNum,
        orderId,
        payType: method,
      })
      return { orderNo: orderNum, orderId, amount: total, target: lodgingTarget }
    },
    async onPaymentNotStarted(_, error) {
      // The order may have been canceled or paid on another phone.
      if (isRejection(error)) await orderRequest.reload()
    },
  })
  onReturnOrPaid(purchase, orderRequest.reload)

  function pay() {
    const { ticket, shownOrder, expiresAt } = getOrderData()
    const queryType = ticket && findQueryType(ticket)
    if (queryType) void purchase.start({ queryType, priceInfo: { price: shownOrder.total }, expiresAt })
    else toast('无法确认支付配置，请重新加载')
  }

  return { purchase, pay }
}

/** Returns the server's code for this kind of ticket, or `undefined` if the ticket can't be paid for. */
function findQueryType(ticket: TrainingTicketDetail): QueryType | undefined {
  try {
    return getTicketQueryType(ticket)
  } catch {
    return undefined
  }
}
