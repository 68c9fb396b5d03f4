import { computed } from 'vue'
import { usePayOutcome } from '@/components/pay/usePayOutcome'
import { back, onLoad, onShow, onUnload, relaunch, replace, usePage } from '@/navigation'
import { storage } from '@/platform/storage'
import { forgetOrder, QUERY_TYPE, queryFor, readOrder, type PayOutcome } from '@/services/purchase'
import { finishTrainingPayment, trainingProjects, type TrainingPayment } from '@/services/training'

const home = () => relaunch('pages/index/Index')

/** What was paid for, as the paying page left it. It stays in the page, whatever becomes of the records. */
function useOrder() {
  const { ticketType, activityId, lodgingTicket, lodgingProject, ...order } = readOrder()
  return {
    ...order,
    orderNo: String(order.orderNo ?? ''),
    ticket: { orderType: ticketType, activityId },
    lodging: Number(order.queryType) === QUERY_TYPE.LODGING ? lodgingTicket : undefined,
    project: trainingProjects[lodgingProject === 'ai' ? 'ai' : 'deveruvo'],
  }
}

interface NextStep {
  title: string
  go(): unknown
}

/** How a payment ended, and where the member may go from there. */
export function useOrderResult(paid: () => unknown) {
  const { query } = usePage()
  const order = useOrder()
  const { orderId, lodging, project } = order
  const { outcome, ask } = usePayOutcome(queryFor(order), async (isPaid) => {
    forgetOrder('method', 'queryType', 'businessId', 'lodgingTicket')
    if (isPaid) await paid()
  })

  /** A training's payment goes on to its next page by itself. */
  let handedOver = false
  onLoad(() => {
    const training = storage.get<TrainingPayment>('trainingPaymentContext')
    handedOver = Boolean(training) && String(training!.orderCode) === order.orderNo && query.state !== 'false'
    if (handedOver) void finishTrainingPayment(training!)
    else storage.remove('trainingPaymentContext')
  })
  onShow(() => {
    if (handedOver) return
    if (query.state === 'true') outcome.value = 'paid'
    else if (query.state === 'false') outcome.value = 'unpaid'
    else void ask()
  })
  onUnload(() => forgetOrder('lodgingTicket'))

  const steps = computed((): NextStep[] => stepsAfter(outcome.value))
  function stepsAfter(state?: PayOutcome): NextStep[] {
    const isPaid = state === 'paid'
    if ('offlineTicket' in query) {
      const ticket = { orderId, orderType: order.ticket.orderType, type: 2, activityId: order.ticket.activityId }
      if (isPaid)
        return [
          { title: '查看门票', go: () => replace('pages/profile/offlineTicketDetail/OfflineTicketDetail', ticket) },
        ]
      return state === 'unpaid' ? [{ title: '重新购买', go: () => back() }] : []
    }
    if ('trainTicket' in query) return [{ title: '返回首页', go: home }]
    if (lodging) {
      return [
        {
          title: '查看订单详情',
          go: () => replace(isPaid ? project.lodgingDetail : project.lodging, { ticketId: lodging }),
        },
        { title: '返回首页', go: home },
      ]
    }
    return [
      { title: '查看订单详情', go: () => replace('pages/shoping/orderDetail/OrderDetail', { orderId }) },
      { title: '返回首页', go: () => replace('pages/shop/Shop') },
    ]
  }

  return { order, outcome, ask, steps, handedOver: () => handedOver }
}
