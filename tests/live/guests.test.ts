/** Watching live rooms without a login. */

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

beforeEach(() => localStorage.clear())
afterEach(() => vi.useRealTimers())

test.each([
  {
    entry: 'a room in the app',
    options: { sourceType: 'app', liveId: '9' },
    isAllowed: true,
    isAllowedAfterInvalidToken: false,
  },
  {
    entry: 'the list in the app',
    options: { sourceType: 'app', target: 'list' },
    isAllowed: false,
    isAllowedAfterInvalidToken: false,
  },
  {
    entry: 'the list on a web page',
    options: { target: 'list' },
    isAllowed: true,
    isAllowedAfterInvalidToken: true,
  },
  {
    entry: 'a room with a blank id',
    options: { liveId: ' ' },
    isAllowed: false,
    isAllowedAfterInvalidToken: false,
  },
])(
  'guests may open $entry: $isAllowed. Users with an invalid token may continue there as guests: $isAllowedAfterInvalidToken',
  ({ options, isAllowed, isAllowedAfterInvalidToken }) => {
    expect(isLiveEntryGuestAllowed(options)).toBe(isAllowed)
    expect(shouldFallbackToLiveGuestOnInvalidToken(options)).toBe(isAllowedAfterInvalidToken)
  },
)

// The live service has no code for this, so the app searches the message for words about a login.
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

// When a login in WeChat has failed, the app stores the route of that entry. The user may then enter the same room as a
// guest.
describe('after a failed login in WeChat, the user may continue as a guest', () => {
  const FALLBACK_LIFETIME_MS = 5 * 60_000
  const ROUTE = 'pages/live/entry?liveId=9'

  /** The login fails at `failedRoute`, and the user enters room 9 after `waitMs`. */
  function enterAfterFailedLogin(failedRoute: string, waitMs = 0) {
    vi.useFakeTimers({ toFake: ['Date'] })
    markLiveEntryWechatGuestFallback(failedRoute)
    vi.advanceTimersByTime(waitMs)
    return {
      isAllowed: shouldUseLiveEntryWechatGuestFallback({ liveId: '9' }),
      isRouteStored: storage.get('liveWechatGuestFallback') !== undefined,
    }
  }

  test('for five minutes', () => {
    expect(enterAfterFailedLogin(ROUTE, FALLBACK_LIFETIME_MS - 1)).toEqual({ isAllowed: true, isRouteStored: true })
    expect(enterAfterFailedLogin(ROUTE, FALLBACK_LIFETIME_MS)).toEqual({ isAllowed: false, isRouteStored: false })
  })

  test.each([ROUTE, `/#/${ROUTE}`, 'https://a.example/x#/pages/live/entry?roomId=9'])(
    'if the route is written as %s',
    (route) => {
      expect(enterAfterFailedLogin(route).isAllowed).toBe(true)
    },
  )

  test('but not in another room', () => {
    expect(enterAfterFailedLogin('pages/live/entry?liveId=8')).toEqual({ isAllowed: false, isRouteStored: true })
  })

  test.each([
    ['the entry requires a phone number', `${ROUTE}&bindPhone=Required`],
    ['the login failed on another page', 'pages/live/replay?liveId=9'],
  ])('but not if %s', (_, route) => {
    expect(enterAfterFailedLogin(route)).toEqual({ isAllowed: false, isRouteStored: false })
  })
})
