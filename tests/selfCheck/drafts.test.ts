/**
 * The drafts of health self-checks. Users can fill in a form for themselves or for a friend, and each form has a
 * separate draft for each person.
 */

import { beforeEach, expect, test } from 'vitest'
// In the names of these functions, "check data" means the draft.
import {
  getHistoryCheckData as getDraft,
  hasDraft,
  removeCheckData as removeDraft,
  saveCheckData as saveDraftStep,
} from '@/features/selfCheck/questionnaire/drafts'
import { storage } from '@/platform/storage'
import { startSession } from '@/store/session'

const USER_ID = 37
const OWN_CHECK = { formId: '1' }
const FRIENDS_CHECK = { formId: '1', friendId: 601 }
const UNSTARTED_CHECK = { formId: '2' }

/** The ids of the selected options in each step. */
const OWN_DRAFT = { stepA: [3, 7], stepB: [] }

beforeEach(() => {
  localStorage.clear()
  startSession({ token: 't', userinfo: { userId: USER_ID } })
  saveDraftStep(OWN_CHECK, 'stepA', OWN_DRAFT.stepA)
  saveDraftStep(OWN_CHECK, 'stepB', OWN_DRAFT.stepB)
  saveDraftStep(FRIENDS_CHECK, 'stepA', [])
})

test("the user's own draft keeps the storage key of earlier versions", () => {
  // Where the key of a friend's draft has the friend's id, this one has the user's.
  expect(storage.get(`checkId1friendId${USER_ID}`)).toEqual(OWN_DRAFT)
})

test('there is only a draft once an option is selected', () => {
  expect(hasDraft(OWN_CHECK)).toBe(true)
  expect(hasDraft(FRIENDS_CHECK)).toBe(false)
  expect(hasDraft(UNSTARTED_CHECK)).toBe(false)
})

test('removing a draft does not change the others', () => {
  removeDraft(OWN_CHECK)
  expect(getDraft(OWN_CHECK)).toEqual({})
  expect(getDraft(FRIENDS_CHECK)).toEqual({ stepA: [] })
})

// The server numbers friends and users separately, so their ids can be equal.
test('a friend with the same id as the user has a separate draft', () => {
  const friendsCheck = { formId: '1', friendId: USER_ID }
  saveDraftStep(friendsCheck, 'stepA', [11])
  expect(getDraft(OWN_CHECK)).toEqual(OWN_DRAFT)
  expect(getDraft(friendsCheck)).toEqual({ stepA: [11] })
  // Pages get the id as a string from their query.
  expect(getDraft({ ...friendsCheck, friendId: String(USER_ID) })).toEqual({ stepA: [11] })
})
