import { computed } from 'vue'
import { usePayOutcome } from '@/components/pay/usePayOutcome'
import { back, onLoad, onShow, onUnload, relaunch, replace, usePage } from '@/navigation'
import { orderToShow, trainingPaymentToFinish } from '@/services/handovers/payment'
import { QUERY_TYPE, toPayQuery, type PayOutcome } from '@/services/purchase'
import { finishTrainingPayment, trainingProjects } from '@/services/training'

/** A button that leads to the next page. */
interface NextStep {
  title: string
  openPage(): unknown
}

export type PaidOrder = ReturnType<typeof readPaidOrder>

const HOME_STEP: NextStep = { title: '返回首页', openPage: () => relaunch('pages/index/Index') }
/** Tells the page of a ticket that the user has just ordered the ticket. */
const FROM_ORDER = 2

/** Reads what the paying page has stored about the order. Call this once, because the records are removed later. */
export function readPaidOrder() {
  const { ticketType, activityId, lodgingTicketId, lodgingProject, ...order } = orderToShow.get()
  const isForLodging = Number(order.queryType) === QUERY_TYPE.LODGING
  return {
    ...order,
    orderNo: String(order.orderNo ?? ''),
    ticket: { orderType: ticketType, activityId },
    /** The training ticket for which the user has booked lodging. Missing for all other orders. */
    lodgingTicketId: isForLodging ? lodgingTicketId : undefined,
    trainingProject: trainingProjects[lodgingProject === 'ai' ? 'ai' : 'deveruvo'],
  }
}

/**
 * The result of a payment, and where the user can go from there. `onOrderPaid` runs when the server has confirmed the payment.
 *
 * After the payment for a training, the next page opens by itself. The page then stays empty, and `opensTrainingPage` is true.
 */
export function useOrderResult(order: PaidOrder, onOrderPaid: () => unknown) {
  const { query } = usePage()
  const { outcome, refresh } = usePayOutcome(toPayQuery(order), async (isPaid) => {
    orderToShow.remove('method', 'queryType', 'businessId', 'lodgingTicketId')
    if (isPaid) await onOrderPaid()
  })

  const trainingPayment = trainingPaymentToFinish.get()
  const isTrainingOrder = trainingPayment !== undefined && String(trainingPayment.orderCode) === order.orderNo
  const opensTrainingPage = isTrainingOrder && query.state !== 'false'
  onLoad(() => {
    if (opensTrainingPage) void finishTrainingPayment(trainingPayment)
    else trainingPaymentToFinish.remove()
  })
  onShow(() => {
    if (opensTrainingPage) return
    // The page that has opened this one may know the result already. Otherwise the server is asked.
    if (query.state === 'true') outcome.value = 'paid'
    else if (query.state === 'false') outcome.value = 'unpaid'
    else void refresh()
  })
  onUnload(() => orderToShow.remove('lodgingTicketId'))

  const nextSteps = computed((): NextStep[] => {
    if ('offlineTicket' in query) return getTicketSteps(order, outcome.value)
    if ('trainTicket' in query) return [HOME_STEP]
    if (order.lodgingTicketId) return getLodgingSteps(order, outcome.value)
    const { orderId } = order
    return [
      { title: '查看订单详情', openPage: () => replace('pages/shoping/orderDetail/OrderDetail', { orderId }) },
      { title: '返回首页', openPage: () => replace('pages/shop/Shop') },
    ]
  })

  return { outcome, refresh, nextSteps, opensTrainingPage }
}

function getTicketSteps({ orderId, ticket }: PaidOrder, outcome?: PayOutcome): NextStep[] {
  if (outcome === 'unpaid') return [{ title: '重新购买', openPage: () => back() }]
  if (outcome !== 'paid') return []
  const query = { orderId, orderType: ticket.orderType, type: FROM_ORDER, activityId: ticket.activityId }
  const openTicket = () => replace('pages/profile/offlineTicketDetail/OfflineTicketDetail', query)
  return [{ title: '查看门票', openPage: openTicket }]
}

function getLodgingSteps({ lodgingTicketId, trainingProject }: PaidOrder, outcome?: PayOutcome): NextStep[] {
  const path = outcome === 'paid' ? trainingProject.lodgingDetail : trainingProject.lodging
  return [{ title: '查看订单详情', openPage: () => replace(path, { ticketId: lodgingTicketId }) }, HOME_STEP]
}
