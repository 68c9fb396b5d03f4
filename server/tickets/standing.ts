/*
 * Reduces a member's situation to one `INTRO_STATUS` code, either for a class in presale or for a
 * given run. Both status functions are chains of early returns in which the first match wins, so
 * moving a check changes the outcome for members who meet several conditions.
 */
import { INTRO_STATUS, INVITE_KIND, TICKET_TYPE } from '../../src/apis/records/tickets'
import { creditsOf } from '../world/account/credits'
import { holds } from '../world/account/standing'
import type { Call } from '../core/family'
import type { World } from '../core/world'
import { endOf, runs, studentIn, type Run } from '../world/practice/runs'
import { assistantOf, HOUSE_ASSISTANT } from '../world/training/assistants'
import { classTickets, counts, placeIn, ticketsHeldBy, unused } from '../world/tickets/classTickets'
import { isOpen, offerOf, retrainPlaces } from '../world/tickets/offers'

/** Where a member stands with a class, worked out from run, inviter, tickets and credits. */

const { DEPOSIT, RETRAIN, VOUCHER } = TICKET_TYPE

/** The inviter, else whoever served the member before. An online run needs no invitation. */
export function servingAssistant({ world, member, fields }: Call, run?: Run) {
  const before = ticketsHeldBy(world, member?.userId).at(-1)?.assistantId
  // Without a run there is no house assistant to fall back on, which is how `presaleStatus` can
  // end in `PRESALE_NO_ASSISTANT`.
  const house = run && run.deliveryMode !== 'OFFLINE' ? HOUSE_ASSISTANT : undefined
  return assistantOf(fields.professorId) ?? assistantOf(before ?? house)
}

/**
 * Either proof is enough: a signed-in ticket for the class, or a place among the students of a run
 * that has ended.
 */
const hasAttended = (world: World, userId: number | undefined, strategyId: number) =>
  ticketsHeldBy(world, userId).some(({ order, signedIn }) => order.subject === strategyId && signedIn) ||
  runs(world).all.some(
    (run) => run.strategyId === strategyId && endOf(run) < world.now() && studentIn(world, run.id, userId),
  )

/**
 * With 5 places and 3 retrain tickets that count, 2 are left.
 */
export const retrainPlacesLeft = (world: World, run: Run) =>
  retrainPlaces(run) -
  classTickets(world).filter((one) => one.runId === run.id && one.type === RETRAIN && counts(world, one)).length

export function presaleStatus(call: Call, strategyId: number, kind: number): number {
  const { world, member } = call
  const userId = member?.userId
  const { presale } = offerOf(strategyId)
  const forDeposit = kind === INVITE_KIND.DEPOSIT
  if (!presale) return INTRO_STATUS.PRESALE_CLOSED
  if (hasAttended(world, userId, strategyId)) return INTRO_STATUS.ATTENDED
  if (unused(world, userId, strategyId, VOUCHER)) return INTRO_STATUS.PRESALE_PAID
  // The same deposit reads differently by invitation: already paid if a deposit is asked for,
  // otherwise a balance still to pay.
  if (unused(world, userId, strategyId, DEPOSIT))
    return forDeposit ? INTRO_STATUS.DEPOSIT_PAID : INTRO_STATUS.PRESALE_BALANCE
  if (!servingAssistant(call)) return INTRO_STATUS.PRESALE_NO_ASSISTANT
  if (!forDeposit) return INTRO_STATUS.PRESALE
  return presale.deposit ? INTRO_STATUS.DEPOSIT : INTRO_STATUS.NO_DEPOSIT_NEEDED
}

/** As for somebody who has an assistant. */
export function runStatus({ world, member }: Call, run: Run): number {
  const userId = member?.userId
  if (!isOpen(world, run)) return INTRO_STATUS.CLOSED
  // Students can be listed in a run without holding a ticket, so both are checked.
  if (placeIn(world, userId, run.id) || studentIn(world, run.id, userId)) return INTRO_STATUS.SIGNED_UP
  if (holds(world, userId, 'reviewer')) return INTRO_STATUS.NOT_ELIGIBLE
  // Comes before the deposit, so a member with both is offered the exchange.
  if (unused(world, userId, run.strategyId, VOUCHER)) return INTRO_STATUS.EXCHANGE
  if (unused(world, userId, run.strategyId, DEPOSIT)) return INTRO_STATUS.BALANCE
  // Signed-out visitors stop here with the full price, so `creditsOf` gets a real user id.
  if (!userId || !hasAttended(world, userId, run.strategyId)) return INTRO_STATUS.FULL_PRICE
  // Checked before the credits, so a member short of both is told that the places are gone.
  if (retrainPlacesLeft(world, run) <= 0) return INTRO_STATUS.RETRAIN_SOLD_OUT
  // Having exactly the required credits is enough: if 100 are needed, 99 are too few and 100 pass.
  return creditsOf(world, userId) < offerOf(run.strategyId).credits
    ? INTRO_STATUS.TOO_FEW_CREDITS
    : INTRO_STATUS.RETRAIN
}
