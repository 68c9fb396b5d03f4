import { computed, watch } from 'vue'
import { isRejection, RequestError, requireData } from '@/apis/http'
import type { TrainingTicketDetail } from '@/apis/records/training'
import { getTrainingTicketDetail, getUnpaidOrder as loadTicketOrder } from '@/apis/training'
import { secondsFromNow, useCountdown, usePageTimeout, useRequest } from '@/composables'
import { findOrderedOption } from '@/features/training/orderedOptions'
import { usePage } from '@/navigation'
import { MESSAGE_READING_MS, toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { getOtherOptionNote, getShownOrder } from './ticketOrder'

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

  const request = useRequest(async () => {
    if (!trainingTicketId) throw new RequestError('缺少活动参数')
    const orderStatus = query.type === PAID_ORDER_TYPE ? ORDER_STATUS_PARAM.PAID : ORDER_STATUS_PARAM.UNPAID
    const response = await loadTicketOrder({ trainingTicketId, orderStatus, orderId: query.queryOrderId || undefined })
    const order = requireData(response)
    const shownOrder = getShownOrder(order)
    // The server sends the seconds that are left, so this has to be calculated before the ticket is loaded.
    const expiresAt = shownOrder.surplusTime > 0 ? secondsFromNow(shownOrder.surplusTime) : undefined
    const ticket = await loadTicket()
    return { order, shownOrder, expiresAt, orderedOption: findOrderedOption(order.orderNum), ticket }
  })
  watch(request.error, (error) => {
    if (isRejection(error)) runLater(MESSAGE_READING_MS, goBackOrHome)
  })

  /** The ticket is only needed to pay, so the order is shown even if the ticket can't be loaded. */
  async function loadTicket(): Promise<TrainingTicketDetail | undefined> {
    try {
      return await getTrainingTicketDetail({ trainingTicketId, recommendId: 0 })
    } catch {
      toast('门票支付配置加载失败，请重新进入后再支付')
      return undefined
    }
  }

  const { secondsLeft } = useCountdown(() => request.data.value?.expiresAt)
  /** Tells the user that the unpaid order is for another price option than the one that they have just selected. */
  const otherOptionNote = computed(() => {
    const isPayable = secondsLeft.value > 0
    if (!isPayable) return undefined
    return getOtherOptionNote(request.data.value?.orderedOption, query.skuId)
  })

  return { trainingTicketId, request, secondsLeft, otherOptionNote }
}
