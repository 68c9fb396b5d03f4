/** Tests what the pages of a check pass on to each other. */

import { describe, expect, test } from 'vitest'
import { CHECK_SOURCE, SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import { createFirstStepQuery, parseStepQuery } from '@/features/selfCheck/questionnaire/stepQuery'
import { normalizeSelection } from '@/features/selfCheck/tags'

describe('the query of the first step', () => {
  test('contains the promoter, whose id may be "0"', () => {
    const source = CHECK_SOURCE.INVITATION
    const query = createFirstStepQuery({ promoteId: '0', source }, SELF_CHECK_SEX.MALE)
    expect(query).toEqual({
      sex: SELF_CHECK_SEX.MALE,
      source,
      id: '1',
      promoteId: '0',
      nextPageObj: { source, friendId: '', promoteId: '0' },
    })
  })

  test('contains no promoter if the check is about a friend', () => {
    const query = createFirstStepQuery({ friend: '601', promoteId: '5' }, SELF_CHECK_SEX.FEMALE)
    expect(query).toMatchObject({ friend: '601', promoteId: undefined })
  })
})

test('a link to a step, which has no nextPageObj, contains the same values in its own query', () => {
  const { nextPageObj } = parseStepQuery({ source: '6', friend: '601', promoteId: '5' })
  expect(nextPageObj).toEqual({ source: '6', friendId: '601', promoteId: '5' })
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
