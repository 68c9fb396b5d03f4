import { isRefusal } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { RESULT_PAGE, usePurchase, type PurchaseOptions, writeOrder } from '@/services/purchase'
import { keepTrainingPayment } from '@/services/training'
import type { Project } from '../useProject'

/** Pays a lodging order. The result page takes over, and finds in the records what to wait for and where to lead. */
export function useLodgingPayment({ key, ticketId, pages }: Project, own: Pick<PurchaseOptions, 'order' | 'stranded'>) {
  return usePurchase('lodging', {
    product: () => ({ kind: 'lodging', id: ticketId, name: '住宿及餐费' }),
    target: () => `${RESULT_PAGE}?state=true`,
    async order(choice) {
      const made = await own.order(choice)
      const order = made && { ...made, orderId: made.orderId ?? 0 }
      if (!order || order.target) return order
      const nextUrl = `${pages.lodgingDetail}?ticketId=${ticketId}`
      keepTrainingPayment({ orderCode: order.orderNo, ticketId, lodging: true, nextUrl })
      writeOrder({ lodgingTicket: ticketId, lodgingProject: key })
      return order
    },
    stranded(order, failure) {
      if (isRefusal(failure) && !failure.msg) toast('支付发起失败，请稍后重试')
      return own.stranded?.(order, failure)
    },
  })
}
