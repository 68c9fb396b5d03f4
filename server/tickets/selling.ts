/*
 * Turns a sign-up status into a purchase for a practical class, checks the people named in it, and
 * stores the order together with its ticket. `saleOf` prices the status, and the `Sale` it returns
 * carries the class, the price and any prepaid ticket on to `objectionTo` and `sell`. `sell`
 * doesn't repeat the identity checks, so they have to come before it.
 */
import { INTRO_STATUS, ORDER_REFUSAL, TICKET_TYPE } from '../../src/apis/records/tickets'
import { validateIdCard } from '../../src/utils/identity'
import { refuse, type Call } from '../core/family'
import type { World } from '../core/world'
import { closeOrder, orders, placeOrder } from '../world/payment/orders'
import type { Run } from '../world/practice/runs'
import { HOUSE_ASSISTANT } from '../world/training/assistants'
import { belongsToAnother, rememberPayer, type Identity } from '../world/training/identities'
import { PAY_WINDOW } from '../world/training/tickets'
import { classTickets, counts, keepTicket, unused, VOUCHER_LASTS } from '../world/tickets/classTickets'
import { GRADES, namedStrategy, offerOf } from '../world/tickets/offers'
import { servingAssistant } from './standing'
import { type Child, type ClassTicket } from '../world/tickets/ticket'

/** What a status sells. */
export interface Sale {
  status: number
  strategyId: number
  /**
   * Missing for a purchase that isn't tied to a run; `sell` then takes the title from the
   * strategy.
   */
  run?: Run
  type: number
  /** By this its payment is found. */
  queryType?: number
  price: number
  /** The price without presale or deposit. */
  listPrice: number
  /**
   * The unused deposit or voucher that the purchase uses up. A deposit lowers the price, while a
   * voucher also hands its order on to the new ticket.
   */
  redeems?: ClassTicket
}

const { DEPOSIT, PLACE, RETRAIN, VOUCHER } = TICKET_TYPE

/** Nothing where the status sells nothing. */
export function saleOf({ world, me }: Call, status: number, strategyId: number, run?: Run): Sale | undefined {
  const { presale, retrainPrice } = offerOf(strategyId)
  // The price of a run takes precedence over the presale price, even if it is 0.
  const whole = run?.price ?? presale?.price ?? 0
  const deposit = unused(world, me().userId, strategyId, DEPOSIT)
  // With a full price of 100000 and a deposit order of 10000, `price` is 90000 and `listPrice`
  // stays 100000. Without an unused deposit, both are 100000.
  const balance = { price: whole - (deposit?.order.price ?? 0), listPrice: whole, redeems: deposit }
  const flat = (price: number) => ({ price, listPrice: price })
  // Each call builds all entries before one is picked, so every entry has to work for classes
  // without a presale too.
  const sales: Record<number, Omit<Sale, 'status' | 'strategyId'> | undefined> = {
    [INTRO_STATUS.DEPOSIT]: { type: DEPOSIT, queryType: 11, ...flat(presale?.deposit ?? 0) },
    [INTRO_STATUS.PRESALE]: { type: VOUCHER, queryType: 7, ...flat(whole) },
    [INTRO_STATUS.PRESALE_BALANCE]: { type: VOUCHER, queryType: 12, ...balance },
    [INTRO_STATUS.FULL_PRICE]: { type: PLACE, queryType: 7, ...flat(whole) },
    [INTRO_STATUS.BALANCE]: { type: PLACE, queryType: 12, ...balance },
    [INTRO_STATUS.RETRAIN]: { type: RETRAIN, queryType: 8, ...flat(retrainPrice) },
    [INTRO_STATUS.EXCHANGE]: { type: PLACE, ...flat(0), redeems: unused(world, me().userId, strategyId, VOUCHER) },
  }
  const sale = sales[status]
  return sale && { ...sale, status, strategyId, run }
}

export function childIn({ companionName: name, companionIdCard: idCard, companionGradeId }: Call['fields']): Child {
  const grade = GRADES.find(({ id }) => id === Number(companionGradeId))
  return name && idCard && grade ? { name, idCard, gradeId: grade.id } : refuse(1, '请完善孩子信息')
}

/**
 * The search for another owner only runs once the name is present and the number has passed
 * validation.
 */
export const isFalse = (world: World, person: Identity) =>
  !person.name || !validateIdCard(person.idCard ?? '') || belongsToAnother(world, person)

/** One of `ORDER_REFUSAL`, if the people can't sign up so. */
export function objectionTo(
  { world, me }: Call,
  { strategyId }: Sale,
  holder: Identity,
  child?: Child,
): number | undefined {
  if (isFalse(world, holder)) return ORDER_REFUSAL.OWN_IDENTITY
  // The user's own tickets are left out, so that they can sign up for the same class again with
  // the same identity.
  const others = classTickets(world).filter(({ order }) => order.subject === strategyId && order.userId !== me().userId)
  if (others.some((one) => one.idCard === holder.idCard && counts(world, one))) return ORDER_REFUSAL.IDENTITY_USED
  if (child && isFalse(world, child)) return ORDER_REFUSAL.CHILD_IDENTITY
}

/** Places the order; its ticket counts once that is paid. An earlier order that still waits gives way to it. */
export function sell(call: Call, sale: Sale, holder: Identity, child?: Child) {
  const { world, me } = call
  const { strategyId, run, type, queryType, price, redeems } = sale
  const member = me()
  // This has to run before `placeOrder`, or the new order could match these conditions and be
  // closed too. Unpaid orders for other classes stay open.
  for (const old of orders(world))
    if (
      old.kind === 'practicalClass' &&
      old.userId === member.userId &&
      old.subject === strategyId &&
      old.state === 'unpaid'
    )
      closeOrder(call, old)

  const order = placeOrder(call, {
    kind: 'practicalClass',
    subject: strategyId,
    title: run?.name ?? namedStrategy(strategyId).name,
    picture: run?.picture,
    price,
    closes: world.now() + PAY_WINDOW,
    promoteId: Number(call.fields.professorId) || undefined,
    more: { runId: run?.id, holder, queryType },
  })
  // If a voucher paid with order A is exchanged through order B, the ticket gets A as `order` and
  // B as `exchange`. After a deposit, `order` is the new one, for the balance.
  const exchanged = redeems?.type === VOUCHER
  keepTicket(world, {
    ...holder,
    id: world.id(),
    type,
    order: exchanged ? redeems.order : order,
    exchange: exchanged ? order : undefined,
    runId: run?.id,
    phone: member.telephone,
    assistantId: redeems?.assistantId ?? servingAssistant(call, run)?.id ?? HOUSE_ASSISTANT,
    until: world.now() + VOUCHER_LASTS,
    redeems,
    child,
  })
  return order
}

// Reads the `holder` that `sell` puts into `more`. The cast hides a mismatch from the type
// checker, so change both together.
rememberPayer('practicalClass', ({ more }) => more.holder as Identity | undefined)
