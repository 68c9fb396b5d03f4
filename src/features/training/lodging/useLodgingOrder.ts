import { computed } from 'vue'
import { RequestError, required } from '@/apis/http'
import { cancelTrainAccMealOrder, getTrainAccMealOrderDetail, getTrainingTicketDetail } from '@/apis/study'
import { useCountdown, useRecord } from '@/habits'
import { toast } from '@/platform/feedback'
import { onReturnUnlessPaying, QUERY_TYPE } from '@/services/purchase'
import { readTime } from '@/utils/dates'
import { orNone, statusOrNone } from '../status'
import type { Project } from '../useProject'
import { useClosing } from '../useClosing'
import { readLodgingOrder } from './lodgingOrder'
import { useLodgingPayment } from './useLodgingPayment'

/** The member's lodging order for a ticket; without one they are led to the form. */
export function useLodgingOrder(project: Project) {
  const { ticketId, pages } = project

  const record = useRecord(async () => {
    project.needTicketId()
    const [ticket, status, found] = await Promise.all([
      getTrainingTicketDetail({ trainingTicketId: ticketId }).then(required),
      statusOrNone(ticketId),
      orNone(getTrainAccMealOrderDetail({ ticketId }, { ignoreToast: true })),
    ])
    project.checkProject(ticket.trainType)
    if (!status.hasAccMealOrder && !status.hasPendingAccMealOrder) project.moveTo(pages.lodging, { ticketId })
    // The form would only send the member back here.
    if (!found?.orderCode) throw new RequestError('订单信息暂时没有查到，请稍后再试')
    return readLodgingOrder(found)
  })
  const unpaid = computed(() => record.data.value?.unpaid)
  const closes = computed(() => readTime(unpaid.value?.expireTime).getTime() || undefined)

  const purchase = useLodgingPayment(project, {
    order() {
      if (!unpaid.value) return false
      const { orderCode = '', orderId, totalPrice } = unpaid.value
      return { orderNo: orderCode, orderId, amount: totalPrice }
    },
  })
  onReturnUnlessPaying(purchase, () => unpaid.value && record.reload())
  const { left } = useCountdown(
    () => closes.value,
    () => {
      if (!purchase.locked) void record.reload()
    },
  )

  const pay = () =>
    purchase.offer({
      queryType: QUERY_TYPE.LODGING,
      info: { price: unpaid.value?.totalPrice },
      closes: closes.value,
    })

  const closing = useClosing({
    send: ({ orderNo }: { orderNo?: string }, signal) => cancelTrainAccMealOrder({ orderCode: orderNo }, { signal }),
    open: async () => readLodgingOrder((await getTrainAccMealOrderDetail({ ticketId })) ?? {}).unpaid?.orderCode,
    async done() {
      toast('订单已取消')
      record.data.value = undefined
      await record.reload()
    },
  })
  const cancel = () => closing({ orderNo: unpaid.value?.orderCode })

  return { record, left, purchase, pay, cancel, cancelling: closing.running }
}
