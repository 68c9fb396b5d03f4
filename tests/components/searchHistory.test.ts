/*
 * Checks how a query is added to the search history, which has the newest query first and a
 * limited length.
 */
import { expect, test } from 'vitest'
import { addToHistory } from '@/components/search/searchHistory'

const MAX_QUERIES = 50
const FULL_HISTORY = Array.from({ length: MAX_QUERIES }, (_, index) => `${index}`)

test('a repeated query moves to the front', () => {
  const otherQueries = FULL_HISTORY.filter((query) => query !== '7')
  expect(addToHistory(FULL_HISTORY, '7')).toEqual(['7', ...otherQueries])
})

test('a new query replaces the oldest of fifty queries', () => {
  // The slice keeps "0" to "48", so "49" at the end drops out.
  expect(addToHistory(FULL_HISTORY, '新')).toEqual(['新', ...FULL_HISTORY.slice(0, MAX_QUERIES - 1)])
})

test('an empty query is not added to the history', () => {
  // `toBe` demands the same array, not an equal copy.
  expect(addToHistory(FULL_HISTORY, '')).toBe(FULL_HISTORY)
})
