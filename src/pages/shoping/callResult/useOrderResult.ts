import { computed } from 'vue'
import { usePayOutcome } from '@/components/pay/usePayOutcome'
import { back, onLoad, onShow, onUnload, relaunch, replace, usePage } from '@/navigation'
import { storage } from '@/platform/storage'
import { clearStoredOrder, QUERY_TYPE, toPayQuery, readStoredOrder, type PayOutcome } from '@/services/purchase'
import { finishTrainingPayment, trainingProjects, type TrainingPayment } from '@/services/training'

/** A button that leads to the next page. */
interface NextStep {
  title: string
  go(): unknown
}

const HOME_STEP: NextStep = { title: '返回首页', go: () => relaunch('pages/index/Index') }

/** The result of a payment, and where the user can go from there. `onOrderPaid` runs when the server has confirmed the payment. */
export function useOrderResult(onOrderPaid: () => unknown) {
  const { query } = usePage()
  const order = readOrder()
  const { outcome, refresh } = usePayOutcome(toPayQuery(order), async (isPaid) => {
    clearStoredOrder('method', 'queryType', 'businessId', 'lodgingTicket')
    if (isPaid) await onOrderPaid()
  })

  /** After the payment for a training, another page follows by itself, and this one stays empty. */
  let handedOver = false
  onLoad(() => {
    const trainingPayment = storage.get<TrainingPayment>('trainingPaymentContext')
    const isForThisOrder = Boolean(trainingPayment) && String(trainingPayment!.orderCode) === order.orderNo
    handedOver = isForThisOrder && query.state !== 'false'
    if (handedOver) void finishTrainingPayment(trainingPayment!)
    else storage.remove('trainingPaymentContext')
  })
  onShow(() => {
    if (handedOver) return
    if (query.state === 'true') outcome.value = 'paid'
    else if (query.state === 'false') outcome.value = 'unpaid'
    else void refresh()
  })
  onUnload(() => clearStoredOrder('lodgingTicket'))

  const steps = computed((): NextStep[] => {
    if ('offlineTicket' in query) return getTicketSteps(order, outcome.value)
    if ('trainTicket' in query) return [HOME_STEP]
    if (order.lodging) return getLodgingSteps(order, outcome.value)
    const { orderId } = order
    return [
      { title: '查看订单详情', go: () => replace('pages/shoping/orderDetail/OrderDetail', { orderId }) },
      { title: '返回首页', go: () => replace('pages/shop/Shop') },
    ]
  })

  return { order, outcome, refresh, steps, isHandedOver: () => handedOver }
}

type PaidOrder = ReturnType<typeof readOrder>

/** Reads what the paying page has stored about the order. The records are removed later, so this runs only once. */
function readOrder() {
  const { ticketType, activityId, lodgingTicket, lodgingProject, ...order } = readStoredOrder()
  const isForLodging = Number(order.queryType) === QUERY_TYPE.LODGING
  return {
    ...order,
    orderNo: String(order.orderNo ?? ''),
    ticket: { orderType: ticketType, activityId },
    /** Id of the ticket for which the user has booked lodging. */
    lodging: isForLodging ? lodgingTicket : undefined,
    project: trainingProjects[lodgingProject === 'ai' ? 'ai' : 'deveruvo'],
  }
}

function getTicketSteps({ orderId, ticket }: PaidOrder, outcome?: PayOutcome): NextStep[] {
  if (outcome === 'paid') {
    const query = { orderId, orderType: ticket.orderType, type: 2, activityId: ticket.activityId }
    return [{ title: '查看门票', go: () => replace('pages/profile/offlineTicketDetail/OfflineTicketDetail', query) }]
  }
  return outcome === 'unpaid' ? [{ title: '重新购买', go: () => back() }] : []
}

function getLodgingSteps({ lodging, project }: PaidOrder, outcome?: PayOutcome): NextStep[] {
  const path = outcome === 'paid' ? project.lodgingDetail : project.lodging
  return [{ title: '查看订单详情', go: () => replace(path, { ticketId: lodging }) }, HOME_STEP]
}
