/** Tests what happens to the login, to drafts and to other stored values when users log in and out. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { platformStorage, storage } from '@/platform/storage'
import { completeLogin } from '@/services/login'
import { setPromoteId } from '@/services/promotion'
import { markLoginVerified } from '@/store/lastLogin'
import { endSession, getUserId, isLoggedIn, restoreSession, session, startSession } from '@/store/session'
import { getDraftKeyPrefix, type LoginEndReason } from '@/store/storageKeys'

const DRAFT = '写了一半'
const APPLE_PAYMENT_KEY = 'iosRecoverPayInfo1'
const ONBOARDING_KEY = 'zarvic:onboarding:v1:401:9'

/** Each test starts with the user 1, who has written a draft under the key `homework`. */
beforeEach(() => {
  localStorage.clear()
  startSession({ token: 'A', userinfo: { userId: 1, telephone: '138' } })
  storage.set('agreePrivacy', 1)
  storage.set(APPLE_PAYMENT_KEY, { receipt: 'paid' })
  storage.set(ONBOARDING_KEY, '1')
  storage.set('other', 1) // Stands for all values without a rule of their own.
  storage.setDraft('homework', DRAFT)
})

const createLogin = (userId: number) => ({ token: `of ${userId}`, userinfo: { userId } })
const doNothing = () => {}

test.each<{ reason: LoginEndReason; keepsConsent: boolean; keepsDrafts: boolean }>([
  // See `LoginEndReason` for what the reasons mean.
  { reason: 'expired', keepsConsent: true, keepsDrafts: true },
  { reason: 'replaced', keepsConsent: false, keepsDrafts: true },
  { reason: 'logout', keepsConsent: true, keepsDrafts: false },
  { reason: 'deleted', keepsConsent: false, keepsDrafts: false },
])(
  'a login ends with the reason "$reason": consent kept: $keepsConsent, drafts kept: $keepsDrafts',
  ({ reason, keepsConsent, keepsDrafts }) => {
    endSession(reason)
    expect(storage.get('agreePrivacy')).toBe(keepsConsent ? 1 : undefined)
    expect(storage.get('homework')).toBe(keepsDrafts ? DRAFT : undefined)

    expect(storage.get(APPLE_PAYMENT_KEY), 'payments always stay').toEqual({ receipt: 'paid' })
    expect(storage.get(ONBOARDING_KEY), 'what the user has seen once always stays').toBe('1')

    expect(isLoggedIn()).toBe(false)
    expect(storage.get('token')).toBeUndefined()
    expect(platformStorage.get('token')).toBeUndefined()
    expect(session.isBindTel).toBeUndefined()
    expect(storage.get('other')).toBeUndefined()
  },
)

describe('drafts of several users', () => {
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
  ])('a draft is hidden from the next user, and returns with its author, if $title', ({ endLogin }) => {
    endLogin()
    completeLogin(createLogin(2))
    expect(storage.get('homework')).toBeUndefined()
    expect(storage.get('other')).toBeUndefined()
    storage.setDraft('homework', '另一个人写的')
    endSession('logout')

    completeLogin(createLogin(1))
    expect(storage.get('homework')).toBe(DRAFT)
  })

  test('after a logout, a draft does not return with its author', () => {
    endSession('logout')
    completeLogin(createLogin(1))
    expect(storage.get('homework')).toBeUndefined()
  })

  test('other values return with the same user, but not after somebody else has logged in', () => {
    endSession('expired')
    endSession('expired') // Two responses may report the expired login.
    completeLogin(createLogin(1))
    expect(session.token).toBe('of 1')
    expect(storage.get('other')).toBe(1)

    endSession('replaced')
    completeLogin(createLogin(2))
    endSession('expired')
    completeLogin(createLogin(1))
    expect(storage.get('other')).toBeUndefined()
  })
})

