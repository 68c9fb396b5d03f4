/** Tests which drafts and other values a user finds on a phone that several people share. */

import { beforeEach, describe, expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { completeLogin } from '@/services/login'
import { setPromoter } from '@/services/promotion'
import { markLoginVerified } from '@/store/lastSessionEnd'
import { endSession, getUserId, startSession } from '@/store/session'
import { getDraftKeyPrefix } from '@/store/storageKeys'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'

const { respond, getPendingEndpoints } = holdRequests()

const DRAFT = '写了一半'
const createLogin = (userId: number) => ({ token: `token of ${userId}`, userinfo: { userId } })
const doNothing = () => {}

/** Each test starts with the user 1, who has written a draft under the key `homework`. */
beforeEach(() => {
  startSession(createLogin(1))
  storage.setDraft('homework', DRAFT)
  storage.set('other', 1) // Stands for all values without a rule of their own.
})

describe('when another person logs in', () => {
  test.each([
    { title: 'the server has ended the login', endLogin: () => endSession('expired') },
    {
      title: 'two responses have ended the login',
      endLogin() {
        endSession('expired')
        endSession('replaced')
      },
    },
    { title: 'the login is still stored', endLogin: doNothing },
  ])('if $title, a draft is hidden from the next person, and returns with its author', ({ endLogin }) => {
    endLogin()
    completeLogin(createLogin(2))
    expect(storage.get('homework')).toBeUndefined()
    expect(storage.get('other')).toBeUndefined()
    storage.setDraft('homework', '另一个人写的')
    endSession('logout')

    completeLogin(createLogin(1))
    expect(storage.get('homework')).toBe(DRAFT)
  })

  test('values other than drafts are removed for good when another person logs in', () => {
    endSession('replaced')
    completeLogin(createLogin(2))
    endSession('expired')
    completeLogin(createLogin(1))
    expect(storage.get('other')).toBeUndefined()
  })
})

test('values other than drafts return if the same user logs in again', () => {
  endSession('expired')
  endSession('expired') // Two responses may report the expired login.
  completeLogin(createLogin(1))
  expect(getUserId()).toBe(1)
  expect(storage.get('other')).toBe(1)
})

test('after a logout, a draft does not return with its author', () => {
  endSession('logout')
  completeLogin(createLogin(1))
  expect(storage.get('homework')).toBeUndefined()
})

describe.each([
  { title: 'while the login is still stored', endLogin: doNothing },
  { title: 'after the login has ended', endLogin: () => endSession('expired') },
])('when a user switches to their second account $title', ({ endLogin }) => {
  const COMMENT_KEY = 'comment:5'
  const readDraftOf = (userId: number, key: string) => storage.get(getDraftKeyPrefix(userId) + key)
  const storeDraftOf = (userId: number, key: string, value: string) =>
    storage.setDraft(getDraftKeyPrefix(userId) + key, { value })

  function switchToSecondAccount() {
    endLogin()
    completeLogin(createLogin(2), { isSamePerson: true })
  }

  test('drafts and other values stay for the second account, but the next person does not see them', () => {
    storeDraftOf(1, COMMENT_KEY, '写给评论')
    switchToSecondAccount()
    expect(getUserId()).toBe(2)
    expect(storage.get('homework')).toBe(DRAFT)
    expect(storage.get('other')).toBe(1)
    expect(readDraftOf(2, COMMENT_KEY)).toEqual({ value: '写给评论' })

    completeLogin(createLogin(3))
    expect(storage.get('homework')).toBeUndefined()
    expect(storage.get('other')).toBeUndefined()
  })

  test('if both accounts have a draft of the same comment, both drafts stay', () => {
    storeDraftOf(1, COMMENT_KEY, '新的')
    storeDraftOf(2, COMMENT_KEY, '以前的')
    switchToSecondAccount()
    expect(readDraftOf(2, COMMENT_KEY)).toEqual({ value: '新的', otherDraft: '以前的' })
  })

  test('values that were only about the first account are removed', () => {
    storage.set('signStatus', 1)
    switchToSecondAccount()
    expect(storage.get('signStatus')).toBeUndefined()
  })

  test('the second account follows the same promoter, but the next person does not', async () => {
    const PROMOTER_ID = 7
    markLoginVerified()
    setPromoter(PROMOTER_ID)
    await respond('lockFans') // Makes the user a follower of the promoter.
    // A promoter from the millisecond in which the login ends would belong to the next person.
    await advanceTime(1)

    switchToSecondAccount()
    expect(storage.get('promoteId')).toBe(PROMOTER_ID)
    expect(await respond('lockFans')).toMatchObject({ recommendId: String(PROMOTER_ID) })

    completeLogin(createLogin(3))
    await advanceTime()
    expect(storage.get('promoteId')).toBeUndefined()
    expect(getPendingEndpoints()).not.toContain('lockFans')
  })
})
