import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { config } from '@/config'
import { liveReentryStore, liveTradeStore, receiveLiveReentry, receiveLiveTrade } from '@/services/live/contexts'
import { bindLiveOrder } from '@/services/live/order'
import { buildRoomUrl, returnToRoom } from '@/services/live/room'

/** A live room hands a purchase over to the shop, together with the way back into the room. */

const LIVE_APP = config.liveDomain
const ROOM_PATH = 'pages/live/detail/index'
const EVIL_SITE = 'https://evil.example'

/** What a live room hands over. The field names are those of the live rooms. */
const TRADE = {
  traceId: 't1',
  liveId: 9,
  goodsId: 5,
  source: 'velmora',
  sourceType: 'A',
  returnUrl: `${LIVE_APP}/`, // The app for live rooms.
  reentryUrl: `${ROOM_PATH}?liveId=9`, // The page of the room in that app.
  liveApiBase: `${config.liveApi}/x`,
  handoffToken: 'a%2Fb', // Encoded, because it comes from an address.
}

beforeEach(() => localStorage.clear())
afterEach(() => vi.useRealTimers())

test.each([
  { problem: 'another source', changes: { source: 'live' } },
  { problem: 'no trace id', changes: { traceId: ' ' } },
  { problem: 'the address of another site', changes: { reentryUrl: `${EVIL_SITE}/${ROOM_PATH}?liveId=9` } },
  { problem: 'the address of another site behind a single slash', changes: { returnUrl: 'https:/evil.example/' } },
])('a purchase with $problem is rejected, and the previous one stays', ({ changes }) => {
  receiveLiveTrade({ ...TRADE, traceId: 'previous' })
  expect(receiveLiveTrade({ ...TRADE, ...changes })).toBeUndefined()
  expect(liveTradeStore.get()?.traceId).toBe('previous')
})

test('of several addresses, the one with the most parameters is stored', () => {
  const shortAddress = `${LIVE_APP}/#/${ROOM_PATH}`
  const fullAddress = `/${ROOM_PATH}?liveId=9&source=velmora&sourceType=A&traceId=t1`
  const reentryUrl = encodeURIComponent(`${shortAddress},${fullAddress}`)
  expect(receiveLiveTrade({ ...TRADE, reentryUrl })?.reentryUrl).toBe(fullAddress)
})

test('the way back into the room is forgotten after twelve hours', () => {
  vi.useFakeTimers()
  receiveLiveReentry(TRADE)
  vi.advanceTimersByTime(12 * 3600_000)
  expect(liveReentryStore.get()).toBeDefined()

  vi.advanceTimersByTime(1)
  expect(liveReentryStore.get()).toBeUndefined()
  expect(localStorage).toHaveLength(0)
})

test('the address of the room contains each parameter once', () => {
  receiveLiveReentry(TRADE)
  const params = 'liveId=9&thirdPartyGoodsId=5&goodsId=5&traceId=t1&source=velmora&sourceType=A&state=true'
  const { origin } = new URL(LIVE_APP)
  expect(buildRoomUrl(liveReentryStore.get()!, { state: 'true' })).toBe(`${origin}/live-web/#/${ROOM_PATH}?${params}`)
})

test('the purchase stays stored if its room cannot be opened', async () => {
  receiveLiveTrade({ ...TRADE, returnUrl: '/x' })
  expect(await returnToRoom(liveTradeStore.get())).toBe(false)
  expect(liveTradeStore.get()).toBeDefined()
})

describe('the order and its token', () => {
  const bindOrder = (liveApiBase: string) =>
    bindLiveOrder(receiveLiveTrade({ ...TRADE, liveApiBase })!, { orderNo: 'N1', orderId: 3 })
  const fetch = vi.fn(async () => new Response(JSON.stringify({ code: 200, data: 'bound' })))
  beforeEach(() => {
    fetch.mockClear()
    vi.stubGlobal('fetch', fetch)
  })

  test('are sent to the configured live service', async () => {
    expect(await bindOrder(TRADE.liveApiBase)).toBe('bound')
    expect(fetch).toHaveBeenCalledExactlyOnceWith(
      `${new URL(config.liveApi).origin}/api/v1/app/purchase/order-binding`,
      expect.objectContaining({
        headers: { 'Content-Type': 'application/json', Authorization: 'Bearer a/b' },
        body: JSON.stringify({ traceId: 't1', orderNo: 'N1', orderNO: 'N1', orderId: '3' }),
      }),
    )
  })

  test.each([`${EVIL_SITE}/api`, 'https:/evil.example', 'https:evil.example', 'https:\\\\evil.example'])(
    'are not sent to %s',
    async (otherService) => {
      await expect(bindOrder(otherService)).rejects.toThrow()
      expect(fetch).not.toHaveBeenCalled()
    },
  )
})
