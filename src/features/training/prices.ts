import type { Flag } from '@/apis/records/common'
import type { Prices, TrainingBuyExplain, TrainingExamItem } from '@/apis/records/training'
import { toCents, toCentsOrZero, type Amount } from '@/utils/prices'

/**
 * What tickets to trainings cost. Alumni are users who have attended a practical class: some tickets and exams are cheaper
 * for them.
 */

const isSet = (amount: Amount) => !Number.isNaN(toCents(amount))

export const hasAlumniPrice = ({ combatPrice }: Prices, isAlumnus: Flag) => Boolean(isAlumnus) && isSet(combatPrice)

/** What the user pays for one ticket. */
export const getUnitPrice = (prices: Prices, isAlumnus: Flag) =>
  hasAlumniPrice(prices, isAlumnus) ? prices.combatPrice : prices.price

/** One of the price options in which a ticket is sold. */
export interface PriceOption extends Prices {
  id: number
  name?: string
  /** The usual price, shown crossed out. */
  scribingPrice?: Amount
}

export type SignUpForm = TrainingBuyExplain & { option?: PriceOption }

/** Puts the chosen option and its prices into the sign-up form. */
export function withOption(form: TrainingBuyExplain, option?: PriceOption): SignUpForm {
  if (!option) return form
  const { price, combatPrice, scribingPrice = form.scribingPrice } = option
  return { ...form, price, combatPrice, scribingPrice, option }
}

interface Quantity {
  personCount: number
  /** For an upgrade: what the user has paid for the old ticket. Otherwise 0. */
  paidCents: number
}

/** In cents. */
export function getAmountToPay(form: TrainingBuyExplain, { personCount, paidCents }: Quantity): number {
  const unitCents = toCentsOrZero(getUnitPrice(form, form.isCombatStudent))
  return Math.max(0, unitCents * personCount - paidCents)
}

/**
 * The higher prices that are shown crossed out beside the amount to pay, in cents. There can be two: the usual price of the
 * ticket, and the usual price of all chosen exams together.
 */
export function getOriginalPrices(
  form: TrainingBuyExplain,
  exams: TrainingExamItem[],
  { personCount, paidCents }: Quantity,
): number[] {
  const isAlumnus = form.isCombatStudent
  // Alumni see what others pay, unless the server has sent another usual price.
  const priceForOthers = hasAlumniPrice(form, isAlumnus) ? form.price : 0
  const ticketCents = [form.scribingPrice, priceForOthers]
    .map((price) => toCentsOrZero(price) * personCount - paidCents)
    .find((cents) => cents > 0)

  const examCents = exams.reduce((sum, exam) => {
    const usualPrice = hasAlumniPrice(exam, isAlumnus) ? exam.price : exam.scribingPrice
    return sum + toCentsOrZero(usualPrice)
  }, 0)
  return [ticketCents ?? 0, examCents - paidCents].filter((cents) => cents > 0)
}
