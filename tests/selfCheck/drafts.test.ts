import { beforeEach, expect, test } from 'vitest'
import {
  getHistoryCheckData,
  hasDraft,
  removeCheckData,
  saveCheckData,
} from '@/features/selfCheck/questionnaire/drafts'
import { storage } from '@/platform/storage'
import { startSession } from '@/store/session'

/** The drafts of checks. Each form and person has a separate draft. */

const USER_ID = 37
const OWN_CHECK = { formId: '1' }
const FRIENDS_CHECK = { formId: '1', friendId: 601 }
const CHECK_WITH_OTHER_FORM = { formId: '2' }

beforeEach(() => {
  localStorage.clear()
  startSession({ token: 't', userinfo: { userId: USER_ID } })
  saveCheckData(OWN_CHECK, 'stepA', [3, 7])
  saveCheckData(OWN_CHECK, 'stepB', [])
  saveCheckData(FRIENDS_CHECK, 'stepA', [])
})

test('a draft contains the selected ids of each step', () => {
  expect(storage.get(`checkId1friendId${USER_ID}`)).toEqual({ stepA: [3, 7], stepB: [] })
})

test('a check only counts as a draft if something is selected', () => {
  expect(hasDraft(OWN_CHECK)).toBe(true)
  expect(hasDraft(FRIENDS_CHECK)).toBe(false)
  expect(hasDraft(CHECK_WITH_OTHER_FORM)).toBe(false)
})

test('removing a draft does not change the others', () => {
  removeCheckData(OWN_CHECK)
  expect(getHistoryCheckData(OWN_CHECK)).toEqual({})
  expect(getHistoryCheckData(FRIENDS_CHECK)).toEqual({ stepA: [] })
})

test('a friend with the same id as the user has a separate draft', () => {
  removeCheckData(OWN_CHECK)
  saveCheckData({ formId: '1', friendId: String(USER_ID) }, 'stepA', [11])
  expect(hasDraft({ formId: '1', friendId: USER_ID })).toBe(true)
  expect(hasDraft(OWN_CHECK)).toBe(false)
})
