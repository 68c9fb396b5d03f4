/**
 * In the server's records, `combatPrice` is the price for alumni, `isCombatStudent` says that the user is one, and
 * `scribingPrice` is the usual price, which is crossed out. They are in yuan. The functions return cents.
 */

import { describe, expect, test } from 'vitest'
import { getCentsToPay, getOriginalPrices, withOption } from '@/features/training/prices'

const FORM = { price: 19.9, combatPrice: 10.1 }
const ALUMNUS_FORM = { ...FORM, isCombatStudent: true }
/** The option has no price for alumni. */
const ALUMNUS_FORM_WITH_OPTION = withOption(ALUMNUS_FORM, { id: 2, price: 50, scribingPrice: 80 })

const FIRST_PURCHASE = { personCount: 1, paidCents: 0 }
const UPGRADE = { personCount: 1, paidCents: 1010 }

describe('the amount to pay', () => {
  test('covers both people', () => {
    expect(getCentsToPay(FORM, { personCount: 2, paidCents: 0 })).toBe(3980)
  })

  test('is lower for alumni', () => {
    expect(getCentsToPay(ALUMNUS_FORM, FIRST_PURCHASE)).toBe(1010)
  })

  test('of an upgrade is the difference from the price of the old ticket', () => {
    expect(getCentsToPay(ALUMNUS_FORM_WITH_OPTION, UPGRADE)).toBe(5000 - 1010)
  })

  test('of an upgrade is 0 if the old ticket was more expensive', () => {
    expect(getCentsToPay(ALUMNUS_FORM_WITH_OPTION, { personCount: 1, paidCents: 9000 })).toBe(0)
  })
})

/** First the price of the ticket, then that of all chosen exams together. */
describe('the prices that are crossed out', () => {
  test('are missing if the user pays the usual price', () => {
    expect(getOriginalPrices(FORM, [], FIRST_PURCHASE)).toEqual([])
  })

  test('show alumni what others pay', () => {
    expect(getOriginalPrices(ALUMNUS_FORM, [], FIRST_PURCHASE)).toEqual([1990])
  })

  test('of an upgrade are reduced by what the user has paid', () => {
    expect(getOriginalPrices(ALUMNUS_FORM_WITH_OPTION, [], UPGRADE)).toEqual([8000 - 1010])
  })

  test('include the usual price of all chosen exams', () => {
    const exams = [
      { id: 1, price: 5, combatPrice: 4, scribingPrice: 9 }, // Alumni see what others pay: 5.
      { id: 2, scribingPrice: 7 }, // There is no price for alumni, so they see the usual price.
    ]
    expect(getOriginalPrices(ALUMNUS_FORM, exams, FIRST_PURCHASE)).toEqual([1990, 500 + 700])
  })
})
