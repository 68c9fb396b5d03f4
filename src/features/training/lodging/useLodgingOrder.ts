import { computed } from 'vue'
import { RequestError, requireData, undefinedIfRejected } from '@/apis/http'
import { cancelTrainAccMealOrder, getTrainAccMealOrderDetail, getTrainingTicketDetail } from '@/apis/training'
import { useOrderCancellation } from '@/components/pay/useOrderCancellation'
import { useCountdown, useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import { isOrderPaid, onReturnOrPaid, QUERY_TYPE } from '@/services/purchase'
import { parseTime } from '@/utils/dates'
import { hasLodgingOrder, loadTicketStatus } from '../ticketStatus'
import type { Project } from '../useProject'
import { findUnpaidOrder, toLodgingOrderView } from './lodgingOrder'
import { createLodgingProduct, useLodgingPurchase } from './useLodgingPurchase'

/**
 * The user's order for lodging and meals, which can be paid or canceled here. If the user has no order, the form for
 * one opens instead.
 */
export function useLodgingOrder(project: Project) {
  const { ticketId, pages } = project
  /** Resolves with `undefined` if the server rejects the request, as it may if the user has no order. */
  const loadOrder = () => undefinedIfRejected(getTrainAccMealOrderDetail({ ticketId }, { ignoreToast: true }))

  const request = useRequest(async () => {
    project.assertTicketId()
    const [ticket, status, order] = await Promise.all([
      getTrainingTicketDetail({ trainingTicketId: ticketId }).then(requireData),
      loadTicketStatus(ticketId),
      loadOrder(),
    ])
    project.redirectIfOtherProject(ticket.trainType)
    if (!hasLodgingOrder(status)) return project.redirect(pages.lodging, { ticketId }) // Always throws.
    // According to the status there is an order, so the form would only lead back here.
    if (!order?.orderCode) throw new RequestError('订单信息暂时没有查到，请稍后再试')
    return toLodgingOrderView(order)
  })
  const unpaidOrder = computed(() => request.data.value?.unpaid)
  /** When the unpaid order expires, in ms. Undefined if there is none, or if it never expires. */
  const expiresAt = computed(() => {
    const time = parseTime(unpaidOrder.value?.expireTime).getTime()
    return Number.isNaN(time) ? undefined : time
  })

  const purchase = useLodgingPurchase(project, {
    /** The order exists already, so this only returns it. */
    getOrderToPay() {
      // The order has been paid or canceled on another phone meanwhile. The page has reloaded, and shows that.
      if (!unpaidOrder.value) return 'userInformed'
      const { orderCode = '', orderId, totalPrice } = unpaidOrder.value
      return { orderNo: orderCode, orderId, amount: totalPrice }
    },
  })
  onReturnOrPaid(purchase, request.reload)

  const { secondsLeft, isOver: isExpired } = useCountdown(
    () => expiresAt.value,
    () => {
      // While the user is paying, the order stays on the page. `onReturnOrPaid` reloads it afterwards.
      if (!purchase.isLocked) void request.reload()
    },
  )

  const pay = () =>
    purchase.start({
      queryType: QUERY_TYPE.LODGING,
      priceInfo: { price: unpaidOrder.value?.totalPrice },
      expiresAt: expiresAt.value,
    })

  const cancelOrder = useOrderCancellation({
    sendCancellation: ({ orderNo }: { orderNo: string }, signal) =>
      cancelTrainAccMealOrder({ orderCode: orderNo }, { signal }),
    async fetchUnpaidOrderNo() {
      const order = await loadOrder()
      return order && findUnpaidOrder(order)?.orderCode
    },
    fetchIsPaid: ({ orderNo }) => isOrderPaid('lodging', { orderNo, product: createLodgingProduct(ticketId) }),
    async onCanceled() {
      toast('订单已取消')
      request.data.value = undefined // Hides the canceled order while the page reloads.
      await request.reload()
    },
  })

  return {
    request,
    secondsLeft,
    isExpired,
    purchase,
    pay,
    cancel: () => cancelOrder({ orderNo: unpaidOrder.value?.orderCode ?? '' }),
    isCanceling: cancelOrder.isLocked,
  }
}
