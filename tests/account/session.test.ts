import { beforeEach, expect, test, vi } from 'vitest'
import { runtimeStorage, storage } from '@/platform/storage'
import { setPromoteId } from '@/services/promotion'
import { completeLogin } from '@/services/login'
import { markLoginVerified } from '@/store/lastLogin'
import { endSession, isLoggedIn, restoreSession, session, startSession, getUserId } from '@/store/session'
import { getDraftKeyPrefix, type LoginEndReason } from '@/store/storageKeys'

beforeEach(() => {
  localStorage.clear()
  startSession({ token: 'A', userinfo: { userId: 1, telephone: '138' } })
  storage.set('agreePrivacy', 1)
  storage.set('iosRecoverPayInfo1', { receipt: 'paid' })
  storage.set('zarvic:onboarding:v1:401:9', '1')
  storage.set('other', 1)
  storage.setDraft('homework', '写了一半')
})

test.each<[LoginEndReason, boolean, boolean]>([
  ['expired', true, true],
  ['replaced', false, true],
  ['logout', true, false],
  ['deleted', false, false],
])(
  'after "%s" the consent stays: %s, unsent texts stay: %s, receipts of paid coins and what is shown once always',
  (ending, consent, draft) => {
    endSession(ending)
    expect(isLoggedIn()).toBe(false)
    expect([storage.get('token'), runtimeStorage.get('token'), storage.get('other'), session.isBindTel]).toEqual([
      undefined,
      undefined,
      undefined,
      undefined,
    ])
    expect(storage.get('iosRecoverPayInfo1')).toEqual({ receipt: 'paid' })
    expect(storage.get('zarvic:onboarding:v1:401:9')).toBe('1')
    expect(storage.get('agreePrivacy')).toBe(consent ? 1 : undefined)
    expect(storage.get('homework')).toBe(draft ? '写了一半' : undefined)
  },
)

const loginOf = (userId: number) => ({ token: `of ${userId}`, userinfo: { userId } })

test.each<[string, () => void]>([
  ['the server has ended the login', () => endSession('expired')],
  ['two answers have ended it', () => (['expired', 'replaced'] as const).forEach(endSession)],
  ['it is still stored', () => {}],
])('when %s, unsent texts wait for their writer while another member comes and goes', (_, end) => {
  end()
  completeLogin(loginOf(2))
  expect([storage.get('homework'), storage.get('other')]).toEqual([undefined, undefined])
  storage.setDraft('homework', '另一个人写的')
  endSession('logout')

  completeLogin(loginOf(1))
  expect(storage.get('homework')).toBe('写了一半')
  endSession('logout')
  completeLogin(loginOf(1))
  expect(storage.get('homework')).toBeUndefined()
})

test('a member who is back finds what the pages under the login have to know; nobody else does', () => {
  endSession('expired')
  endSession('expired')
  completeLogin(loginOf(1))
  expect([storage.get('other'), session.token]).toEqual([1, 'of 1'])
  endSession('replaced')
  completeLogin(loginOf(2))
  endSession('expired')
  completeLogin(loginOf(1))
  expect(storage.get('other')).toBeUndefined()
})

test.each<[string, () => void]>([
  ['is still stored', () => {}],
  ['has ended meanwhile', () => endSession('expired')],
])(
  'whoever goes on with another account of theirs takes along what they have begun, also when their login %s',
  async (_, end) => {
    storage.setDraft(`${getDraftKeyPrefix(1)}comment:5`, { value: '写给评论' })
    storage.setDraft(`${getDraftKeyPrefix(1)}comment:6`, { value: '新的' })
    storage.setDraft(`${getDraftKeyPrefix(2)}comment:6`, { value: '以前的' })
    storage.set('signStatus', 1)
    const asked = vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response('{"code":0}'))
    markLoginVerified()
    setPromoteId(7)
    storage.set('promoteIdTime', Date.now() - 1) // the login ends later, also on a quick machine
    end()
    asked.mockClear()
    completeLogin(loginOf(2), { isSamePerson: true })
    expect(getUserId()).toBe(2)
    expect([storage.get('homework'), storage.get('other'), storage.get('promoteId')]).toEqual(['写了一半', 1, 7])
    expect([5, 6].map((id) => storage.get(`${getDraftKeyPrefix(2)}comment:${id}`))).toEqual([
      { value: '写给评论' },
      { value: '新的', otherDraft: '以前的' },
    ])
    expect(storage.get('signStatus')).toBeUndefined()
    const followed = asked.mock.calls.find(([url]) => String(url).endsWith('lockFans'))
    expect(String(followed?.[1]?.body)).toContain('recommendId=7')

    asked.mockClear()
    completeLogin(loginOf(3))
    expect([storage.get('homework'), storage.get('other'), storage.get('promoteId')]).toEqual(Array(3).fill(undefined))
    expect(asked.mock.calls.some(([url]) => String(url).endsWith('lockFans'))).toBe(false)
    asked.mockRestore()
  },
)

test('an answer without a token is no login, and leaves the present one alone', () => {
  completeLogin(loginOf(1))
  const { token } = session
  expect(() => completeLogin({ token: '', userinfo: {} })).toThrow('服务器返回的数据有误')
  expect([session.token, session.userinfo.userId]).toEqual([token, 1])
})

test('the copy of the login always belongs to the last member', () => {
  startSession({ token: 'B', userinfo: { userId: 2 } })
  localStorage.removeItem('token')
  session.token = ''
  restoreSession()
  expect([session.token, storage.get('token')]).toEqual(['B', 'B'])
})

test('whoever is logged in stays so when the system has emptied the storage; older builds kept the token alone', () => {
  const empty = () => {
    storage.clear(runtimeStorage.isOwn)
    Object.assign(session, { token: '', userinfo: {}, isBindTel: undefined })
    restoreSession()
    return [session.token, getUserId(), storage.get('userinfo'), session.isBindTel]
  }
  const whole = ['A', 1, { userId: 1, telephone: '138' }, 1]
  expect(empty()).toEqual(whole)
  runtimeStorage.set('token', 'A')
  restoreSession() // the first start after the update
  expect(empty()).toEqual(whole)
  runtimeStorage.set('token', 'A')
  expect(empty()).toEqual(['A', undefined, undefined, undefined])
})

test('a full local storage keeps the login until the app ends, and no older one after it', () => {
  const real = localStorage
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => real.getItem(key),
    removeItem: (key: string) => real.removeItem(key),
    setItem() {
      throw new Error('full')
    },
  })
  startSession({ token: 'C', userinfo: { userId: 3 } })
  expect([storage.get('token'), storage.set('x', 1)]).toEqual(['C', false])
  expect(real.getItem('token')).toBeNull()
})

test('a login in another tab of the browser counts here, too', () => {
  localStorage.setItem('token', '"D"')
  localStorage.setItem('userinfo', '{"userId":4}')
  dispatchEvent(new StorageEvent('storage', { key: 'token' }))
  expect([session.token, session.userinfo.userId]).toEqual(['D', 4])
})
