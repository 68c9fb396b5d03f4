/*
 * Pins how prices are written, and how they are converted to and from whole cents. Of the four
 * ways to write a price, two give exactly two decimals, by cutting or by rounding, and two only
 * remove zeros.
 */
import { expect, test } from 'vitest'
import {
  formatCents,
  cutToTwoDecimals,
  toCents,
  removeZeroDecimals,
  formatTwoDecimals,
  trimPriceZeros,
} from '@/utils/prices'

// As a binary fraction, 1.005 lies slightly below its decimal value, so plain rounding would give
// 1.00 instead of 1.01.
test.each([
  { price: '12.00', cut: '12.00', rounded: '12.00', withoutZeroDecimals: '12', withoutEndZeros: '12' },
  { price: '12.50', cut: '12.50', rounded: '12.50', withoutZeroDecimals: '12.50', withoutEndZeros: '12.5' },
  { price: '12.05', cut: '12.05', rounded: '12.05', withoutZeroDecimals: '12.05', withoutEndZeros: '12.05' },
  { price: '100', cut: '100.00', rounded: '100.00', withoutZeroDecimals: '100', withoutEndZeros: '100' },
  { price: '5.567', cut: '5.56', rounded: '5.57', withoutZeroDecimals: '5.567', withoutEndZeros: '5.567' },
  { price: 1.005, cut: '1.00', rounded: '1.01', withoutZeroDecimals: 1.005, withoutEndZeros: '1.005' },
])(
  'the price $price is written as $cut, $rounded, $withoutZeroDecimals or $withoutEndZeros',
  ({ price, cut, rounded, withoutZeroDecimals, withoutEndZeros }) => {
    expect(cutToTwoDecimals(price)).toBe(cut)
    expect(formatTwoDecimals(price)).toBe(rounded)
    // The number 1.005 comes back as a number, not as a string.
    expect(removeZeroDecimals(price)).toBe(withoutZeroDecimals)
    expect(trimPriceZeros(price)).toBe(withoutEndZeros)
  },
)

test.each([
  ['0.00', 0],
  ['19.9', 1990],
  ['-0.05', -5],
  ['1.005', 101],
  [0.1 + 0.2, 30],
  [0.1 + 0.2 - 0.3, 0],
  ['', NaN],
  ['.', NaN],
  ['12元', NaN],
])('toCents converts the amount "%s" to %d cents', (amount, cents) => {
  // toBe treats NaN as equal to NaN but tells 0 from -0, so the tiny remainder of 0.1 + 0.2 - 0.3
  // must become plain 0.
  expect(toCents(amount)).toBe(cents)
})

test.each([
  [1990, '19.90'],
  [5, '0.05'],
  [-5, '-0.05'],
  [NaN, ''],
])('formatCents writes %d cents as "%s"', (cents, amount) => {
  expect(formatCents(cents)).toBe(amount)
})
