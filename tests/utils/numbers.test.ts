import { describe, expect, it } from 'vitest'
import { colorRGBtoHex, newTenThousand, sortObj, tenThousand } from '@/utils/numbers'
import { formatCents, mathComplement, trimPriceZeros, toCents, toNumPrice, toTwo } from '@/utils/prices'

describe('numbers', () => {
  it.each([
    [9999, 9999, 9999],
    [10000, '1.0万', '1.0万'],
    [10999, '1.1万', '1.0万'],
    [11500, '1.2万', '1.1万'],
    [99999, '10.0万', '9.9万'],
  ])('writes the count %i rounded and cut', (count, rounded, cut) => {
    expect([tenThousand(count), newTenThousand(count)]).toEqual([rounded, cut])
  })

  it('turns a colour into hexadecimal digits', () => expect(colorRGBtoHex('rgba(16, 157, 1, 0.5)')).toBe('#109d01'))

  it('puts the largest value first', () =>
    expect(Object.keys(sortObj({ a: 1, b: 10, c: 10, d: 2 }))).toEqual(['b', 'c', 'd', 'a']))
})

describe('prices', () => {
  it.each([
    // price, always two cut, always two rounded, without "00", without closing zeros
    ['12.00', '12.00', '12.00', '12', '12'],
    ['12.50', '12.50', '12.50', '12.50', '12.5'],
    ['12.05', '12.05', '12.05', '12.05', '12.05'],
    ['100', '100.00', '100.00', '100', '100'],
    ['5.567', '5.56', '5.57', '5.567', '5.567'],
    [1.005, '1.00', '1.01', 1.005, '1.005'],
  ])('keeps the four ways to write %s apart', (price, cut, rounded, short, tidy) => {
    expect([mathComplement(price), toTwo(price), toNumPrice(price), trimPriceZeros(price)]).toEqual([
      cut,
      rounded,
      short,
      tidy,
    ])
  })

  it.each([
    ['0.00', 0],
    ['19.9', 1990],
    ['-0.05', -5],
    ['1.005', 101],
    [0.1 + 0.2, 30],
    [0.1 + 0.2 - 0.3, 0],
    ['', NaN],
    ['.', NaN],
    ['12元', NaN],
  ])('reads the amount %s as %d cents', (amount, cents) => expect(toCents(amount)).toBe(cents))

  it('writes cents', () => expect([1990, 5, -5, NaN].map(formatCents)).toEqual(['19.90', '0.05', '-0.05', '']))
})
