import { computed, watch } from 'vue'
import { isRejection, RequestError, requireData } from '@/apis/http'
import { ORDER_SOURCE, type TrainingTicketDetail } from '@/apis/records/training'
import { closeOrder, getTrainingTicketDetail, getUnpaidOrder } from '@/apis/study'
import { useOrderCancellation } from '@/components/pay/useOrderCancellation'
import { secondsFromNow, useCountdown, usePageTimeout, useRequest } from '@/composables'
import { findOrderedOption } from '@/features/training/orderedOptions'
import { createTicketProduct } from '@/features/training/products'
import { TICKET_PAID_ROUTE } from '@/features/training/routes'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { METHOD, onReturnUnlessPaying, usePurchase, type QueryType } from '@/services/purchase'
import { getTicketQueryType, storeTicketOrder } from '@/services/training'
import { getOtherOptionNote, getShownOrder } from './ticketOrder'

const MESSAGE_MS = 1500
/** `orderStatus` in requests. */
const REQUESTED_STATUS = { UNPAID: 0, PAID: 1 }

/** The user's order for a ticket of a training, which they can pay or cancel here. */
export function useTicketOrder() {
  const { query } = usePage()
  const runLater = usePageTimeout()
  const trainingTicketId = Number(query.id) || 0

  const request = useRequest(async () => {
    if (!trainingTicketId) throw new RequestError('缺少活动参数')
    const orderStatus = query.type === 'check' ? REQUESTED_STATUS.PAID : REQUESTED_STATUS.UNPAID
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

  /** Only needed to pay, so the order is shown even if this fails. */
  async function loadTicket(): Promise<TrainingTicketDetail | undefined> {
    try {
      return await getTrainingTicketDetail({ trainingTicketId, recommendId: 0 })
    } catch {
      toast('门票支付配置加载失败，请重新进入后再支付')
      return undefined
    }
  }

  watch(request.error, (error) => {
    if (isRejection(error)) runLater(MESSAGE_MS, goBackOrHome)
  })
  const getData = () => request.data.value!
  const { secondsLeft } = useCountdown(() => request.data.value?.expiresAt)
  const note = computed(() =>
    secondsLeft.value ? getOtherOptionNote(getData().orderedOption, query.skuId) : undefined,
  )

  const purchase = usePurchase('ticket', {
    product() {
      const { shownOrder, ticket } = getData()
      return createTicketProduct(trainingTicketId, shownOrder.source === ORDER_SOURCE.COMPANION, ticket?.title)
    },
    target: () => TICKET_PAID_ROUTE,
    createOrder({ method: payType = METHOD.WECHAT }) {
      const { ticket = {}, shownOrder } = getData()
      const { orderNum: orderCode = '', orderId = '', total } = shownOrder
      const target = storeTicketOrder(ticket, trainingTicketId, { orderCode, orderId, payType })
      return { orderNo: orderCode, orderId, amount: total, target }
    },
    async onPaymentNotStarted(_, error) {
      // The order may have been canceled or paid on another phone.
      if (isRejection(error)) await request.reload()
    },
  })
  onReturnUnlessPaying(purchase, request.reload)

  function pay() {
    const { ticket, shownOrder, expiresAt } = getData()
    const queryType = ticket && getQueryType(ticket)
    if (queryType) void purchase.start({ queryType, priceInfo: { price: shownOrder.total }, expiresAt })
    else toast('无法确认支付配置，请重新加载')
  }

  const sendCancellation = useOrderCancellation({
    send: ({ orderNo, source }: { orderNo?: string; source: number; message?: string }, signal) =>
      closeOrder({ ticketOrderNum: orderNo, orderSource: source }, { signal }),
    async fetchUnpaidOrderNo() {
      const response = await getUnpaidOrder({ trainingTicketId, orderStatus: REQUESTED_STATUS.UNPAID })
      return getShownOrder(requireData(response)).orderNum
    },
    onSuccess({ message }) {
      if (message) toast(message)
      runLater(MESSAGE_MS, goBackOrHome)
    },
    lockAfterSuccess: true,
  })

  /** Cancels the order and leaves the page. `message` tells the user so. */
  function cancelOrder(message?: string) {
    const { orderNum: orderNo, source } = getData().shownOrder
    return sendCancellation({ orderNo, source, message })
  }

  return {
    request,
    secondsLeft,
    note,
    purchase,
    pay,
    cancelOrder,
    isBusy: computed(() => purchase.isLocked || sendCancellation.isRunning.value),
  }
}

function getQueryType(ticket: TrainingTicketDetail): QueryType | undefined {
  try {
    return getTicketQueryType(ticket)
  } catch {
    return undefined
  }
}
