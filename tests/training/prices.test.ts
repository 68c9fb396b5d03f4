/**
 * What the sign-up form shows as the price of a ticket. In the server's records, `combatPrice` is the price for
 * alumni, `isCombatStudent` says that the user is one, and `scribingPrice` is the usual price, which is crossed out.
 * They are in yuan. The functions return cents.
 */

import { describe, expect, test } from 'vitest'
import { getCentsToPay, getOriginalPrices, withOption } from '@/features/training/prices'

const TICKET = { price: 19.9, combatPrice: 10.1 }
const TICKET_FOR_ALUMNUS = { ...TICKET, isCombatStudent: true }

/** The option has no price for alumni. */
const OPTION_FOR_ALUMNUS = withOption(TICKET_FOR_ALUMNUS, { id: 2, price: 50, scribingPrice: 80 })

const FIRST_PURCHASE = { personCount: 1, paidCents: 0 }
const UPGRADE = { personCount: 1, paidCents: 1010 }

describe('the amount to pay', () => {
  test('the amount covers both people', () => {
    expect(getCentsToPay(TICKET, { personCount: 2, paidCents: 0 })).toBe(3980)
  })

  test('the amount is lower for alumni', () => {
    expect(getCentsToPay(TICKET_FOR_ALUMNUS, FIRST_PURCHASE)).toBe(1010)
  })

  test('the amount of an upgrade is the difference from the price of the old ticket', () => {
    expect(getCentsToPay(OPTION_FOR_ALUMNUS, UPGRADE)).toBe(5000 - 1010)
  })

  test('the amount of an upgrade is 0 if the old ticket was more expensive', () => {
    expect(getCentsToPay(OPTION_FOR_ALUMNUS, { personCount: 1, paidCents: 9000 })).toBe(0)
  })
})

/** `getOriginalPrices` returns the price of the ticket, followed by the sum for all chosen exams. */
describe('the prices that are crossed out', () => {
  test('no price is crossed out if the user pays the usual price', () => {
    expect(getOriginalPrices(TICKET, [], FIRST_PURCHASE)).toEqual([])
  })

  test('alumni see what others pay', () => {
    expect(getOriginalPrices(TICKET_FOR_ALUMNUS, [], FIRST_PURCHASE)).toEqual([1990])
  })

  test('the crossed-out prices of an upgrade are reduced by what the user has paid', () => {
    expect(getOriginalPrices(OPTION_FOR_ALUMNUS, [], UPGRADE)).toEqual([8000 - 1010])
  })

  test('the crossed-out prices include the usual price of all chosen exams', () => {
    const exams = [
      { id: 1, price: 5, combatPrice: 4, scribingPrice: 9 }, // Alumni see what others pay: 5.
      { id: 2, scribingPrice: 7 }, // There is no price for alumni, so they see the usual price.
    ]
    expect(getOriginalPrices(TICKET_FOR_ALUMNUS, exams, FIRST_PURCHASE)).toEqual([1990, 500 + 700])
  })
})
