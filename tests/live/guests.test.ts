import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import {
  markLiveEntryWechatGuestFallback,
  shouldUseLiveEntryWechatGuestFallback,
} from '@/features/live/entry/guestFallback'
import {
  getOrCreateLiveGuestId,
  isLiveEntryGuestAllowed,
  shouldFallbackToLiveGuestOnInvalidToken,
  shouldRedirectGuestEntryToLogin,
} from '@/features/live/entry/guests'
import { storage } from '@/platform/storage'

/** Watching live rooms without a login. */

beforeEach(() => localStorage.clear())
afterEach(() => vi.useRealTimers())

test.each([
  { entry: 'a room in the app', options: { sourceType: 'app', liveId: '9' }, isAllowed: true, isFallback: false },
  { entry: 'the list in the app', options: { sourceType: 'app', target: 'list' }, isAllowed: false, isFallback: false },
  { entry: 'the list on a web page', options: { target: 'list' }, isAllowed: true, isFallback: true },
  { entry: 'a blank room id', options: { liveId: ' ' }, isAllowed: false, isFallback: false },
])('guests may open $entry: $isAllowed, also after a rejected login: $isFallback', (row) => {
  expect(isLiveEntryGuestAllowed(row.options)).toBe(row.isAllowed)
  expect(shouldFallbackToLiveGuestOnInvalidToken(row.options)).toBe(row.isFallback)
})

test.each([
  ['请先完成登录授权', true],
  [new Error('游客不能观看，登录后再试'), true],
  [{ msg: '需要登录' }, true],
  [new Error('游客人数已满'), false],
  [undefined, false],
])('the error %o means that a login is required: %s', (error, isLoginRequired) => {
  expect(shouldRedirectGuestEntryToLogin(error)).toBe(isLoginRequired)
})

test('a guest keeps their id, unless the stored id is blank', () => {
  storage.set('liveGuestId', ' ')
  const id = getOrCreateLiveGuestId()
  expect(id).toMatch(/^guest_[0-9a-z]+_[0-9a-z]{1,8}$/)
  expect(getOrCreateLiveGuestId()).toBe(id)
})

describe('after a failed login in WeChat, the user may continue as a guest', () => {
  const FALLBACK_MS = 300_000
  const CURRENT_ENTRY = { liveId: '9' }

  function checkFallback(markedRoute: string, ageMs = 0) {
    vi.useFakeTimers({ toFake: ['Date'] })
    markLiveEntryWechatGuestFallback(markedRoute)
    vi.advanceTimersByTime(ageMs)
    return {
      isAllowed: shouldUseLiveEntryWechatGuestFallback(CURRENT_ENTRY),
      isStillStored: storage.get('liveWechatGuestFallback') !== undefined,
    }
  }

  test('for five minutes', () => {
    const route = 'https://a.example/x#/pages/live/entry?roomId=9'
    expect(checkFallback(route, FALLBACK_MS - 1)).toEqual({ isAllowed: true, isStillStored: true })
  })

  test('only in the room for which the login has failed', () => {
    expect(checkFallback('/#/pages/live/entry?liveId=8')).toEqual({ isAllowed: false, isStillStored: true })
  })

  test.each([
    ['that has expired', 'pages/live/entry?liveId=9', FALLBACK_MS],
    ['for an entry that requires a phone number', 'pages/live/entry?bindPhone=Required', 0],
    ['for another page', 'pages/live/replay', 0],
  ])('but a mark %s is removed', (_, route, ageMs) => {
    expect(checkFallback(route, ageMs)).toEqual({ isAllowed: false, isStillStored: false })
  })
})
