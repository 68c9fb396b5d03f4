/** Tests the drafts of checks. Each form and person has a separate draft. */

import { beforeEach, expect, test } from 'vitest'
import {
  getHistoryCheckData as getDraft,
  hasDraft,
  removeCheckData as removeDraft,
  saveCheckData as saveStep,
} from '@/features/selfCheck/questionnaire/drafts'
import { storage } from '@/platform/storage'
import { startSession } from '@/store/session'

const USER_ID = 37
const OWN_CHECK = { formId: '1' }
const FRIENDS_CHECK = { formId: '1', friendId: 601 }
const CHECK_WITH_OTHER_FORM = { formId: '2' }

const OWN_DRAFT = { stepA: [3, 7], stepB: [] }

beforeEach(() => {
  localStorage.clear()
  startSession({ token: 't', userinfo: { userId: USER_ID } })
  saveStep(OWN_CHECK, 'stepA', OWN_DRAFT.stepA)
  saveStep(OWN_CHECK, 'stepB', OWN_DRAFT.stepB)
  saveStep(FRIENDS_CHECK, 'stepA', [])
})

test('the draft of the own check is stored under the key of earlier versions, with the id of the user', () => {
  expect(storage.get(`checkId1friendId${USER_ID}`)).toEqual(OWN_DRAFT)
})

test('a check only counts as a draft if something is selected', () => {
  expect(hasDraft(OWN_CHECK)).toBe(true)
  expect(hasDraft(FRIENDS_CHECK)).toBe(false)
  expect(hasDraft(CHECK_WITH_OTHER_FORM)).toBe(false)
})

test('removing a draft does not change the others', () => {
  removeDraft(OWN_CHECK)
  expect(getDraft(OWN_CHECK)).toEqual({})
  expect(getDraft(FRIENDS_CHECK)).toEqual({ stepA: [] })
})

test('a friend with the same id as the user has a separate draft', () => {
  saveStep({ formId: '1', friendId: USER_ID }, 'stepA', [11])
  expect(getDraft(OWN_CHECK)).toEqual(OWN_DRAFT)
  // Pages get the id as a string from their query.
  expect(getDraft({ formId: '1', friendId: String(USER_ID) })).toEqual({ stepA: [11] })
})
