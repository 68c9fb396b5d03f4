/**
 * The promoter is the person whose shared link the user has opened. The user becomes the promoter's follower, and for
 * ten minutes, their orders contain the promoter's id.
 */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  hasActivePromoter,
  clearPromoter,
  followPromoter,
  getPromoteIdForOrder,
  setPromoter,
} from '@/services/promotion'
import { endLogin } from '@/services/userSwitch'
import { endSession, startSession } from '@/store/session'
import { createDeferred } from '../support/deferred'

const PROMOTER_ID = 123

/** With this argument, the user's orders contain the promoter's id, but the user doesn't follow the promoter. */
const ONLY_FOR_ORDERS = true
const NEXT_SESSION = { token: 'u', userinfo: { userId: 2 } }
const MINUTE = 60_000

/**
 * Each call creates a new `Response`, because a body can only be read once.
 */
const fetchMock = vi.fn(async (_url: string, _options: { body: string }) => new Response('{"code":0,"data":null}'))

/** Returns the ids of the promoters whom the app has asked the server to follow. */
const getFollowedPromoterIds = () =>
  fetchMock.mock.calls
    .filter(([url]) => url.endsWith('/lockFans'))
    .map(([, { body }]) => new URLSearchParams(body).get('recommendId'))

const logIn = () => startSession({ token: 't', userinfo: { userId: 1 } })

// The session and the storage outlive a single test, so both are reset here. `mockClear` forgets
// the recorded calls but keeps the default answer.
beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', fetchMock)
  fetchMock.mockClear()
  endSession('logout')
  localStorage.clear()
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

// The login comes after the invalid id, so the missing request cannot be explained by the user
// being a guest.
test.each([0, -1, '', 'abc', 'undefined', undefined])('a promoter with the invalid id %j is ignored', (id) => {
  setPromoter(id)
  logIn()
  followPromoter()
  expect(hasActivePromoter()).toBe(false)
  expect(getFollowedPromoterIds()).toEqual([])
})

test('a guest follows the promoter once, after the login', () => {
  setPromoter(PROMOTER_ID)
  expect(getFollowedPromoterIds()).toEqual([])
  logIn()
  followPromoter()
  followPromoter()
  expect(getFollowedPromoterIds()).toEqual([String(PROMOTER_ID)])
})

test('if the request is lost, the user follows the promoter after the next login', async () => {
  // Only the next request fails. Later ones get the default answer again.
  fetchMock.mockRejectedValueOnce(new Error('offline'))
  logIn()
  setPromoter(PROMOTER_ID)
  // The asynchronous variant also lets pending promises settle, which the rejection needs to reach
  // the app.
  await vi.advanceTimersByTimeAsync(1) // The request fails.
  // Forgets the failed attempt, so that the expectation below only sees the second one.
  fetchMock.mockClear()

  followPromoter() // Runs after each login.
  expect(getFollowedPromoterIds()).toEqual([String(PROMOTER_ID)])
})

test('if the user logs out before the request is lost, the next user does not follow the promoter', async () => {
  // Holds the request open, so that its failure can be placed after the logout.
  const connectionLoss = createDeferred()
  fetchMock.mockImplementationOnce(async () => {
    await connectionLoss.promise
    throw new Error('offline')
  })
  logIn()
  setPromoter(PROMOTER_ID)
  await vi.advanceTimersByTimeAsync(1)
  expect(getFollowedPromoterIds()).toEqual([String(PROMOTER_ID)])
  // The logout has to come before the failure. A lost request makes the promoter due again, and
  // here that must not carry over to the next user.
  endLogin('logout')
  connectionLoss.resolve()
  await vi.advanceTimersByTimeAsync(1)
  fetchMock.mockClear()

  startSession(NEXT_SESSION)
  followPromoter()
  expect(getFollowedPromoterIds()).toEqual([])
})

test('the next user does not follow the previous user’s promoter after opening the link to a ticket', async () => {
  fetchMock.mockRejectedValueOnce(new Error('offline'))
  logIn()
  setPromoter(PROMOTER_ID)
  await vi.advanceTimersByTimeAsync(1)
  endSession('expired')
  const loginEndedAt = Date.now()
  // This millisecond makes the second promoter newer than `loginEndedAt`. `clearPromoter` keeps a
  // promoter who was set after the given time.
  await vi.advanceTimersByTimeAsync(1)
  setPromoter(PROMOTER_ID + 1, ONLY_FOR_ORDERS)
  fetchMock.mockClear()

  clearPromoter(loginEndedAt)
  startSession(NEXT_SESSION)
  followPromoter()
  // Neither promoter is followed: 123 belonged to the previous user, and 124 only counts for
  // orders.
  expect(getFollowedPromoterIds()).toEqual([])
  expect(getPromoteIdForOrder()).toBe(PROMOTER_ID + 1)
})

test('nobody follows a promoter who only counts for orders', () => {
  logIn()
  setPromoter(PROMOTER_ID, ONLY_FOR_ORDERS)
  followPromoter()
  expect(getPromoteIdForOrder()).toBe(PROMOTER_ID)
  expect(getFollowedPromoterIds()).toEqual([])
})

test("an order contains the promoter's id if the link was opened less than ten minutes ago", () => {
  setPromoter(PROMOTER_ID, ONLY_FOR_ORDERS)
  expect(getPromoteIdForOrder()).toBe(PROMOTER_ID)
  vi.advanceTimersByTime(9 * MINUTE)
  expect(getPromoteIdForOrder()).toBe(PROMOTER_ID)
  // The limit itself is excluded: after 9 minutes the id is still there, and after exactly 10 it
  // is gone. Asking for the expired id also removes it from the storage.
  vi.advanceTimersByTime(MINUTE)
  expect(getPromoteIdForOrder()).toBe('')
  expect(localStorage.getItem('promoteId')).toBeNull()
})

test("the promoter is forgotten if the phone's clock has been set back", () => {
  setPromoter(PROMOTER_ID, ONLY_FOR_ORDERS)
  // The stored time is now one second in the future. Its negative age would pass a check for less
  // than ten minutes, so it has to be rejected separately.
  vi.setSystemTime(Date.now() - 1000)
  expect(hasActivePromoter()).toBe(false)
  expect(localStorage.getItem('promoteId')).toBeNull()
})
