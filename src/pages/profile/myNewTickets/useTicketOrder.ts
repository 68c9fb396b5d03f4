import { computed, watch } from 'vue'
import { isRefusal, RequestError, required } from '@/apis/http'
import { SOURCE, type TrainingTicketDetail } from '@/apis/records/training'
import { closeOrder, getTrainingTicketDetail, getUnpaidOrder } from '@/apis/study'
import { TICKET_PAID } from '@/features/training/places'
import { ticketProduct } from '@/features/training/products'
import { seatOf } from '@/features/training/seats'
import { useClosing } from '@/features/training/useClosing'
import { inSeconds, useCountdown, useLater, useRecord } from '@/habits'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { METHOD, onReturnUnlessPaying, usePurchase } from '@/services/purchase'
import { prepareTrainingPayment, trainingBusinessType } from '@/services/training'
import { goOn } from '@/services/wayOut'
import { openOrderNote, partOf } from './ticketOrder'

const TOAST_MS = 1500
const ASKED = { UNPAID: 0, PAID: 1 }

function businessOf(ticket: TrainingTicketDetail | undefined) {
  try {
    return ticket && trainingBusinessType(ticket)
  } catch {
    return undefined
  }
}

/** One order of a training ticket, paid or closed from here while it is unpaid. */
export function useTicketOrder() {
  const { query } = usePage()
  const later = useLater()
  const trainingTicketId = Number(query.id) || 0

  const record = useRecord(async () => {
    if (!trainingTicketId) throw new RequestError('缺少活动参数')
    const orderStatus = query.type === 'check' ? ASKED.PAID : ASKED.UNPAID
    const order = required(
      await getUnpaidOrder({ trainingTicketId, orderStatus, orderId: query.queryOrderId || undefined }),
    )
    const part = partOf(order)
    const payUntil = part.surplusTime > 0 ? inSeconds(part.surplusTime) : undefined
    const ticket = await getTrainingTicketDetail({ trainingTicketId, recommendId: 0 }).catch(() => {
      toast('门票支付配置加载失败，请重新进入后再支付')
      return undefined
    })
    return { order, part, payUntil, ticket, seat: seatOf(order.orderNum) }
  })
  watch(record.failure, (failure) => {
    if (isRefusal(failure)) later(TOAST_MS, goOn)
  })
  const loaded = () => record.data.value!

  const purchase = usePurchase('ticket', {
    product: () => ticketProduct(trainingTicketId, loaded().part.source === SOURCE.COMPANION, loaded().ticket?.title),
    target: () => TICKET_PAID,
    order({ method: payType = METHOD.WECHAT }) {
      const { ticket = {}, part } = loaded()
      const { orderNum: orderCode = '', orderId = '', total } = part
      const target = prepareTrainingPayment(ticket, trainingTicketId, { orderCode, orderId, payType })
      return { orderNo: orderCode, orderId, amount: total, target }
    },
    // It may have been closed or paid on another phone.
    stranded: (_, failure) => isRefusal(failure) && record.reload(),
  })
  onReturnUnlessPaying(purchase, record.reload)
  const { left } = useCountdown(() => record.data.value?.payUntil)

  function pay() {
    const { ticket, part, payUntil: closes } = loaded()
    const queryType = businessOf(ticket)
    if (queryType) void purchase.offer({ queryType, info: { price: part.total }, closes })
    else toast('无法确认支付配置，请重新加载')
  }

  const loadUnpaid = () => getUnpaidOrder({ trainingTicketId, orderStatus: ASKED.UNPAID })
  const closing = useClosing({
    send: ({ orderNo, source }: { orderNo?: string; source: number; says?: string }, signal) =>
      closeOrder({ ticketOrderNum: orderNo, orderSource: source }, { signal }),
    open: async () => partOf(required(await loadUnpaid())).orderNum,
    untilGone: true,
    done({ says }) {
      if (says) toast(says)
      later(TOAST_MS, goOn)
    },
  })
  function close(says?: string) {
    const { orderNum: orderNo, source } = loaded().part
    return closing({ orderNo, source, says })
  }

  const note = computed(() => (left.value ? openOrderNote(loaded().seat, query.skuId) : undefined))
  return { record, left, note, purchase, pay, close, busy: computed(() => purchase.locked || closing.running.value) }
}
