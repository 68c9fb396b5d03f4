import { INTRO_STATUS, ORDER_ERROR, TICKET_TYPE } from '../../src/apis/records/tickets'
import { validateIdCard } from '../../src/utils/identity'
import { rejectRequest, type Call } from '../core/endpoints'
import type { Database } from '../core/database'
import { closeOrder, orders, placeOrder, type Order } from '../database/payment/orders'
import type { Activity } from '../database/practice/runs'
import {
  classTickets,
  isValidTicket,
  addTicket,
  findUnusedTicket,
  VOUCHER_VALIDITY_MS,
} from '../database/tickets/classTickets'
import { GRADES, getStrategy, getOffer } from '../database/tickets/offers'
import type { Child, ClassTicket } from '../database/tickets/ticket'
import { DEFAULT_ASSISTANT_ID } from '../database/training/assistants'
import { hasOtherName, storeIdentityOnPayment, type Identity } from '../database/training/identities'
import { TIME_TO_PAY_MS } from '../database/payment/timeToPay'
import { findUserAssistant } from './introStatus'

/** What the user can buy in their situation. The prices are in cents. */
export interface Sale {
  /** One of `INTRO_STATUS`. */
  status: number
  strategyId: number
  activity?: Activity
  /** One of `TICKET_TYPE`. */
  type: number
  /** The number by which the app asks for the payment. */
  queryType?: number
  price: number
  /** The price without the deposit. */
  listPrice: number
  /** The deposit or the voucher that is used up. */
  redeemedTicket?: ClassTicket
}

const { DEPOSIT, REGULAR: PLACE, RETRAIN, VOUCHER } = TICKET_TYPE

/** Returns nothing if the user can't buy anything with this status. */
export function getSale(
  { db, requireUser }: Call,
  status: number,
  strategyId: number,
  activity?: Activity,
): Sale | undefined {
  const { userId } = requireUser()
  const { presale, retrainPrice } = getOffer(strategyId)
  const fullPrice = activity?.price ?? presale?.price ?? 0
  const deposit = findUnusedTicket(db, userId, strategyId, DEPOSIT)
  const voucher = findUnusedTicket(db, userId, strategyId, VOUCHER)

  const sell = (type: number, queryType: number | undefined, price: number): Sale => ({
    status,
    strategyId,
    activity,
    type,
    queryType,
    price,
    listPrice: price,
  })
  const sellForBalance = (type: number): Sale => ({
    ...sell(type, 12, fullPrice - (deposit?.order.price ?? 0)),
    listPrice: fullPrice,
    redeemedTicket: deposit,
  })

  switch (status) {
    case INTRO_STATUS.DEPOSIT:
      return sell(DEPOSIT, 11, presale?.deposit ?? 0)
    case INTRO_STATUS.PRESALE:
      return sell(VOUCHER, 7, fullPrice)
    case INTRO_STATUS.PRESALE_BALANCE:
      return sellForBalance(VOUCHER)
    case INTRO_STATUS.FULL_PRICE:
      return sell(PLACE, 7, fullPrice)
    case INTRO_STATUS.BALANCE:
      return sellForBalance(PLACE)
    case INTRO_STATUS.RETRAIN:
      return sell(RETRAIN, 8, retrainPrice)
    case INTRO_STATUS.EXCHANGE:
      return { ...sell(PLACE, undefined, 0), redeemedTicket: voucher }
    default:
      return undefined
  }
}

export function parseChild({ companionName: name, companionIdCard: idCard, companionGradeId }: Call['fields']): Child {
  const grade = GRADES.find(({ id }) => id === Number(companionGradeId))
  if (!name || !idCard || !grade) return rejectRequest('请完善孩子信息')
  return { name, idCard, gradeId: grade.id }
}

export const isIdentityInvalid = (db: Database, person: Identity) =>
  !person.name || !validateIdCard(person.idCard ?? '') || hasOtherName(db, person)

/** One of `ORDER_ERROR` if these people can't sign up. */
export function getOrderError(
  { db, requireUser }: Call,
  { strategyId }: Sale,
  holder: Identity,
  child?: Child,
): number | undefined {
  if (isIdentityInvalid(db, holder)) return ORDER_ERROR.IDENTITY_MISMATCH
  const ticketsOfOthers = classTickets(db).filter(
    (ticket) =>
      ticket.order.subject === strategyId && ticket.order.userId !== requireUser().userId && isValidTicket(db, ticket),
  )
  if (ticketsOfOthers.some(({ idCard }) => idCard === holder.idCard)) return ORDER_ERROR.IDENTITY_USED
  if (child && isIdentityInvalid(db, child)) return ORDER_ERROR.CHILD_IDENTITY_MISMATCH
  return undefined
}

/** Creates the order and its ticket, which is valid once the order is paid. Older unpaid orders for the class are closed. */
export function placeClassOrder(call: Call, sale: Sale, holder: Identity, child?: Child): Order {
  const { db, requireUser } = call
  const { strategyId, activity, type, queryType, price, redeemedTicket } = sale
  const { userId, telephone } = requireUser()
  const isReplaced = (order: Order) =>
    order.kind === 'practicalClass' &&
    order.userId === userId &&
    order.subject === strategyId &&
    order.state === 'unpaid'
  for (const order of orders(db).filter(isReplaced)) closeOrder(call, order)

  const order = placeOrder(call, {
    kind: 'practicalClass',
    subject: strategyId,
    title: activity?.name ?? getStrategy(strategyId).name,
    picture: activity?.picture,
    price,
    expiresAt: db.now() + TIME_TO_PAY_MS,
    promoteId: Number(call.fields.professorId) || undefined,
    details: { activityId: activity?.id, holder, queryType },
  })
  const usesVoucher = redeemedTicket?.type === VOUCHER
  addTicket(db, {
    ...holder,
    id: db.createId(),
    type,
    order: usesVoucher ? redeemedTicket.order : order,
    exchangeOrder: usesVoucher ? order : undefined,
    activityId: activity?.id,
    phone: telephone,
    assistantId: redeemedTicket?.assistantId ?? findUserAssistant(call, activity)?.id ?? DEFAULT_ASSISTANT_ID,
    expiresAt: db.now() + VOUCHER_VALIDITY_MS,
    redeemedTicket,
    child,
  })
  return order
}

storeIdentityOnPayment('practicalClass', ({ details }) => details.holder as Identity | undefined)
