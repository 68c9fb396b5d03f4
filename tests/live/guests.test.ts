/** Watching live rooms without a login. */

import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { storeFailedLogin, canContinueAfterFailedLogin } from '@/features/live/entry/guestFallback'
import {
  getGuestId,
  canEnterAsGuest,
  canContinueWithInvalidToken,
  isLoginRequiredError,
} from '@/features/live/entry/guests'
import { storage } from '@/platform/storage'

beforeEach(() => localStorage.clear())
afterEach(() => vi.useRealTimers())

// In the app, guests may only open a room, and users with an invalid token have to log in again. Web pages also show
// guests the list of rooms, and let users with an invalid token continue as guests.
const ENTRIES = [
  {
    entry: 'a room in the app',
    options: { sourceType: 'app', liveId: '9' },
    isOpenToGuests: true,
    isOpenWithInvalidToken: false,
  },
  {
    entry: 'the list in the app',
    options: { sourceType: 'app', target: 'list' },
    isOpenToGuests: false,
    isOpenWithInvalidToken: false,
  },
  {
    entry: 'the list on a web page',
    options: { sourceType: 'h5', target: 'list' },
    isOpenToGuests: true,
    isOpenWithInvalidToken: true,
  },
  {
    entry: 'a room with a blank id on a web page',
    options: { sourceType: 'h5', liveId: ' ' },
    isOpenToGuests: false,
    isOpenWithInvalidToken: false,
  },
]
test.each(ENTRIES)('$entry is open to guests: $isOpenToGuests', ({ options, isOpenToGuests }) => {
  expect(canEnterAsGuest(options)).toBe(isOpenToGuests)
})
test.each(ENTRIES)(
  '$entry is open to users with an invalid token: $isOpenWithInvalidToken',
  ({ options, isOpenWithInvalidToken }) => {
    expect(canContinueWithInvalidToken(options)).toBe(isOpenWithInvalidToken)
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
  expect(isLoginRequiredError(error)).toBe(isLoginRequired)
})

test('a guest keeps their id, unless the stored id is blank', () => {
  storage.set('liveGuestId', ' ')
  const id = getGuestId()
  expect(id).toMatch(/^guest_[0-9a-z]+_[0-9a-z]{1,8}$/)
  expect(getGuestId()).toBe(id)
})

// When a login in WeChat has failed, the app stores the route of that entry. The user may then enter the same room as a
// guest.
describe('after a failed login in WeChat', () => {
  const PERMISSION_DURATION_MS = 5 * 60_000
  const ROUTE = 'pages/live/entry?liveId=9'

  /**
   * Lets the login fail at `failedRoute`, and the user enter room 9 after `waitMs`. Returns whether the user may enter
   * as a guest, and whether the route is still stored.
   */
  function enterAfterFailedLogin(failedRoute: string, waitMs = 0) {
    vi.useFakeTimers({ toFake: ['Date'] })
    storeFailedLogin(failedRoute)
    vi.advanceTimersByTime(waitMs)
    // This also removes a stored route that is of no more use.
    const isAllowed = canContinueAfterFailedLogin({ liveId: '9' })
    const isRouteStored = storage.get('liveWechatGuestFallback') !== undefined
    return { isAllowed, isRouteStored }
  }

  test('after a failed login, the user may continue as a guest for five minutes', () => {
    const lastMoment = PERMISSION_DURATION_MS - 1
    expect(enterAfterFailedLogin(ROUTE, lastMoment)).toEqual({ isAllowed: true, isRouteStored: true })
    expect(enterAfterFailedLogin(ROUTE, PERMISSION_DURATION_MS)).toEqual({ isAllowed: false, isRouteStored: false })
  })

  test.each([ROUTE, `/#/${ROUTE}`, 'https://a.example/x#/pages/live/entry?roomId=9'])(
    'the user may continue as a guest if the route of the failed login is written as %s',
    (route) => {
      expect(enterAfterFailedLogin(route).isAllowed).toBe(true)
    },
  )

  test('the user may not enter another room as a guest, but can still return to the first one', () => {
    expect(enterAfterFailedLogin('pages/live/entry?liveId=8')).toEqual({ isAllowed: false, isRouteStored: true })
  })

  test.each([
    { reason: 'the entry requires a phone number', failedRoute: `${ROUTE}&bindPhone=Required` },
    { reason: 'the login failed on another page', failedRoute: 'pages/live/replay?liveId=9' },
  ])('the user may never continue as a guest if $reason', ({ failedRoute }) => {
    expect(enterAfterFailedLogin(failedRoute)).toEqual({ isAllowed: false, isRouteStored: false })
  })
})
