/** Tests how the login is stored on the phone, and restored when the app starts. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { platformStorage, storage } from '@/platform/storage'
import { completeLogin } from '@/services/login'
import { getUserId, restoreSession, session, startSession } from '@/store/session'

/** Each test starts with this user. */
const LOGIN = { token: 'token of 1', userinfo: { userId: 1, telephone: '138' } }

beforeEach(() => {
  localStorage.clear()
  startSession(LOGIN)
})

test('a login response without a token is an error, and the current login stays', () => {
  expect(() => completeLogin({ token: '', userinfo: {} })).toThrow('服务器返回的数据有误')
  expect(session.token).toBe(LOGIN.token)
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

  test('the backup restores the whole login after the storage was emptied', () => {
    restartWithEmptyStorage()
    expect(session).toEqual({ ...LOGIN, isBindTel: 1 })
    expect(storage.get('userinfo')).toEqual(LOGIN.userinfo)
  })

  test('the backup always belongs to the user who has logged in last', () => {
    startSession({ token: 'token of 2', userinfo: { userId: 2 } })
    localStorage.removeItem('token')
    session.token = ''
    restoreSession()
    expect(session.token).toBe('token of 2')
    expect(storage.get('token')).toBe('token of 2')
  })

  describe('from an older version of the app, with only the token', () => {
    beforeEach(() => {
      platformStorage.set('token', LOGIN.token)
    })

    test('a backup with only the token is completed when the new version of the app starts', () => {
      restoreSession()
      restartWithEmptyStorage()
      expect(session).toEqual({ ...LOGIN, isBindTel: 1 })
    })

    test('a backup with only the token restores nothing else if the storage was emptied before', () => {
      restartWithEmptyStorage()
      expect(session).toEqual({ token: LOGIN.token, userinfo: {}, isBindTel: undefined })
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
  startSession({ token: 'token of 3', userinfo: { userId: 3 } })
  expect(storage.get('token'), 'the value stays in memory').toBe('token of 3')
  expect(storage.set('x', 1), 'the caller learns that the value was not stored').toBe(false)
  expect(realStorage.getItem('token')).toBeNull()
})

test('a login in another tab of the browser applies to this tab, too', () => {
  localStorage.setItem('token', '"token of 4"')
  localStorage.setItem('userinfo', '{"userId":4}')
  dispatchEvent(new StorageEvent('storage', { key: 'token' }))
  expect(session.token).toBe('token of 4')
  expect(getUserId()).toBe(4)
})
