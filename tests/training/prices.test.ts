import { describe, expect, test } from 'vitest'
import { getAmountToPay, getOriginalPrices, withOption } from '@/features/training/prices'
import { parsePromoterId } from '@/features/training/signUp/parsePromoterId'

/** Prices in the form are in yuan, and `combatPrice` is the price for alumni. The functions return cents. */
const FORM = { price: 19.9, combatPrice: 10.1 }
const FORM_FOR_ALUMNUS = { ...FORM, isCombatStudent: true }
const FORM_WITH_OPTION = withOption(FORM_FOR_ALUMNUS, { id: 2, price: 50, scribingPrice: 80 })
const ONE_PERSON = { personCount: 1, paidCents: 0 }

describe('the amount to pay', () => {
  test('covers both people', () => {
    expect(getAmountToPay(FORM, { personCount: 2, paidCents: 0 })).toBe(3980)
  })

  test('is lower for alumni', () => {
    expect(getAmountToPay(FORM_FOR_ALUMNUS, ONE_PERSON)).toBe(1010)
  })

  test('of an upgrade is the difference to the old ticket', () => {
    expect(getAmountToPay(FORM_WITH_OPTION, { personCount: 1, paidCents: 1010 })).toBe(3990)
  })

  test('of an upgrade is 0 if the old ticket was more expensive', () => {
    expect(getAmountToPay(FORM_WITH_OPTION, { personCount: 1, paidCents: 9000 })).toBe(0)
  })
})

describe('the prices that are crossed out', () => {
  test('are missing if the user pays the usual price', () => {
    expect(getOriginalPrices(FORM, [], ONE_PERSON)).toEqual([])
  })

  test('show alumni what others pay', () => {
    expect(getOriginalPrices(FORM_FOR_ALUMNUS, [], ONE_PERSON)).toEqual([1990])
  })

  test('of an upgrade are reduced by what the user has paid', () => {
    expect(getOriginalPrices(FORM_WITH_OPTION, [], { personCount: 1, paidCents: 1010 })).toEqual([6990])
  })

  test('include the usual price of all chosen exams', () => {
    // `scribingPrice` is the usual price of an exam without a price for alumni.
    const exams = [
      { id: 1, price: 5, combatPrice: 4, scribingPrice: 9 }, // Has a price for alumni, so the usual one is 5.
      { id: 2, scribingPrice: 7 },
    ]
    expect(getOriginalPrices(FORM_FOR_ALUMNUS, exams, ONE_PERSON)).toEqual([1990, 1200])
  })
})

describe('the id of the referrer', () => {
  test.each([
    { value: '2147483647', id: 2147483647 },
    { value: '007', id: 7 },
  ])('is read from "$value"', ({ value, id }) => {
    expect(parsePromoterId(value)).toBe(id)
  })

  test.each(['2147483648', '-1', '12.5', '', undefined])('is 0 for %s, which the server would reject', (value) => {
    expect(parsePromoterId(value)).toBe(0)
  })
})
