/*
 * Checks that `formatPercentage` accepts numbers and numeric strings, hides the noise of
 * floating-point arithmetic, and shows 0% for a missing or unreadable fraction.
 */
import { expect, test } from 'vitest'
import { formatPercentage } from '@/pages/cycle/personalInfo/profile'

test.each([
  { fraction: 0.07, expected: '7%' }, // In JavaScript, 0.07 * 100 is 7.000000000000001.
  { fraction: 0.1234, expected: '12.34%' },
  { fraction: '0.333', expected: '33.3%' },
  { fraction: undefined, expected: '0%' },
  { fraction: 'many', expected: '0%' },
])('the fraction $fraction is shown as $expected', ({ fraction, expected }) => {
  expect(formatPercentage(fraction)).toBe(expected)
})
