import { describe, expect, test } from 'vitest'
import { SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import { createFirstStepQuery, parseStepQuery } from '@/features/selfCheck/questionnaire/stepQuery'
import { normalizeSelection } from '@/features/selfCheck/tags'

/** What the pages of a check pass on to each other. */

describe('the query of the first step', () => {
  test('contains the promoter, whose id may be "0"', () => {
    const query = createFirstStepQuery({ promoteId: '0', source: '6' }, SELF_CHECK_SEX.MALE)
    expect(query).toEqual({
      sex: SELF_CHECK_SEX.MALE,
      source: '6',
      id: '1',
      promoteId: '0',
      nextPageObj: { source: '6', friendId: '', promoteId: '0' },
    })
  })

  test('contains no promoter if the check is about a friend', () => {
    const query = createFirstStepQuery({ friend: '601', promoteId: '5' }, SELF_CHECK_SEX.FEMALE)
    expect(query).not.toHaveProperty('promoteId')
  })
})

test.each(['{"friendId', 'null', '[1]', '"text"'])('the invalid nextPageObj %s is ignored', (nextPageObj) => {
  expect(parseStepQuery({ nextPageObj, friend: '601' }).nextPageObj).toEqual({ friendId: '601' })
})

test('selected ids have the order of the list, and neither repeat nor contain removed tags', () => {
  const createGroup = (ids: number[]) => ({ items: ids.map((id) => ({ id, name: '' })) })
  const groups = [createGroup([5, 3]), createGroup([3, 1, 2])]
  const REMOVED_ID = 99
  expect(normalizeSelection(groups, [1, 3, REMOVED_ID, 5])).toEqual([5, 3, 1])
})
