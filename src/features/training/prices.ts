import type { Priced, TrainingBuyExplain, TrainingExamItem } from '@/apis/records/training'
import { centsOf, toCents, type Amount } from '@/utils/prices'

const isSet = (amount: Amount) => !Number.isNaN(toCents(amount))

export const hasAlumniPrice = ({ combatPrice }: Priced, alumnus: unknown) => Boolean(alumnus) && isSet(combatPrice)
export const unitPrice = (one: Priced, alumnus: unknown) => (hasAlumniPrice(one, alumnus) ? one.combatPrice : one.price)

/** A price option as the form needs it. */
export interface Option extends Priced {
  id: number
  name?: string
  scribingPrice?: Amount
}

/** The form takes the prices of the option that was chosen for it. */
export function withOption(form: TrainingBuyExplain, option?: Option): TrainingBuyExplain & { option?: Option } {
  if (!option) return form
  const { price, combatPrice, scribingPrice = form.scribingPrice } = option
  return { ...form, price, combatPrice, scribingPrice, option }
}

/** In cents, for so many people. An upgrade pays only what is missing. */
export const amountFor = (form: TrainingBuyExplain, people: number, paid = 0) =>
  Math.max(0, centsOf(unitPrice(form, form.isCombatStudent)) * people - paid)

/** What is struck through beside the amount, in cents: the ticket's usual price, and that of the chosen exams. */
export function struckPrices(form: TrainingBuyExplain, exams: TrainingExamItem[], paid = 0, people = 1): number[] {
  const { isCombatStudent: alumnus } = form
  const usual = [form.scribingPrice, hasAlumniPrice(form, alumnus) ? form.price : 0].map(
    (one) => centsOf(one) * people - paid,
  )
  const ofExams = exams.reduce(
    (sum, one) => sum + centsOf(hasAlumniPrice(one, alumnus) ? one.price : one.scribingPrice),
    0,
  )
  return [usual.find((cents) => cents > 0) ?? 0, ofExams - paid].filter((cents) => cents > 0)
}
