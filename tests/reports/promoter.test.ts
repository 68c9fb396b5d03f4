import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { checkPromoteIdTime, followPromoter, getPromoteIdForOrder, setPromoteId } from '@/services/promotion'
import { endLogin } from '@/services/userSwitch'
import { endSession, startSession } from '@/store/session'

/** The promoter is the user whose shared link somebody has opened. */

const PROMOTER = '123'
const OTHER_PROMOTER = 456
const MINUTE = 60_000

const fetchMock = vi.fn(async (_url: string, _options: { body: string }) => new Response('{"code":0,"data":null}'))
/** Returns the promoters whom the user has followed. */
const getFollowedIds = () =>
  fetchMock.mock.calls
    .filter(([url]) => url.endsWith('/lockFans'))
    .map(([, { body }]) => new URLSearchParams(body).get('recommendId'))

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', fetchMock)
  fetchMock.mockClear()
  endSession('logout')
  localStorage.clear()
})
afterEach(() => vi.useRealTimers())

test.each([0, -1, '', 'abc', 'undefined', undefined])('ignores the invalid id %j', (id) => {
  setPromoteId(id)
  startSession({ token: 't', userinfo: { userId: 1 } })
  followPromoter()
  expect(checkPromoteIdTime()).toBe(false)
  expect(getFollowedIds()).toEqual([])
})

test('a guest follows the promoter once, after the login', () => {
  setPromoteId(PROMOTER)
  expect(getFollowedIds()).toEqual([])
  startSession({ token: 't', userinfo: { userId: 1 } })
  followPromoter()
  followPromoter()
  expect(getFollowedIds()).toEqual([PROMOTER])
})

test('if the request is lost, the same user follows after the next login, but no other user', async () => {
  async function followWithoutNetwork(onRequest = () => {}) {
    fetchMock.mockImplementationOnce(async () => {
      onRequest()
      throw new Error('offline')
    })
    startSession({ token: 't', userinfo: { userId: 1 } })
    setPromoteId(PROMOTER)
    await vi.advanceTimersByTimeAsync(1)
    fetchMock.mockClear()
  }

  await followWithoutNetwork()
  followPromoter()
  expect(getFollowedIds()).toEqual([PROMOTER])

  await followWithoutNetwork(() => {
    vi.advanceTimersByTime(1)
    endLogin('logout')
  })
  startSession({ token: 'u', userinfo: { userId: 2 } })
  followPromoter()
  expect(getFollowedIds()).toEqual([])
})

test('nobody follows a promoter who only counts for orders', () => {
  startSession({ token: 't', userinfo: { userId: 1 } })
  setPromoteId(OTHER_PROMOTER, true)
  vi.advanceTimersByTime(MINUTE)
  expect(getPromoteIdForOrder()).toBe(OTHER_PROMOTER)
  expect(getFollowedIds()).toEqual([])
})

test('orders name the promoter for ten minutes', () => {
  setPromoteId(OTHER_PROMOTER, true)
  expect(getPromoteIdForOrder()).toBe(OTHER_PROMOTER)
  vi.advanceTimersByTime(9 * MINUTE)
  expect(getPromoteIdForOrder()).toBe(OTHER_PROMOTER)
  vi.advanceTimersByTime(MINUTE)
  expect(getPromoteIdForOrder()).toBe('')
  expect(localStorage.getItem('promoteId')).toBeNull()
})

test('a promoter from before the clock was set back no longer counts', () => {
  setPromoteId(OTHER_PROMOTER, true)
  vi.setSystemTime(Date.now() - 1000)
  expect(checkPromoteIdTime()).toBe(false)
  expect(localStorage.getItem('promoteId')).toBeNull()
})
