/** Orders for practical classes. */

import { TICKET_TYPE } from '../../src/apis/records/tickets'
import type { Call } from '../core/endpoints'
import { closeOrder, getOrders, placeOrder, type Order } from '../database/payment/orders'
import { TIME_TO_PAY_MS } from '../database/payment/timeToPay'
import { requireStrategy } from '../database/practice/strategies'
import { addTicket, type Child } from '../database/tickets/classTickets'
import { VOUCHER_VALIDITY_MS } from '../database/tickets/offers'
import { DEFAULT_ASSISTANT_ID } from '../database/training/assistants'
import { storeIdentityOnPayment, type Identity } from '../database/training/identities'
import type { PurchaseOption } from './purchaseOptions'
import { findUserAssistant } from './userAssistant'

const ORDER_KIND = 'practicalClass'

// Once an order is paid, the server knows the buyer's legal name and identity number.
storeIdentityOnPayment(ORDER_KIND, ({ details }) => details.holder as Identity | undefined)

/**
 * Creates an order and its ticket, and closes the user's earlier unpaid orders for this class. The ticket becomes valid
 * once the order is paid. A ticket that the user gets in exchange for a voucher is valid immediately.
 */
export function placeClassOrder(call: Call, option: PurchaseOption, holder: Identity, child?: Child): Order {
  const { db, requireUser } = call
  const { strategyId, activity, ticketType, queryType, price, redeemedTicket } = option
  closeUnpaidOrders(call, strategyId)

  const { professorId: inviterId } = call.fields
  const order = placeOrder(call, {
    kind: ORDER_KIND,
    productId: strategyId,
    title: activity?.name ?? requireStrategy(strategyId).name,
    picture: activity?.picture,
    price,
    expiresAt: db.now() + TIME_TO_PAY_MS,
    promoteId: Number(inviterId) || undefined, // The app sends 0 if nobody has invited the user.
    details: { activityId: activity?.id, holder, queryType },
  })
  // A ticket in exchange for a voucher has two orders: the one with which the user has paid for the voucher, and the
  // new one, which is free.
  const isExchange = redeemedTicket?.type === TICKET_TYPE.VOUCHER
  // The assistant who has sold the deposit or the voucher also looks after the holder of the ticket.
  const assistantId = redeemedTicket?.assistantId ?? findUserAssistant(call, activity)?.id ?? DEFAULT_ASSISTANT_ID
  addTicket(db, {
    ...holder,
    id: db.createId(),
    type: ticketType,
    order: isExchange ? redeemedTicket.order : order,
    exchangeOrder: isExchange ? order : undefined,
    activityId: activity?.id,
    phone: requireUser().telephone,
    assistantId,
    expiresAt: db.now() + VOUCHER_VALIDITY_MS, // Only matters for deposits and vouchers.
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
