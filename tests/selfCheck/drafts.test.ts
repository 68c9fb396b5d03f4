/** Tests that a form for health self-checks has a separate draft for each person: the user or a friend. */

import { beforeEach, expect, test } from 'vitest'
// The names on the left are those of the platform.
import {
  getHistoryCheckData as getDraft,
  hasSelection,
  removeCheckData as removeDraft,
  saveCheckData as saveStepSelection,
} from '@/features/selfCheck/questionnaire/drafts'
import { storage } from '@/platform/storage'
import { startSession } from '@/store/session'

const USER_ID = 37
const OWN_CHECK = { formId: '1' }
const FRIENDS_CHECK = { formId: '1', friendId: 601 }
const UNSTARTED_CHECK = { formId: '2' }

/** The ids of the selected tags in each step. */
const OWN_DRAFT = { stepA: [3, 7], stepB: [] }
const FRIENDS_EMPTY_DRAFT = { stepA: [] }

beforeEach(() => {
  localStorage.clear()
  startSession({ token: 't', userinfo: { userId: USER_ID } })
  saveStepSelection(OWN_CHECK, 'stepA', OWN_DRAFT.stepA)
  saveStepSelection(OWN_CHECK, 'stepB', OWN_DRAFT.stepB)
  saveStepSelection(FRIENDS_CHECK, 'stepA', FRIENDS_EMPTY_DRAFT.stepA)
})

test("the user's own draft keeps the storage key of earlier versions", () => {
  // The user's own id takes the place of the friend's id.
  expect(storage.get(`checkId1friendId${USER_ID}`)).toEqual(OWN_DRAFT)
})

test('a draft in which nothing is selected counts as empty', () => {
  expect(hasSelection(OWN_CHECK)).toBe(true)
  expect(hasSelection(FRIENDS_CHECK)).toBe(false)
  expect(hasSelection(UNSTARTED_CHECK)).toBe(false)
})

test('removing a draft does not change the others', () => {
  removeDraft(OWN_CHECK)
  expect(getDraft(OWN_CHECK)).toEqual({})
  expect(getDraft(FRIENDS_CHECK)).toEqual(FRIENDS_EMPTY_DRAFT)
})

// The server numbers friends and users separately, so their ids can be equal.
test('a friend with the same id as the user has a separate draft', () => {
  const friendsCheck = { formId: '1', friendId: USER_ID }
  saveStepSelection(friendsCheck, 'stepA', [11])
  expect(getDraft(OWN_CHECK)).toEqual(OWN_DRAFT)
  expect(getDraft(friendsCheck)).toEqual({ stepA: [11] })
  // Pages get the id as a string from their query.
  expect(getDraft({ ...friendsCheck, friendId: String(USER_ID) })).toEqual({ stepA: [11] })
})
