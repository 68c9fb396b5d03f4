import { expect, test } from 'vitest'
import { addToHistory } from '@/components/search/searchHistory'

test('the history holds fifty searches, each once, the newest first', () => {
  const fifty = Array.from({ length: 50 }, (_, i) => `${i}`)
  expect(addToHistory(fifty, '7')).toEqual(['7', ...fifty.filter((text) => text !== '7')])
  expect(addToHistory(fifty, '新')).toEqual(['新', ...fifty.slice(0, 49)])
  expect(addToHistory(fifty, '')).toBe(fifty)
})
