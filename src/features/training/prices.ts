/**
 * What tickets to trainings cost. Alumni are users who have attended a practical class: some tickets and exams are
 * cheaper for them. In the server's records, `combatPrice` is the price for alumni, `isCombatStudent` says that the
 * user is one, and `scribingPrice` is the usual price, which is shown crossed out.
 */

import type { Flag } from '@/apis/records/common'
import type { Prices } from '@/apis/records/training'
import type { TrainingBuyExplain, SignUpOption } from '@/apis/records/trainingOrders'
import { toCents, toCentsOrZero, type Amount } from '@/utils/prices'

/** Whether the user is an alumnus, and there is a price for alumni. */
export function paysAlumniPrice({ combatPrice }: Prices, isAlumnus: Flag): boolean {
  const hasAlumniPrice = !Number.isNaN(toCents(combatPrice))
  return Boolean(isAlumnus) && hasAlumniPrice
}

/** What the user pays for one ticket, in yuan. */
export const getUnitPrice = (prices: Prices, isAlumnus: Flag) =>
  paysAlumniPrice(prices, isAlumnus) ? prices.combatPrice : prices.price

/** One of the price options in which a ticket is sold. */
export interface PriceOption extends Prices {
  id: number
  name?: string
  scribingPrice?: Amount
}

/** What the server sends for the sign-up form, and the price option that the user has chosen. */
export type SignUpTicketInfo = TrainingBuyExplain & { option?: PriceOption }

/**
 * Adds the chosen option, and replaces the prices by those of the option. If the option has no price for alumni, they
 * pay what others pay. If it has no usual price, that of the ticket stays.
 */
export function withOption(ticketInfo: TrainingBuyExplain, option?: PriceOption): SignUpTicketInfo {
  if (!option) return ticketInfo
  const { price, combatPrice, scribingPrice = ticketInfo.scribingPrice } = option
  return { ...ticketInfo, price, combatPrice, scribingPrice, option }
}

interface PriceFactors {
  /** How many people the user pays for. */
  personCount: number
  /** For an upgrade, what the user has paid for the old ticket, and for any other purchase 0. */
  paidCents: number
}

/** Returns what the user has to pay, in cents. An exam ticket costs the same, whichever exams the user chooses. */
export function getCentsToPay(ticketInfo: TrainingBuyExplain, { personCount, paidCents }: PriceFactors): number {
  const unitCents = toCentsOrZero(getUnitPrice(ticketInfo, ticketInfo.isCombatStudent))
  return Math.max(0, unitCents * personCount - paidCents)
}

/**
 * The usual prices, which are shown crossed out beside the amount to pay, in cents: that of the ticket, and that of all
 * chosen exams together. Each is left out if there is none. For an upgrade, both are reduced by what the user has paid.
 */
export function getOriginalPrices(
  ticketInfo: TrainingBuyExplain,
  exams: SignUpOption[],
  factors: PriceFactors,
): number[] {
  const examCents = exams.reduce((sum, exam) => sum + getOriginalExamCents(exam, ticketInfo.isCombatStudent), 0)
  return [getOriginalTicketCents(ticketInfo, factors), examCents - factors.paidCents].filter((cents) => cents > 0)
}

/**
 * Returns the ticket's usual price, which is shown crossed out. If the server has sent none, alumni see what others
 * pay.
 */
function getOriginalTicketCents(ticketInfo: TrainingBuyExplain, { personCount, paidCents }: PriceFactors): number {
  const getRemainingCents = (price: Amount) => toCentsOrZero(price) * personCount - paidCents
  const usualCents = getRemainingCents(ticketInfo.scribingPrice)
  if (usualCents > 0) return usualCents
  return paysAlumniPrice(ticketInfo, ticketInfo.isCombatStudent) ? getRemainingCents(ticketInfo.price) : 0
}

/**
 * Returns the exam's usual price. If the exam is cheaper for alumni, they see what others pay, even if the server has
 * sent a usual price.
 */
const getOriginalExamCents = (exam: SignUpOption, isAlumnus: Flag) =>
  toCentsOrZero(paysAlumniPrice(exam, isAlumnus) ? exam.price : exam.scribingPrice)