describe.each([
  { title: 'while the login is still stored', endLogin: doNothing },
  { title: 'after the login has ended', endLogin: () => endSession('expired') },
])('a user who changes to another account of their own $title', ({ endLogin }) => {
  const COMMENT_KEY = 'comment:5'
  const getDraft = (userId: number, key: string) => storage.get(getDraftKeyPrefix(userId) + key)
  const setDraft = (userId: number, key: string, value: string) =>
    storage.setDraft(getDraftKeyPrefix(userId) + key, { value })

  function changeAccount() {
    endLogin()
    completeLogin(createLogin(2), { isSamePerson: true })
  }

  test('keeps their drafts and other values, which the next user does not see', () => {
    setDraft(1, COMMENT_KEY, '写给评论')
    changeAccount()
    expect(getUserId()).toBe(2)
    expect(storage.get('homework')).toBe(DRAFT)
    expect(storage.get('other')).toBe(1)
    expect(getDraft(2, COMMENT_KEY)).toEqual({ value: '写给评论' })

    completeLogin(createLogin(3))
    expect(storage.get('homework')).toBeUndefined()
    expect(storage.get('other')).toBeUndefined()
  })

  test('keeps both drafts if both accounts have one of the same comment', () => {
    setDraft(1, COMMENT_KEY, '新的')
    setDraft(2, COMMENT_KEY, '以前的')
    changeAccount()
    expect(getDraft(2, COMMENT_KEY)).toEqual({ value: '新的', otherDraft: '以前的' })
  })

  test('loses what was only about the previous account', () => {
    storage.set('signStatus', 1)
    changeAccount()
    expect(storage.get('signStatus')).toBeUndefined()
  })

  test('keeps their promoter, of whom the server learns, but the next user does not get this promoter', () => {
    const PROMOTER_ID = 7
    const fetchMock = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response('{"code":0}'))
    /** Returns the body of the request that tells the server about the promoter. */
    function getSentPromoter() {
      const request = fetchMock.mock.calls.find(([url]) => String(url).endsWith('lockFans'))
      return request?.[1]?.body
    }
    markLoginVerified()
    setPromoteId(PROMOTER_ID)
    // A promoter from the millisecond in which the login ends would belong to the next user.
    storage.set('promoteIdTime', Date.now() - 1)
    fetchMock.mockClear()

    changeAccount()
    expect(storage.get('promoteId')).toBe(PROMOTER_ID)
    expect(getSentPromoter()).toContain(`recommendId=${PROMOTER_ID}`)

    fetchMock.mockClear()
    completeLogin(createLogin(3))
    expect(storage.get('promoteId')).toBeUndefined()
    expect(getSentPromoter()).toBeUndefined()
  })
})

test('a login response without a token is an error, and the current login stays', () => {
  completeLogin(createLogin(1))
  expect(() => completeLogin({ token: '', userinfo: {} })).toThrow('服务器返回的数据有误')
  expect(session.token).toBe('of 1')
  expect(getUserId()).toBe(1)
})

/** `platformStorage` keeps a backup, because the system may empty the storage of the web view. */
describe('the backup of the login', () => {
  /** Simulates that the system has emptied the storage of the web view, and starts the app again. */
  function restartWithEmptyStorage() {
    storage.clear({ except: platformStorage.ownsKey })
    Object.assign(session, { token: '', userinfo: {}, isBindTel: undefined })
    restoreSession()
  }

  test('restores the whole login after the storage was emptied', () => {
    restartWithEmptyStorage()
    expect(session).toEqual({ token: 'A', userinfo: { userId: 1, telephone: '138' }, isBindTel: 1 })
    expect(storage.get('userinfo')).toEqual({ userId: 1, telephone: '138' })
  })

  test('always belongs to the user who has logged in last', () => {
    startSession({ token: 'B', userinfo: { userId: 2 } })
    localStorage.removeItem('token')
    session.token = ''
    restoreSession()
    expect(session.token).toBe('B')
    expect(storage.get('token')).toBe('B')
  })

  describe('from an older version of the app, with only the token,', () => {
    beforeEach(() => {
      platformStorage.set('token', 'A')
    })

    test('is completed when the new version starts', () => {
      restoreSession()
      restartWithEmptyStorage()
      expect(session).toEqual({ token: 'A', userinfo: { userId: 1, telephone: '138' }, isBindTel: 1 })
    })

    test('restores only the token if the storage was emptied before', () => {
      restartWithEmptyStorage()
      expect(session).toEqual({ token: 'A', userinfo: {}, isBindTel: undefined })
      expect(storage.get('userinfo')).toBeUndefined()
    })
  })
})

test('if the phone has no free storage, the login lasts until the app ends, and the previous login is removed', () => {
  const realStorage = localStorage
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => realStorage.getItem(key),
    removeItem: (key: string) => realStorage.removeItem(key),
    setItem() {
      throw new Error('full')
    },
  })
  startSession({ token: 'C', userinfo: { userId: 3 } })
  expect(storage.get('token'), 'the value stays in memory').toBe('C')
  expect(storage.set('x', 1), 'the caller learns that the value was not stored').toBe(false)
  expect(realStorage.getItem('token')).toBeNull()
})

test('a login in another tab of the browser applies to this tab, too', () => {
  localStorage.setItem('token', '"D"')
  localStorage.setItem('userinfo', '{"userId":4}')
  dispatchEvent(new StorageEvent('storage', { key: 'token' }))
  expect(session.token).toBe('D')
  expect(getUserId()).toBe(4)
})
