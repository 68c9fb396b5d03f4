import { isRejection } from '@/apis/http'
import { createTicketOrder } from '@/apis/training'
import { useRunWhenOnTop } from '@/composables'
import {
  createElectronicTicketProduct,
  toElectronicTicketOrder,
} from '@/features/training/electronic/electronicTickets'
import { TICKET_PAID_ROUTE } from '@/features/training/routes'
import { back, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { orderToShow } from '@/services/handovers/payment'
import { PAY_METHOD, usePurchase } from '@/services/purchase'
import type { HolderForm } from './useHolderForm'

/** Orders an electronic ticket for the person in the form, and pays for it. */
export function useSignUpPurchase({ ticket, getError, toRequestFields }: HolderForm) {
  const promoterId = Number(usePage().query.promoteId) || 0
  const runWhenOnTop = useRunWhenOnTop()
  /** Returns the ticket. Without one, the page shows no form, so nobody can submit it. */
  const getTicket = () => ticket!

  const purchase = usePurchase('ticket', {
    getProduct: () => createElectronicTicketProduct(getTicket().id, getTicket().subtitle),
    getPageAfterPayment: () => TICKET_PAID_ROUTE,
    async getOrderToPay() {
      const order = await createTicketOrder({
        ticketId: getTicket().id,
        ...toRequestFields(),
        parentId: promoterId || undefined, // The server calls the promoter a parent.
      })
      if (!order?.orderNo) return null
      // The page with the result of the payment shows this order.
      orderToShow.update({ contentOrderNo: order.orderNo })
      return toElectronicTicketOrder(order.orderNo, order.id, promoterId)
    },
    /** Runs if the order exists, but the payment couldn't start. */
    onPaymentNotStarted(_, error) {
      if (!isRejection(error)) return
      toast('购买失败，请刷新重试')
      runWhenOnTop(back) // The ticket's page shows the unpaid order, and lets the user pay for it.
    },
  })

  function submit() {
    const error = getError()
    if (error) toast(error)
    else void purchase.pay({ method: PAY_METHOD.WECHAT })
  }

  return { purchase, submit }
}
