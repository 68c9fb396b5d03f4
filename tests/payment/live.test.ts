/*
 * Follows a purchase that starts in a live room through the app. `liveTrade.set` accepts or
 * refuses the purchase, `liveReentry` keeps the way back for a limited time, `buildRoomUrl` and
 * `returnToRoom` lead the user back, and `bindLiveOrder` reports the order to the live service.
 * Both contexts are kept in `localStorage`, so it is emptied before each test. Real timers come
 * back after each test, because one test uses a fake clock.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { config } from '@/config'
import { liveReentry, liveTrade } from '@/services/live/contexts'
import { bindLiveOrder } from '@/services/live/order'
import { returnToRoom, buildRoomUrl } from '@/services/live/room'

const ROOM = 'pages/live/detail/index'
const WEB = config.liveDomain
const handOver = {
  traceId: 't1',
  liveId: 9,
  goodsId: 5,
  source: 'velmora',
  sourceType: 'A',
  returnUrl: `${WEB}/`,
  reentryUrl: `${ROOM}?liveId=9`,
  liveApiBase: `${config.liveApi}/x`,
  handoffToken: 'a%2Fb',
}

beforeEach(() => localStorage.clear())
afterEach(() => vi.useRealTimers())

test.each([
  ['another source', { source: 'live' }],
  ['a strange host behind one slash', { returnUrl: 'https:/evil.example/' }],
  ['no trace', { traceId: ' ' }],
  ['addresses of a strange host', { reentryUrl: `https://evil.example/${ROOM}?liveId=9` }],
])('a hand-over with %s is not kept and leaves the one before', (_, change) => {
  // The trace id "before" is a marker. A refused `set` must neither overwrite nor clear what an
  // earlier call has stored.
  liveTrade.set({ ...handOver, traceId: 'before' })
  expect(liveTrade.set({ ...handOver, ...change })).toBeUndefined()
  expect(liveTrade.get()?.traceId).toBe('before')
})

test('of several addresses the one counts that says most about its room', () => {
  // The other address in the list names the same page without any parameters, so this one with
  // four wins.
  const full = `/${ROOM}?liveId=9&source=velmora&sourceType=A&traceId=t1`
  expect(liveTrade.set({ ...handOver, reentryUrl: encodeURIComponent(`${WEB}/#/${ROOM},${full}`) })?.reentryUrl).toBe(
    full,
  )
})

test('the way back is open for twelve hours', () => {
  vi.useFakeTimers()
  liveReentry.set(handOver)
  vi.advanceTimersByTime(12 * 3600_000)
  // The limit is inclusive: after exactly 43,200,000 ms the entry still counts. One millisecond
  // later, reading it returns nothing and also removes it from the storage.
  expect(liveReentry.get()).toBeDefined()
  vi.advanceTimersByTime(1)
  expect(liveReentry.get()).toBeUndefined()
  expect(localStorage).toHaveLength(0)
})

describe("the room's address", () => {
  test('stands behind "#" in the live web app, and what it says already is not said twice', () => {
    liveReentry.set(handOver)
    // No context is passed, so the data has to come from what `liveReentry` stored. Its address
    // already has `liveId=9`, which must not be appended again.
    expect(buildRoomUrl(undefined, { state: 'true' })).toBe(
      `${new URL(WEB).origin}/live-web/#/${ROOM}?liveId=9&thirdPartyGoodsId=5&goodsId=5&traceId=t1&source=velmora&sourceType=A&state=true`,
    )
  })
  test('that leads nowhere is no return, and the purchase keeps its room', async () => {
    liveTrade.set({ ...handOver, returnUrl: '/x' })
    expect(await returnToRoom(liveTrade.get())).toBe(false)
    expect(liveTrade.get()).toBeDefined()
  })
})

test.each([
  ['the configured service', handOver.liveApiBase, 1],
  ['no other', 'https://evil.example/api', 0],
  ['no other with one slash', 'https:/evil.example', 0],
  ['no other without slashes', 'https:evil.example', 0],
  ['no other with backslashes', 'https:\\\\evil.example', 0],
])('an order and its token go to %s', async (_, liveApiBase, calls) => {
  const fetch = vi.fn(async () => new Response(JSON.stringify({ code: 200, data: 'bound' })))
  vi.stubGlobal('fetch', fetch)
  // A refused binding rejects. Turning that into `undefined` lets one assertion cover both
  // outcomes.
  const answer = await bindLiveOrder(liveTrade.set({ ...handOver, liveApiBase })!, { orderNo: 'N1', orderId: 3 }).catch(
    () => undefined,
  )
  expect([answer, fetch.mock.calls.length]).toEqual([calls ? 'bound' : undefined, calls])
  if (calls) {
    expect(fetch).toHaveBeenCalledWith(
      `${new URL(config.liveApi).origin}/api/v1/app/purchase/order-binding`,
      expect.objectContaining({
        headers: { 'Content-Type': 'application/json', Authorization: 'Bearer a/b' },
        body: JSON.stringify({ traceId: 't1', orderNo: 'N1', orderNO: 'N1', orderId: '3' }),
      }),
    )
  }
})
