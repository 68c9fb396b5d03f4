import { computed, watch } from 'vue'
import { isRejection, RequestError, requireData } from '@/apis/http'
import type { TrainingTicketDetail } from '@/apis/records/training'
import { getTrainingTicketDetail, getUnpaidOrder as loadTicketOrder } from '@/apis/training'
import { secondsFromNow, useCountdown, usePageTimeout, useRequest } from '@/composables'
import { findOrderedOption, type OrderedOption } from '@/features/training/orderedOptions'
import { usePage } from '@/navigation'
import { MESSAGE_READING_MS, toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { getShownOrder } from './ticketOrder'

export type TicketOrder = ReturnType<typeof useTicketOrder>

/** The `orderStatus` of requests. In responses it has other values. */
export const ORDER_STATUS_PARAM = { UNPAID: 0, PAID: 1 }

/** The page shows a paid order if its query has this `type`, and otherwise an unpaid one. */
const PAID_ORDER_TYPE = 'check'

/** Loads the user's order for a ticket of a training. */
export function useTicketOrder() {
  const { query } = usePage()
  const runLater = usePageTimeout()
  const trainingTicketId = Number(query.id) || 0

  const orderRequest = useRequest(async () => {
    if (!trainingTicketId) throw new RequestError('缺少活动参数')
    const orderStatus = query.type === PAID_ORDER_TYPE ? ORDER_STATUS_PARAM.PAID : ORDER_STATUS_PARAM.UNPAID
    const response = await loadTicketOrder({ trainingTicketId, orderStatus, orderId: query.queryOrderId || undefined })
    const order = requireData(response)
    const shownOrder = getShownOrder(order)
    // The server sends the seconds that are left, so this has to be calculated before the ticket is loaded.
    const expiresAt = shownOrder.secondsLeft > 0 ? secondsFromNow(shownOrder.secondsLeft) : undefined
    const ticket = await loadTicket()
    return { order, shownOrder, expiresAt, orderedOption: findOrderedOption(order.orderNum), ticket }
  })
  // The server rejects the request if there is no such order. The page then closes after the message.
  watch(orderRequest.error, (error) => {
    if (isRejection(error)) runLater(MESSAGE_READING_MS, goBackOrHome)
  })

  /** Loads the ticket, which is only needed to pay. If that fails, the user is told, and the order is shown without it. */
  async function loadTicket(): Promise<TrainingTicketDetail | undefined> {
    try {
      return await getTrainingTicketDetail({ trainingTicketId, recommendId: 0 })
    } catch {
      toast('门票支付配置加载失败，请重新进入后再支付')
      return undefined
    }
  }

  const { secondsLeft } = useCountdown(() => orderRequest.data.value?.expiresAt)
  /**
   * Users who want to buy a ticket, but have an unpaid order for it, are sent to this page. If they have just selected
   * another price option than in that order, this note tells them to cancel the order first.
   */
  const otherOptionNote = computed(() => {
    const selectedOptionId = query.skuId
    const isUnpaid = secondsLeft.value > 0
    if (!selectedOptionId || !isUnpaid) return undefined
    const orderedOption = orderRequest.data.value?.orderedOption
    const isSameOption = selectedOptionId === String(orderedOption?.id)
    return isSameOption ? undefined : getOtherOptionNote(orderedOption)
  })

  return { trainingTicketId, orderRequest, secondsLeft, otherOptionNote }
}

/** `orderedOption` is missing if the user has placed the order on another phone. */
function getOtherOptionNote(orderedOption: OrderedOption | undefined): string {
  const orderedName = orderedOption ? `「${orderedOption.name}」` : ''
  return `您有一笔${orderedName}订单还没有支付，取消后才能改选其他门票`
}
