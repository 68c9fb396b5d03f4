/** Tests the queries that the pages of a health self-check pass to each other. */

import { describe, expect, test } from 'vitest'
import { CHECK_SOURCE, SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import { createFirstStepQuery, parseStepQuery } from '@/features/selfCheck/questionnaire/stepQuery'

describe('the query of the first step', () => {
  // The string "0" is truthy but the number 0 is not, so this id would get lost if it were
  // converted before a check for presence.
  test('the query contains the promoter, even if the id is "0"', () => {
    const source = CHECK_SOURCE.INVITATION
    const query = createFirstStepQuery({ promoteId: '0', source }, SELF_CHECK_SEX.MALE)
    // The promoter appears twice, at the top level and in `nextPageObj`. Without a friend,
    // `friendId` there is an empty string and not undefined.
    expect(query).toEqual({
      sex: SELF_CHECK_SEX.MALE,
      source,
      id: '1', // The main form, because the query names none.
      promoteId: '0',
      nextPageObj: { source, friendId: '', promoteId: '0' },
    })
  })

  test('the query has the promoter only in nextPageObj if the check is about a friend', () => {
    const query = createFirstStepQuery({ friend: '601', promoteId: '5' }, SELF_CHECK_SEX.FEMALE)
    expect(query).toMatchObject({
      friend: '601',
      promoteId: undefined,
      nextPageObj: { friendId: '601', promoteId: '5' },
    })
  })
})

test('without nextPageObj, as in a link to a single step, its values are read from the query itself', () => {
  // The query calls the friend `friend`, but the context calls the same value `friendId`.
  const { context } = parseStepQuery({ source: '6', friend: '601', promoteId: '5' })
  expect(context).toEqual({ source: '6', friendId: '601', promoteId: '5' })
})

// The first value is broken JSON, which can't be parsed. The other three are valid JSON but not
// plain objects, so catching parse errors isn't enough.
test.each(['{"friendId', 'null', '[1]', '"text"'])('the invalid nextPageObj %s is ignored', (nextPageObj) => {
  // Falling back to the query itself turns `friend` into `friendId`, as if there were no
  // `nextPageObj`.
  expect(parseStepQuery({ nextPageObj, friend: '601' }).context).toEqual({ friendId: '601' })
})
