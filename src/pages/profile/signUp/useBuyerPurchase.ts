import { isRejection } from '@/apis/http'
import { payTicket } from '@/apis/training'
import { useRunWhenOnTop } from '@/composables'
import {
  createElectronicTicketProduct,
  toElectronicTicketOrder,
} from '@/features/training/electronic/electronicTickets'
import { TICKET_PAID_ROUTE } from '@/features/training/routes'
import { back, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { orderToShow } from '@/services/handovers/payment'
import { checkPromoteIdTime } from '@/services/promotion'
import { PAY_METHOD, usePurchase } from '@/services/purchase'
import type { BuyerForm } from './useBuyerForm'

/** Orders an electronic ticket for the person in the form, and pays for it. */
export function useBuyerPurchase({ ticket, getError, toRequestFields }: BuyerForm) {
  const promoteId = Number(usePage().query.promoteId) || 0
  const runWhenOnTop = useRunWhenOnTop()

  const purchase = usePurchase('ticket', {
    getProduct: () => createElectronicTicketProduct(ticket!.id, ticket!.subtitle),
    getTarget: () => TICKET_PAID_ROUTE,
    async createOrder() {
      checkPromoteIdTime() // Forgets the promoter if the user opened their link more than ten minutes ago.
      // `parentId` is the user whose link led to the ticket.
      const order = await payTicket({ ticketId: ticket!.id, ...toRequestFields(), parentId: promoteId || undefined })
      if (!order?.orderNo) return null
      orderToShow.update({ contentOrderNo: order.orderNo })
      return toElectronicTicketOrder(order.orderNo, order.id, promoteId)
    },
    onPaymentNotStarted(_, error) {
      if (!isRejection(error)) return
      toast('购买失败，请刷新重试')
      // If the user has opened another page meanwhile, this waits until they are back.
      runWhenOnTop(back)
    },
  })

  function submit() {
    const error = getError()
    if (error) toast(error)
    else void purchase.pay({ method: PAY_METHOD.WECHAT })
  }

  return { purchase, submit }
}
