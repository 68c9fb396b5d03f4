import { computed, watch } from 'vue'
import { isRejection, RequestError, requireData } from '@/apis/http'
import type { TrainingTicketDetail } from '@/apis/records/training'
import { getTrainingTicketDetail, getUnpaidOrder } from '@/apis/training'
import { secondsFromNow, useCountdown, usePageTimeout, useRequest } from '@/composables'
import { findOrderedOption } from '@/features/training/orderedOptions'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { getOtherOptionNote, getShownOrder } from './ticketOrder'

export type TicketOrder = ReturnType<typeof useTicketOrder>

/** Leaves the user time to read a message before the page changes. */
const MESSAGE_MS = 1500
/** `orderStatus` in requests. */
export const REQUESTED_STATUS = { UNPAID: 0, PAID: 1 }
/** The `type` in the route with which the page shows a paid order. */
const SHOWS_PAID_ORDER = 'check'

/** Loads the user's order for a ticket of a training. */
export function useTicketOrder() {
  const { query } = usePage()
  const runLater = usePageTimeout()
  const trainingTicketId = Number(query.id) || 0

  const request = useRequest(async () => {
    if (!trainingTicketId) throw new RequestError('缺少活动参数')
    const orderStatus = query.type === SHOWS_PAID_ORDER ? REQUESTED_STATUS.PAID : REQUESTED_STATUS.UNPAID
    const response = await getUnpaidOrder({ trainingTicketId, orderStatus, orderId: query.queryOrderId || undefined })
    const order = requireData(response)
    const shownOrder = getShownOrder(order)
    return {
      order,
      shownOrder,
      expiresAt: shownOrder.surplusTime > 0 ? secondsFromNow(shownOrder.surplusTime) : undefined,
      orderedOption: findOrderedOption(order.orderNum),
      ticket: await loadTicket(),
    }
  })
  watch(request.error, (error) => {
    if (isRejection(error)) runLater(MESSAGE_MS, goBackOrHome)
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
  const otherOptionNote = computed(() => {
    const isPayable = secondsLeft.value > 0
    return isPayable ? getOtherOptionNote(request.data.value?.orderedOption, query.skuId) : undefined
  })

  return { trainingTicketId, request, secondsLeft, otherOptionNote }
}
