/** The rules for tickets to trainings: what a user can buy, and what a companion pays. */

import { BUY_MESSAGE, TRAIN_TYPE } from '../../src/apis/records/training'
import { TRAINING_ERROR } from '../../src/apis/records/trainingOrders'
import type { Database } from '../core/database'
import { throwRejection, throwRejectionWithCode, type Call } from '../core/endpoints'
import { getUsers } from '../core/users'
import { findAssistant } from '../database/training/assistants'
import { getPaidCents, getPriceForUser } from '../database/training/prices'
import { countTicketsLeft, findValidBuyerTicket, getUserTickets } from '../database/training/tickets'
import { getPriceOptions, type TicketItem, type Training } from '../database/training/trainings'

/** In cents. */
const FOREIGN_COMPANION_SURCHARGE = 20_000
const CHINA_COUNTRY_CODE = '86'

/** Whether a training or a refresher course has begun. Its tickets can't be bought any more. */
export const hasStarted = (db: Database, { startsAt }: { startsAt: number }) => startsAt <= db.now()

/** Rejects the request if tickets aren't on sale now, or if the user needs an invitation and has none. */
export function assertOnSale(db: Database, training: Training, promoterId: string | undefined) {
  if (hasStarted(db, training)) throwRejection('活动已关闭')
  if (training.saleStartsAt > db.now()) throwRejection('活动尚未开始报名')
  // The link of an assistant is the invitation. Without it, only customer service can sign the user up.
  const lacksInvitation = training.isByInvitation && !findAssistant(promoterId)
  if (lacksInvitation) throwRejectionWithCode(TRAINING_ERROR.SIGN_UP_BY_PHONE, '请联系客服报名')
}

/**
 * Returns the text of the buy button, which also tells the app what the user can do. Doesn't check whether the sale has
 * begun: until then, the app shows a countdown instead.
 */
export function getBuyMessage(db: Database, userId: number, training: Training): string {
  if (hasStarted(db, training)) return BUY_MESSAGE.CLOSED

  const hasUnpaidTicket = getUserTickets(db, userId, training.id, 'unpaid').length > 0
  // An unpaid order reserves its ticket, so its owner can still buy when all other tickets are sold.
  const isAvailable = hasUnpaidTicket || countTicketsLeft(db, training) > 0

  const hasTicket = findValidBuyerTicket(db, userId, training.id) !== undefined
  if (hasTicket) {
    if (canBuyAnotherExam(db, userId, training)) return BUY_MESSAGE.BUY
    const canBringCompanion = isAvailable && canAddCompanion(db, userId, training)
    return canBringCompanion ? BUY_MESSAGE.ADD_COMPANION : BUY_MESSAGE.BOUGHT
  }

  const wasRefunded = getUserTickets(db, userId, training.id, 'refunded').length > 0
  if (wasRefunded) return BUY_MESSAGE.REFUNDED
  return isAvailable ? BUY_MESSAGE.BUY : BUY_MESSAGE.SOLD_OUT
}

function canBuyAnotherExam(db: Database, userId: number, training: Training): boolean {
  if (training.trainType !== TRAIN_TYPE.EXAM) return false
  const exams = training.items ?? []
  const boughtIds = getBoughtItemIds(db, userId, training.id)
  return exams.some((exam) => !boughtIds.includes(exam.id) && countTicketsLeft(db, training, exam) > 0)
}

/** The ids of the exams or price options for which the user has a valid ticket. */
export const getBoughtItemIds = (db: Database, userId: number, trainingId: number) =>
  getUserTickets(db, userId, trainingId, 'valid').flatMap(({ itemIds }) => itemIds)

/**
 * Whether the user can add a companion to their ticket. They can add only one, even if that companion's ticket is
 * refunded.
 */
export function canAddCompanion(db: Database, userId: number, training: Training): boolean {
  if (!training.allowsCompanion || hasStarted(db, training)) return false
  if (!findValidBuyerTicket(db, userId, training.id)) return false
  const tickets = getUserTickets(db, userId, training.id, 'valid', 'refunded')
  return !tickets.some(({ role }) => role === 'companion')
}

/** The more expensive price options for which the user can exchange their ticket. */
export function getUpgrades(db: Database, userId: number, training: Training): TicketItem[] {
  const ticket = findValidBuyerTicket(db, userId, training.id)
  if (!ticket || hasStarted(db, training)) return []
  return getPriceOptions(training).filter((option) => {
    const isMoreExpensive = getPriceForUser(db, userId, option) > getPaidCents(ticket)
    return isMoreExpensive && countTicketsLeft(db, training, option) > 0
  })
}

/**
 * Returns what a companion pays, in cents. Usually that is as much as the buyer. If the price depends on who takes
 * part, companions with a foreign phone number pay a surcharge, and others pay the price for their own account.
 * `fields` are those of the request, with the companion's phone number.
 */
export function getCompanionPrice(
  db: Database,
  training: Training,
  buyerPrice: number,
  fields: Call['fields'],
): number {
  if (!training.hasIndividualPrice) return buyerPrice
  const hasForeignPhone = fields.colleaguesCountryCode !== CHINA_COUNTRY_CODE
  if (hasForeignPhone) return training.price + FOREIGN_COMPANION_SURCHARGE
  const companion = getUsers(db).find(({ telephone }) => telephone === fields.colleaguesTelephone)
  return getPriceForUser(db, companion?.userId, training)
}
