import { INTRO_STATUS, ORDER_ERROR, TICKET_TYPE } from '../../src/apis/records/tickets'
import { QUERY_TYPE } from '../../src/services/payCodes'
import { validateIdCard } from '../../src/utils/identity'
import type { Database } from '../core/database'
import { rejectRequest, type Call } from '../core/endpoints'
import { closeOrder, getOrders, placeOrder, type Order } from '../database/payment/orders'
import { TIME_TO_PAY_MS } from '../database/payment/timeToPay'
import type { Activity } from '../database/practice/activities'
import {
  addTicket,
  getClassTickets,
  findUnusedTicket,
  isValidTicket,
  type Child,
  type ClassTicket,
} from '../database/tickets/classTickets'
import { getActivity, getOffer, getStrategy, GRADES, VOUCHER_VALIDITY_MS } from '../database/tickets/offers'
import { DEFAULT_ASSISTANT_ID } from '../database/training/assistants'
import { isKnownUnderOtherName, storeIdentityOnPayment, type Identity } from '../database/training/identities'
import { findUserAssistant, getActivityStatus, getPresaleStatus } from './introStatus'

/**
 * What a user can buy for a practical class (实战班), and the orders for that. Before the date of a class is fixed, these
 * are deposits and vouchers, and afterwards tickets.
 */

/** The prices are in cents. */
export interface Sale {
  /** One of `INTRO_STATUS`. */
  status: number
  strategyId: number
  activity?: Activity
  /** One of `TICKET_TYPE`. */
  type: number
  /** The number by which the app asks for the payment. Missing if there is nothing to pay. */
  queryType?: number
  price: number
  /** The price without a deduction for the deposit. */
  listPrice: number
  /** The deposit or the voucher that is used up. */
  redeemedTicket?: ClassTicket
}

/** Returns nothing if the user can't buy anything with this status. */
export function findSale(
  { db, requireUser }: Call,
  status: number,
  strategyId: number,
  activity?: Activity,
): Sale | undefined {
  const { userId } = requireUser()
  const { presale, retrainPrice } = getOffer(strategyId)
  const fullPrice = activity?.price ?? presale?.price ?? 0
  const deposit = findUnusedTicket(db, userId, strategyId, TICKET_TYPE.DEPOSIT)

  const createSale = (type: number, queryType: number | undefined, price: number): Sale => ({
    status,
    strategyId,
    activity,
    type,
    queryType,
    price,
    listPrice: price,
  })
  const createBalanceSale = (type: number): Sale => ({
    ...createSale(type, QUERY_TYPE.CLASS_BALANCE, fullPrice - (deposit?.order.price ?? 0)),
    listPrice: fullPrice,
    redeemedTicket: deposit,
  })

  switch (status) {
    case INTRO_STATUS.PAY_DEPOSIT:
      return createSale(TICKET_TYPE.DEPOSIT, QUERY_TYPE.CLASS_DEPOSIT, presale?.deposit ?? 0)
    case INTRO_STATUS.BUY_VOUCHER:
      return createSale(TICKET_TYPE.VOUCHER, QUERY_TYPE.CLASS, fullPrice)
    case INTRO_STATUS.PAY_VOUCHER_BALANCE:
      return createBalanceSale(TICKET_TYPE.VOUCHER)
    case INTRO_STATUS.BUY_TICKET:
      return createSale(TICKET_TYPE.REGULAR, QUERY_TYPE.CLASS, fullPrice)
    case INTRO_STATUS.PAY_TICKET_BALANCE:
      return createBalanceSale(TICKET_TYPE.REGULAR)
    case INTRO_STATUS.RETRAIN:
      return createSale(TICKET_TYPE.RETRAIN, QUERY_TYPE.CLASS_AGAIN, retrainPrice)
    case INTRO_STATUS.EXCHANGE_VOUCHER: {
      const voucher = findUnusedTicket(db, userId, strategyId, TICKET_TYPE.VOUCHER)
      return { ...createSale(TICKET_TYPE.REGULAR, undefined, 0), redeemedTicket: voucher }
    }
    default:
      return undefined
  }
}

