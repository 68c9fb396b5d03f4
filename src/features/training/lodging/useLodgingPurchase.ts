import { isRejection } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { orderToShow, trainingPaymentToFinish } from '@/services/handovers/payment'
import { RESULT_PAGE, usePurchase, type Product, type PurchaseOptions } from '@/services/purchase'
import type { Project } from '../useProject'

export const createLodgingProduct = (ticketId: number): Product => ({
  kind: 'lodging',
  id: ticketId,
  name: '住宿及餐费',
})

/**
 * Sells lodging and meals, with the functions of `usePurchase`. Before the user pays, it stores for the result page
 * which payment the server has to confirm, and which page to open next.
 */
export function useLodgingPurchase(
  { key, ticketId, pages }: Project,
  options: Pick<PurchaseOptions, 'getOrderToPay' | 'onPaymentNotStarted'>,
) {
  return usePurchase('lodging', {
    getProduct: () => createLodgingProduct(ticketId),
    getPageAfterPayment: () => `${RESULT_PAGE}?state=true`,
    async getOrderToPay(choice) {
      const created = await options.getOrderToPay(choice)
      if (!created || created === 'userInformed') return created
      const order = { ...created, orderId: created.orderId ?? 0 }
      // Only free orders have a target of their own. The result page, which reads what is stored below, doesn't open
      // for them.
      if (order.target) return order

      const nextUrl = `${pages.lodgingDetail}?ticketId=${ticketId}`
      trainingPaymentToFinish.set({ orderCode: order.orderNo, ticketId, lodging: true, nextUrl })
      orderToShow.update({ lodgingTicketId: ticketId, lodgingProject: key })
      return order
    },
    onPaymentNotStarted(order, error) {
      if (isRejection(error) && !error.msg) toast('支付发起失败，请稍后重试')
      return options.onPaymentNotStarted?.(order, error)
    },
  })
}
