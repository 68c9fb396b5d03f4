/*
 * Compares formatTipAmount with fixed texts: whole yuan amounts get no decimals, 6.5 gets a second
 * one, and the coin amount keeps its digits.
 */
import { expect, test } from 'vitest'
import { formatTipAmount } from '@/features/circle/tips/formatTipAmount'

test.each([
  { amount: 6, isInCoins: false, expected: '¥6' },
  { amount: 6.5, isInCoins: false, expected: '¥6.50' },
  { amount: '6.05', isInCoins: true, expected: '6.05Lumiq币' },
])('a tip of $amount (in coins: $isInCoins) is shown as $expected', ({ amount, isInCoins, expected }) => {
  expect(formatTipAmount(amount, isInCoins)).toBe(expected)
})
