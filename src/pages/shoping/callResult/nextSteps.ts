import { ORDER_PAGE, SHOP_PAGE } from '@/features/shop/routes'
import { back, relaunch, replace, type Query } from '@/navigation'
import type { PayOutcome } from '@/services/purchase'
import type { ResultOrder } from './resultOrder'

/** A button that leads from the result of a payment to the next page. */
export interface NextStep {
  title: string
  openPage(): unknown
}

const APP_HOME_STEP: NextStep = { title: '返回首页', openPage: () => relaunch('pages/index/Index') }

/** The shop has its own home page. */
const SHOP_HOME_STEP: NextStep = { title: '返回首页', openPage: () => replace(SHOP_PAGE) }

/**
 * Returns the buttons for this kind of order. `query` is that of the result page. Only this query tells whether the user
 * has paid for a ticket to a class (`offlineTicket`) or to a training (`trainTicket`).
 */
export function getNextSteps(order: ResultOrder, query: Query, outcome?: PayOutcome): NextStep[] {
  if ('offlineTicket' in query) return getClassTicketSteps(order, outcome)
  if ('trainTicket' in query) return [APP_HOME_STEP]
  if (order.lodgingTicketId) return getLodgingSteps(order, outcome)
  return getShopOrderSteps(order)
}

/** The value of `type` by which the page of a ticket recognizes that the user has just ordered the ticket. */
const FROM_ORDER = 2

function getClassTicketSteps({ orderId, ticket }: ResultOrder, outcome?: PayOutcome): NextStep[] {
  if (outcome === 'unpaid') return [{ title: '重新购买', openPage: () => back() }]
  if (outcome !== 'paid') return []
  const ticketQuery = { orderId, orderType: ticket.orderType, type: FROM_ORDER, activityId: ticket.activityId }
  const openTicket = () => replace('pages/profile/offlineTicketDetail/OfflineTicketDetail', ticketQuery)
  return [{ title: '查看门票', openPage: openTicket }]
}

function getLodgingSteps({ lodgingTicketId, trainingProject }: ResultOrder, outcome?: PayOutcome): NextStep[] {
  // `lodging` is the page that sells it. If the user already has an order there, paid or not, that order opens instead.
  const path = outcome === 'paid' ? trainingProject.lodgingDetail : trainingProject.lodging
  return [{ title: '查看订单详情', openPage: () => replace(path, { ticketId: lodgingTicketId }) }, APP_HOME_STEP]
}

const getShopOrderSteps = ({ orderId }: ResultOrder): NextStep[] => [
  { title: '查看订单详情', openPage: () => replace(ORDER_PAGE, { orderId }) },
  SHOP_HOME_STEP,
]
