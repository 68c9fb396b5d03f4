/*
 * Pins how counts are displayed and raised, how colors become hexadecimal, and how records are
 * sorted.
 */
import { expect, test } from 'vitest'
import { rgbToHex, incrementCount, formatCountRoundedDown, sortObj, formatCount } from '@/utils/numbers'

// From 10,000 on, a count becomes a string; below, it stays a number. 11500 is 1.15万: rounding
// gives 1.2, cutting gives 1.1.
test.each([
  { count: 9999, rounded: 9999, cut: 9999 },
  { count: 10000, rounded: '1.0万', cut: '1.0万' },
  { count: 10999, rounded: '1.1万', cut: '1.0万' },
  { count: 11500, rounded: '1.2万', cut: '1.1万' },
  { count: 99999, rounded: '10.0万', cut: '9.9万' },
])('formatCount writes $count as $rounded, and formatCountRoundedDown as $cut', ({ count, rounded, cut }) => {
  expect(formatCount(count)).toBe(rounded)
  expect(formatCountRoundedDown(count)).toBe(cut)
})

test.each([
  { count: 9999, next: 10_000 },
  { count: '12', next: 13 },
  { count: '1.0万', next: '1.0万' }, // One more makes no difference to a rounded count.
])('incrementCount changes $count to $next', ({ count, next }) => {
  expect(incrementCount(count)).toBe(next)
})

test('rgbToHex converts a color to hexadecimal digits', () => {
  // The alpha value is dropped, and 1 is padded to 01.
  expect(rgbToHex('rgba(16, 157, 1, 0.5)')).toBe('#109d01')
})

test('sortObj sorts the entries of a record by their value, the largest first', () => {
  // b and c tie at 10 and keep their order.
  expect(Object.keys(sortObj({ a: 1, b: 10, c: 10, d: 2 }))).toEqual(['b', 'c', 'd', 'a'])
})
