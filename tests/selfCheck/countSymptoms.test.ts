/*
 * Checks that symptoms are counted from a JSON text, and that unreadable or missing items give
 * undefined, which is distinct from a count of zero.
 */
import { expect, test } from 'vitest'
import { countSymptoms } from '@/features/selfCheck/records/countSymptoms'

test.each([
  { checkedItem: '["头晕","便秘"]', count: 2 },
  { checkedItem: '[]', count: 0 },
])('the check with the items $checkedItem has $count symptoms', ({ checkedItem, count }) => {
  expect(countSymptoms(checkedItem)).toBe(count)
})

test.each(['{}', '头晕', undefined])('the number of symptoms is unknown if the items are no JSON list: %s', (items) => {
  expect(countSymptoms(items)).toBeUndefined()
})
