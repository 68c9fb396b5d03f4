/*
 * Works out what a member may still do about a training, from their tickets, the places left and
 * the world's clock. Nothing is stored here, so each answer holds only for the moment of the call.
 * The button text draws on the exam and companion rules below, while `needSale` looks at the
 * training and the recommendation alone, not at the member's tickets.
 */
import { BUY_MESSAGE, TRAINING_KIND, TRAINING_REFUSAL } from '../../src/apis/records/training'
import { refuse } from '../core/family'
import { members } from '../core/members'
import type { World } from '../core/world'
import { assistantOf } from '../world/training/assistants'
import { ownTicket, paidFor, placesLeft, priceFor, ticketsOf } from '../world/training/tickets'
import { optionsOf, type Training } from '../world/training/trainings'

/** What a member may do about a training. */

export const isOver = (world: World, { starts }: Training) => starts <= world.now()

export const examsTaken = (world: World, userId: number | undefined, training: Training) =>
  ticketsOf(world, userId, training.id, 'valid').flatMap(({ itemIds }) => itemIds)

/** The dearer options that are still to be had. */
export function upgradesFor(world: World, userId: number, training: Training) {
  const own = ownTicket(world, userId, training.id)
  if (!own || isOver(world, training)) return []
  // Compares with what was paid, not with the present price of the own option: after paying
  // 30_000, an option at 30_000 is left out and one at 38_000 is offered.
  return optionsOf(training).filter(
    (item) => priceFor(world, userId, item) > paidFor(own) && placesLeft(world, training, item) > 0,
  )
}

/** A buyer has one companion, also if that one's ticket was refunded. */
export const mayAddCompanion = (world: World, userId: number, training: Training) =>
  Boolean(training.companions && !isOver(world, training) && ownTicket(world, userId, training.id)) &&
  !ticketsOf(world, userId, training.id, 'valid', 'refunded').some(({ role }) => role === 'companion')

export function buyMessageFor(world: World, userId: number, training: Training): string {
  const has = (state: 'unpaid' | 'refunded') => ticketsOf(world, userId, training.id, state).length > 0
  // With 0 places left, a member with an unpaid ticket still gets BUY instead of SOLD_OUT.
  const hasRoom = placesLeft(world, training) > 0 || has('unpaid')
  if (isOver(world, training)) return BUY_MESSAGE.CLOSED
  // A refund outranks free places: without a ticket of their own, the member gets REFUNDED even if
  // there is room.
  if (!ownTicket(world, userId, training.id))
    return has('refunded') ? BUY_MESSAGE.REFUNDED : hasRoom ? BUY_MESSAGE.BUY : BUY_MESSAGE.SOLD_OUT
  if (training.kind === TRAINING_KIND.EXAM) {
    const taken = examsTaken(world, userId, training)
    if (training.items?.some((exam) => !taken.includes(exam.id) && exam.places > 0)) return BUY_MESSAGE.BUY
  }
  return mayAddCompanion(world, userId, training) && hasRoom ? BUY_MESSAGE.ADD_COMPANION : BUY_MESSAGE.BOUGHT
}

export function needSale(world: World, training: Training, recommendId: string | undefined) {
  if (isOver(world, training)) refuse(1, '活动已关闭')
  // Both limits include the moment itself: at `saleStarts` the sale is open, at `starts` it is
  // over.
  if (training.saleStarts > world.now()) refuse(1, '活动尚未开始报名')
  if (training.byInvitation && !assistantOf(recommendId)) refuse(TRAINING_REFUSAL.ASK_SERVICE, '请联系客服报名')
}

const GUEST_FROM_ABROAD = 20_000

/** On a quoted ticket a companion pays by who they are, on any other what the buyer pays. */
export function companionPrice(world: World, training: Training, buyerPrice: number, fields: Record<string, string>) {
  if (!training.quoted) return buyerPrice
  // A missing country code counts as abroad too. The surcharge goes on the training's own price,
  // not on the buyer's: 30_000 becomes 50_000.
  if (fields.colleaguesCountryCode !== '86') return training.price + GUEST_FROM_ABROAD
  const companion = members(world).all.find(({ telephone }) => telephone === fields.colleaguesTelephone)
  // If no member has this phone number, the price is asked for without a user id.
  return priceFor(world, companion?.userId, training)
}
