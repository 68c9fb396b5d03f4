/** Orders for practical classes. */

import { TICKET_TYPE } from '../../src/apis/records/tickets'
import type { Call } from '../core/endpoints'
import { closeOrder, getOrders, placeOrder, type Order } from '../database/payment/orders'
import { TIME_TO_PAY_MS } from '../database/payment/timeToPay'
import { addTicket, type Child } from '../database/tickets/classTickets'
import { getStrategy, VOUCHER_VALIDITY_MS } from '../database/tickets/offers'
import { DEFAULT_ASSISTANT_ID } from '../database/training/assistants'
import { storeIdentityOnPayment, type Identity } from '../database/training/identities'
import { findUserAssistant } from './introStatus'
import type { PurchaseOption } from './purchaseOptions'

const ORDER_KIND = 'practicalClass'

storeIdentityOnPayment(ORDER_KIND, ({ details }) => details.holder as Identity | undefined)

/**
 * Creates an order and its ticket, and closes the user's earlier unpaid orders for this class. The ticket becomes valid
 * once the order is paid. A ticket for a voucher is valid at once, because the voucher is paid.
 */
export function placeClassOrder(call: Call, option: PurchaseOption, holder: Identity, child?: Child): Order {
  const { db, requireUser } = call
  const { strategyId, activity, ticketType, queryType, price, redeemedTicket } = option
  closeUnpaidOrders(call, strategyId)

  const { professorId: inviterId } = call.fields
  const order = placeOrder(call, {
    kind: ORDER_KIND,
    productId: strategyId,
    title: activity?.name ?? getStrategy(strategyId).name,
    picture: activity?.picture,
    price,
    expiresAt: db.now() + TIME_TO_PAY_MS,
    promoteId: Number(inviterId) || undefined, // The app sends 0 if nobody has invited the user.
    details: { activityId: activity?.id, holder, queryType },
  })
  // A ticket that replaces a voucher keeps the order with which the user has paid for the voucher.
  const usesVoucher = redeemedTicket?.type === TICKET_TYPE.VOUCHER
  addTicket(db, {
    ...holder,
    id: db.createId(),
    type: ticketType,
    order: usesVoucher ? redeemedTicket.order : order,
    exchangeOrder: usesVoucher ? order : undefined,
    activityId: activity?.id,
    phone: requireUser().telephone,
    assistantId: redeemedTicket?.assistantId ?? findUserAssistant(call, activity)?.id ?? DEFAULT_ASSISTANT_ID,
    expiresAt: db.now() + VOUCHER_VALIDITY_MS,
    redeemedTicket,
    child,
  })
  return order
}

function closeUnpaidOrders(call: Call, strategyId: number) {
  const { userId } = call.requireUser()
  const unpaidOrders = getOrders(call.db).filter(
    (order) =>
      order.kind === ORDER_KIND &&
      order.userId === userId &&
      order.productId === strategyId &&
      order.state === 'unpaid',
  )
  for (const order of unpaidOrders) closeOrder(call, order)
}
