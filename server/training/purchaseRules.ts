import { BUY_MESSAGE, TRAIN_TYPE, TRAINING_ERROR } from '../../src/apis/records/training'
import type { Database } from '../core/database'
import { rejectRequest, rejectWithCode } from '../core/endpoints'
import { getUsers } from '../core/users'
import { findAssistant } from '../database/training/assistants'
import { countTicketsLeft, findOwnTicket, getPaidCents, getPrice, getUserTickets } from '../database/training/tickets'
import { getPriceOptions, type Item, type Training } from '../database/training/trainings'

/**
 * The rules for tickets to trainings: what a user can buy, and what a companion pays. A training is an event, such as a
 * camp, an exam or a summit.
 */

/** In cents. */
const FOREIGN_COMPANION_SURCHARGE = 20_000
const CHINA_CODE = '86'

export const hasStarted = (db: Database, { startsAt }: Training) => startsAt <= db.now()

/** Rejects the request unless tickets to the training are being sold. */
export function assertOnSale(db: Database, training: Training, recommendId: string | undefined) {
  if (hasStarted(db, training)) rejectRequest('活动已关闭')
  if (training.saleStartsAt > db.now()) rejectRequest('活动尚未开始报名')
  const isInvited = !training.isByInvitation || findAssistant(recommendId)
  if (!isInvited) rejectWithCode(TRAINING_ERROR.SIGN_UP_BY_PHONE, '请联系客服报名')
}

/** Returns the text of the buy button, which also tells the app what the user can do. */
export function getBuyMessage(db: Database, userId: number, training: Training): string {
  if (hasStarted(db, training)) return BUY_MESSAGE.CLOSED

  const hasTicketIn = (state: 'unpaid' | 'refunded') => getUserTickets(db, userId, training.id, state).length > 0
  // The user's own unpaid order reserves a ticket for them.
  const isAvailable = countTicketsLeft(db, training) > 0 || hasTicketIn('unpaid')
  if (!findOwnTicket(db, userId, training.id)) {
    if (hasTicketIn('refunded')) return BUY_MESSAGE.REFUNDED
    return isAvailable ? BUY_MESSAGE.BUY : BUY_MESSAGE.SOLD_OUT
  }
  if (canBuyAnotherExam(db, userId, training)) return BUY_MESSAGE.BUY
  const canBringCompanion = isAvailable && canAddCompanion(db, userId, training)
  return canBringCompanion ? BUY_MESSAGE.ADD_COMPANION : BUY_MESSAGE.BOUGHT
}

function canBuyAnotherExam(db: Database, userId: number, { id, trainType, items: exams = [] }: Training): boolean {
  if (trainType !== TRAIN_TYPE.EXAM) return false
  const boughtIds = getBoughtItemIds(db, userId, id)
  return exams.some((exam) => !boughtIds.includes(exam.id) && exam.capacity > 0)
}

/** The ids of the exams or price options for which the user has a valid ticket. */
export const getBoughtItemIds = (db: Database, userId: number | undefined, trainingId: number) =>
  getUserTickets(db, userId, trainingId, 'valid').flatMap(({ itemIds }) => itemIds)

/** A user can add one companion to their ticket. If the companion's ticket is refunded, the user can't add another. */
export function canAddCompanion(db: Database, userId: number, training: Training): boolean {
  if (!training.allowsCompanion || hasStarted(db, training)) return false
  if (!findOwnTicket(db, userId, training.id)) return false
  const tickets = getUserTickets(db, userId, training.id, 'valid', 'refunded')
  return !tickets.some(({ role }) => role === 'companion')
}

/** The more expensive price options for which the user can exchange their ticket. */
export function getUpgrades(db: Database, userId: number, training: Training): Item[] {
  const ticket = findOwnTicket(db, userId, training.id)
  if (!ticket || hasStarted(db, training)) return []
  return getPriceOptions(training).filter((option) => {
    const isMoreExpensive = getPrice(db, userId, option) > getPaidCents(ticket)
    return isMoreExpensive && countTicketsLeft(db, training, option) > 0
  })
}

/** In cents. A companion usually pays as much as the buyer. `fields` contain the phone number of the companion. */
export function getCompanionPrice(
  db: Database,
  training: Training,
  buyerPrice: number,
  fields: Record<string, string>,
): number {
  if (!training.hasIndividualPrice) return buyerPrice
  if (fields.colleaguesCountryCode !== CHINA_CODE) return training.price + FOREIGN_COMPANION_SURCHARGE
  const companion = getUsers(db).all.find(({ telephone }) => telephone === fields.colleaguesTelephone)
  return getPrice(db, companion?.userId, training)
}
