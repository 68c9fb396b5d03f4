/**
 * What tickets to trainings cost. Alumni are users who have attended a practical class: some tickets and exams are
 * cheaper for them. In the server's records, `combatPrice` is the price for alumni, `isCombatStudent` says that the
 * user is one, and `scribingPrice` is the usual price, which is shown crossed out.
 */

import type { Flag } from '@/apis/records/common'
import type { Prices, TrainingBuyExplain, TrainingExamItem } from '@/apis/records/training'
import { toCents, toCentsOrZero, type Amount } from '@/utils/prices'

export function hasAlumniPrice({ combatPrice }: Prices, isAlumnus: Flag): boolean {
  const isCheaperForAlumni = !Number.isNaN(toCents(combatPrice))
  return Boolean(isAlumnus) && isCheaperForAlumni
}

/** What the user pays for one ticket, in yuan. */
export const getUnitPrice = (prices: Prices, isAlumnus: Flag) =>
  hasAlumniPrice(prices, isAlumnus) ? prices.combatPrice : prices.price

/** One of the price options in which a ticket is sold. */
export interface PriceOption extends Prices {
  id: number
  name?: string
  scribingPrice?: Amount
}

export type SignUpForm = TrainingBuyExplain & { option?: PriceOption }

/** Puts the chosen option and its prices into the sign-up form. */
export function withOption(form: TrainingBuyExplain, option?: PriceOption): SignUpForm {
  if (!option) return form
  const { price, combatPrice, scribingPrice = form.scribingPrice } = option
  return { ...form, price, combatPrice, scribingPrice, option }
}

interface PurchaseTerms {
  /** How many people the user pays for. */
  personCount: number
  /** For an upgrade: what the user has paid for the old ticket. Otherwise 0. */
  paidCents: number
}

/** In cents. The exams that the user chooses are included in the price of the ticket. */
export function getAmountToPay(form: TrainingBuyExplain, { personCount, paidCents }: PurchaseTerms): number {
  const unitCents = toCentsOrZero(getUnitPrice(form, form.isCombatStudent))
  return Math.max(0, unitCents * personCount - paidCents)
}

/**
 * The usual prices, which are shown crossed out beside the amount to pay, in cents: that of the ticket, and that of all
 * chosen exams together. Each is left out if there is none.
 */
export function getOriginalPrices(form: TrainingBuyExplain, exams: TrainingExamItem[], terms: PurchaseTerms): number[] {
  const examCents = exams.reduce((sum, exam) => sum + getOriginalExamCents(exam, form.isCombatStudent), 0)
  return [getOriginalTicketCents(form, terms), examCents - terms.paidCents].filter((cents) => cents > 0)
}

/** If the server has sent no usual price, alumni see what others pay. */
function getOriginalTicketCents(form: TrainingBuyExplain, { personCount, paidCents }: PurchaseTerms): number {
  const getCents = (price: Amount) => toCentsOrZero(price) * personCount - paidCents
  const usualCents = getCents(form.scribingPrice)
  if (usualCents > 0) return usualCents
  return hasAlumniPrice(form, form.isCombatStudent) ? getCents(form.price) : 0
}

/** Unlike for a ticket, alumni always see what others pay for the exam, if it is cheaper for alumni. */
const getOriginalExamCents = (exam: TrainingExamItem, isAlumnus: Flag) =>
  toCentsOrZero(hasAlumniPrice(exam, isAlumnus) ? exam.price : exam.scribingPrice)
