import { computed } from 'vue'
import { RequestError, requireData, undefinedIfRejected } from '@/apis/http'
import { cancelTrainAccMealOrder, getTrainAccMealOrderDetail, getTrainingTicketDetail } from '@/apis/training'
import { useOrderCancellation } from '@/components/pay/useOrderCancellation'
import { useCountdown, useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import { onReturnOrPaid, QUERY_TYPE } from '@/services/purchase'
import { parseTime } from '@/utils/dates'
import { loadTicketStatus } from '../ticketStatus'
import type { Project } from '../useProject'
import { readLodgingOrder } from './lodgingOrder'
import { useLodgingPurchase } from './useLodgingPurchase'

/**
 * The user's order for lodging and meals, which can be paid or canceled here. If the user has no order, the form for one opens
 * instead.
 */
export function useLodgingOrder(project: Project) {
  const { ticketId, pages } = project

  const request = useRequest(async () => {
    project.assertTicketId()
    const [ticket, status, order] = await Promise.all([
      getTrainingTicketDetail({ trainingTicketId: ticketId }).then(requireData),
      loadTicketStatus(ticketId),
      undefinedIfRejected(getTrainAccMealOrderDetail({ ticketId }, { ignoreToast: true })),
    ])
    project.redirectIfOtherProject(ticket.trainType)
    const hasOrder = status.hasAccMealOrder || status.hasPendingAccMealOrder
    if (!hasOrder) project.redirect(pages.lodging, { ticketId })
    // There is an order, so the form for one would only lead back here.
    if (!order?.orderCode) throw new RequestError('订单信息暂时没有查到，请稍后再试')
    return readLodgingOrder(order)
  })
  const unpaidOrder = computed(() => request.data.value?.unpaid)
  /** In ms. */
  const expiresAt = computed(() => parseTime(unpaidOrder.value?.expireTime).getTime() || undefined)

  const purchase = useLodgingPurchase(project, {
    createOrder() {
      if (!unpaidOrder.value) return 'userInformed'
      const { orderCode = '', orderId, totalPrice } = unpaidOrder.value
      return { orderNo: orderCode, orderId, amount: totalPrice }
    },
  })
  onReturnOrPaid(purchase, () => {
    if (unpaidOrder.value) void request.reload()
  })

  const { secondsLeft, isOver: isExpired } = useCountdown(
    () => expiresAt.value,
    () => {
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
    sendCancellation: ({ orderNo }: { orderNo?: string }, signal) =>
      cancelTrainAccMealOrder({ orderCode: orderNo }, { signal }),
    async fetchUnpaidOrderNo() {
      const order = await getTrainAccMealOrderDetail({ ticketId })
      return readLodgingOrder(order ?? {}).unpaid?.orderCode
    },
    async onCanceled() {
      toast('订单已取消')
      request.data.value = undefined
      await request.reload()
    },
  })

  return {
    request,
    secondsLeft,
    isExpired,
    purchase,
    pay,
    cancel: () => cancelOrder({ orderNo: unpaidOrder.value?.orderCode }),
    isCanceling: cancelOrder.isRunning,
  }
}
