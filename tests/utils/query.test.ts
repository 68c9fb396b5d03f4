/*
 * Pins how a record becomes a query string: the styles for lists, the values left out, and the
 * encoding.
 */
import { expect, test } from 'vitest'
import { queryParams } from '@/utils/query'

test.each([
  ['indices', '?k[0]=a&k[1]=b&n=0'],
  ['brackets', '?k[]=a&k[]=b&n=0'],
  ['repeat', '?k=a&k=b&n=0'],
  ['comma', '?k=a,b&n=0'],
] as const)('queryParams writes lists in the style "%s", and leaves out empty values', (listStyle, query) => {
  // 0 counts as a value and stays, while the empty string and undefined are dropped.
  expect(queryParams({ k: ['a', 'b'], n: 0, empty: '', missing: undefined }, true, listStyle)).toBe(query)
})

test('queryParams encodes what would end a value or add a parameter', () => {
  // The % must be encoded too, or it would start an incomplete escape. 张 stays readable.
  expect(queryParams({ name: '张&admin=1#x', rate: '5%' }, false)).toBe('name=张%26admin=1%23x&rate=5%25')
})

test('queryParams returns an empty string if there are no values', () => {
  expect(queryParams({ a: '' })).toBe('')
})
