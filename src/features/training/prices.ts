import type { Flag } from '@/apis/records/common'
import type { Prices, TrainingBuyExplain, TrainingExamItem } from '@/apis/records/training'
import { toCents, toCentsOrZero, type Amount } from '@/utils/prices'

const isSet = (amount: Amount) => !Number.isNaN(toCents(amount))

/** Alumni are users who have attended a practical class. Not everything has a special price for them. */
export const hasAlumniPrice = ({ combatPrice }: Prices, isAlumnus: Flag) => Boolean(isAlumnus) && isSet(combatPrice)

export const getUnitPrice = (priced: Prices, isAlumnus: Flag) =>
  hasAlumniPrice(priced, isAlumnus) ? priced.combatPrice : priced.price

/** One of the price options in which a ticket is sold. */
export interface PriceOption extends Prices {
  id: number
  name?: string
  scribingPrice?: Amount
}

/** Replaces the prices of the form by those of the chosen option. */
export function withOption(
  form: TrainingBuyExplain,
  option?: PriceOption,
): TrainingBuyExplain & { option?: PriceOption } {
  if (!option) return form
  const { price, combatPrice, scribingPrice = form.scribingPrice } = option
  return { ...form, price, combatPrice, scribingPrice, option }
}

/** In cents. `paidCents` is what the user has paid for the ticket that is upgraded. */
export function getAmountToPay(form: TrainingBuyExplain, personCount: number, paidCents = 0): number {
  const unitCents = toCentsOrZero(getUnitPrice(form, form.isCombatStudent))
  return Math.max(0, unitCents * personCount - paidCents)
}

/**
 * The higher prices that are shown crossed out beside the amount, in cents: the usual price of the ticket, and that of all
 * chosen exams together.
 */
export function getOriginalPrices(
  form: TrainingBuyExplain,
  exams: TrainingExamItem[],
  paidCents = 0,
  personCount = 1,
): number[] {
  const isAlumnus = form.isCombatStudent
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
