/*
 * Checks that `remember` moves a repeated search to the front, drops the oldest beyond fifty, and
 * returns the same array for an empty text.
 */
import { expect, test } from 'vitest'
import { remember } from '@/components/search/searchHistory'

test('the history holds fifty searches, each once, the newest first', () => {
  const fifty = Array.from({ length: 50 }, (_, i) => `${i}`)
  expect(remember(fifty, '7')).toEqual(['7', ...fifty.filter((text) => text !== '7')])
  expect(remember(fifty, '新')).toEqual(['新', ...fifty.slice(0, 49)])
  expect(remember(fifty, '')).toBe(fifty)
})
