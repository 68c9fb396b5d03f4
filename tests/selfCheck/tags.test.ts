/*
 * Tests how a list of selected tag ids is tidied to match the groups of tags on offer.
 */
import { expect, test } from 'vitest'
import { normalizeSelection } from '@/features/selfCheck/tags'

test('selected ids have the order of the list, and neither repeat nor contain removed tags', () => {
  const createGroup = (ids: number[]) => ({ items: ids.map((id) => ({ id, name: '' })) })
  const groups = [createGroup([5, 3]), createGroup([3, 1, 2])]
  const REMOVED_ID = 99
  // The groups read 5, 3, 3, 1, 2. The second 3 is dropped, 2 isn't selected and 99 is in no
  // group, which leaves 5, 3, 1.
  expect(normalizeSelection(groups, [1, 3, REMOVED_ID, 5])).toEqual([5, 3, 1])
})