/** What the user can buy before the next activity is fixed. `presellType` is one of `INVITATION_TYPE`. */
export function findPresale(call: Call, presellType: number): Sale | undefined {
  const { id } = getStrategy(call.fields.strategyId)
  // Only invited users get to the sign-up form, and the form doesn't send the invitation again.
  const invitedCall = { ...call, fields: { professorId: String(DEFAULT_ASSISTANT_ID) } }
  return findSale(call, getPresaleStatus(invitedCall, id, presellType), id)
}

/** What the user can buy for the activity that the request names. */
export function findActivitySale(call: Call): Sale | undefined {
  const activity = getActivity(call.db, call.fields.activityId)
  return findSale(call, getActivityStatus(call, activity), activity.strategyId, activity)
}

/** Rejects the request if the child's details are incomplete. */
export function readChild({ companionName: name, companionIdCard: idCard, companionGradeId }: Call['fields']): Child {
  const grade = GRADES.find(({ id }) => id === Number(companionGradeId))
  if (!name || !idCard || !grade) return rejectRequest('请完善孩子信息')
  return { name, idCard, gradeId: grade.id }
}

export const isIdentityInvalid = (db: Database, person: Identity) =>
  !person.name || !validateIdCard(person.idCard ?? '') || isKnownUnderOtherName(db, person)

/** Returns one of `ORDER_ERROR` if these people can't sign up. */
export function getIdentityError(
  { db, requireUser }: Call,
  { strategyId }: Sale,
  holder: Identity,
  child?: Child,
): number | undefined {
  if (isIdentityInvalid(db, holder)) return ORDER_ERROR.IDENTITY_MISMATCH
  const { userId } = requireUser()
  const ticketsOfOthers = getClassTickets(db).filter(
    (ticket) => ticket.order.productId === strategyId && ticket.order.userId !== userId && isValidTicket(db, ticket),
  )
  if (ticketsOfOthers.some(({ idCard }) => idCard === holder.idCard)) return ORDER_ERROR.IDENTITY_USED
  if (child && isIdentityInvalid(db, child)) return ORDER_ERROR.CHILD_IDENTITY_MISMATCH
  return undefined
}

/** Creates the order and its ticket, which becomes valid once the order is paid. */
export function placeClassOrder(call: Call, sale: Sale, holder: Identity, child?: Child): Order {
  const { db, requireUser } = call
  const { strategyId, activity, type, queryType, price, redeemedTicket } = sale
  closeUnpaidOrders(call, strategyId)

  const order = placeOrder(call, {
    kind: 'practicalClass',
    productId: strategyId,
    title: activity?.name ?? getStrategy(strategyId).name,
    picture: activity?.picture,
    price,
    expiresAt: db.now() + TIME_TO_PAY_MS,
    promoteId: Number(call.fields.professorId) || undefined,
    details: { activityId: activity?.id, holder, queryType },
  })
  // A ticket that replaces a voucher keeps the order with which the user has paid for the voucher.
  const usesVoucher = redeemedTicket?.type === TICKET_TYPE.VOUCHER
  addTicket(db, {
    ...holder,
    id: db.createId(),
    type,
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

/** A new order for a class replaces the user's earlier unpaid ones. */
function closeUnpaidOrders(call: Call, strategyId: number) {
  const { userId } = call.requireUser()
  const unpaidOrders = getOrders(call.db).filter(
    (order) =>
      order.kind === 'practicalClass' &&
      order.userId === userId &&
      order.productId === strategyId &&
      order.state === 'unpaid',
  )
  for (const order of unpaidOrders) closeOrder(call, order)
}

storeIdentityOnPayment('practicalClass', ({ details }) => details.holder as Identity | undefined)
