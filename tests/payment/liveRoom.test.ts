/**
 * A live room sends the user to the shop to buy something, and passes the purchase and the address of the room. The
 * code calls them "trade" and "reentry".
 */

import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { config } from '@/config'
import { liveReentryStore, liveTradeStore } from '@/services/live/contexts'
import { bindLiveOrder } from '@/services/live/order'
import { receiveLiveReentry, receiveLiveTrade } from '@/services/live/receiveContexts'
import { buildRoomUrl, returnToRoom } from '@/services/live/room'

const LIVE_APP_URL = config.liveDomain
const ROOM_PATH = 'pages/live/detail/index'
const EVIL_SITE = 'https://evil.example'

/** `new URL()` reads each of these as `EVIL_SITE`, although they don't begin with "https://". */
const MALFORMED_EVIL_URLS = ['https:/evil.example', 'https:evil.example', 'https:\\\\evil.example']

/** The purchase as a live room passes it. The field names are those of the live rooms' web app. */
const LIVE_TRADE = {
  traceId: 't1',
  liveId: 9,
  goodsId: 5,
  source: 'velmora',
  sourceType: 'A',
  returnUrl: `${LIVE_APP_URL}/`, // The app for live rooms.
  reentryUrl: `${ROOM_PATH}?liveId=9`, // The page of the room in that app.
  liveApiBase: `${config.liveApi}/ignored-path`, // Only the origin is used.
  handoffToken: 'a%2Fb', // Still URL-encoded. The app decodes it to "a/b".
}

beforeEach(() => localStorage.clear())
afterEach(() => vi.useRealTimers())

test.each([
  { problem: 'another source', changes: { source: 'live' } },
  { problem: 'no trace id', changes: { traceId: ' ' } },
  { problem: 'the address of another site', changes: { reentryUrl: `${EVIL_SITE}/${ROOM_PATH}?liveId=9` } },
  { problem: 'a malformed address of another site', changes: { returnUrl: MALFORMED_EVIL_URLS[0] } },
])('a purchase with $problem is rejected, and the previous one stays', ({ changes }) => {
  receiveLiveTrade({ ...LIVE_TRADE, traceId: 'previous' })
  expect(receiveLiveTrade({ ...LIVE_TRADE, ...changes })).toBeUndefined()
  expect(liveTradeStore.get()?.traceId).toBe('previous')
})

test('if the room passes a list of addresses, the one with the most parameters is stored', () => {
  const shortAddress = `${LIVE_APP_URL}/#/${ROOM_PATH}`
  const fullAddress = `/${ROOM_PATH}?liveId=9&source=velmora&sourceType=A&traceId=t1`
  const reentryUrl = encodeURIComponent(`${shortAddress},${fullAddress}`)
  expect(receiveLiveTrade({ ...LIVE_TRADE, reentryUrl })?.reentryUrl).toBe(fullAddress)
})

test('a comma in the address of a picture does not cut the address off', () => {
  const coverUrl = 'https://pictures.example/cover.jpg?x-oss-process=image/resize,w_200'
  expect(receiveLiveTrade({ ...LIVE_TRADE, coverUrl })?.coverUrl).toBe(coverUrl)
})

test('the way back into the room is forgotten after twelve hours', () => {
  vi.useFakeTimers()
  receiveLiveReentry(LIVE_TRADE)
  vi.advanceTimersByTime(12 * 3600_000)
  expect(liveReentryStore.get()).toBeDefined()

  vi.advanceTimersByTime(1)
  expect(liveReentryStore.get()).toBeUndefined()
  expect(localStorage).toHaveLength(0)
})

test('the address of the room contains each parameter once', () => {
  receiveLiveReentry(LIVE_TRADE) // The stored address already contains `liveId`.
  const params = 'liveId=9&thirdPartyGoodsId=5&goodsId=5&traceId=t1&source=velmora&sourceType=A&state=true'
  const { origin } = new URL(LIVE_APP_URL)
  expect(buildRoomUrl(liveReentryStore.get()!, { state: 'true' })).toBe(`${origin}/live-web/#/${ROOM_PATH}?${params}`)
})

test('the purchase stays stored if its room cannot be opened', async () => {
  receiveLiveTrade({ ...LIVE_TRADE, returnUrl: '/no-host' })
  expect(await returnToRoom(liveTradeStore.get())).toBe(false)
  expect(liveTradeStore.get()).toBeDefined()
})

describe('orders from a live room', () => {
  const fetchMock = vi.fn(async () => new Response(JSON.stringify({ code: 200, data: 'bound' })))
  beforeEach(() => {
    fetchMock.mockClear()
    vi.stubGlobal('fetch', fetchMock)
  })
  const bindOrder = (liveApiBase: string) =>
    bindLiveOrder(receiveLiveTrade({ ...LIVE_TRADE, liveApiBase })!, { orderNo: 'N1', orderId: 3 })

  test('the order and its token are sent to the configured live service', async () => {
    expect(await bindOrder(LIVE_TRADE.liveApiBase)).toBe('bound')
    expect(fetchMock).toHaveBeenCalledExactlyOnceWith(
      `${new URL(config.liveApi).origin}/api/v1/app/purchase/order-binding`,
      expect.objectContaining({
        headers: { 'Content-Type': 'application/json', Authorization: 'Bearer a/b' },
        // The service expects the number in both spellings.
        body: JSON.stringify({ traceId: 't1', orderNo: 'N1', orderNO: 'N1', orderId: '3' }),
      }),
    )
  })

  test.each([`${EVIL_SITE}/api`, ...MALFORMED_EVIL_URLS])(
    'the order and its token are not sent to %s',
    async (otherService) => {
      await expect(bindOrder(otherService)).rejects.toThrow('missing_live_trade_binding_origin')
      expect(fetchMock).not.toHaveBeenCalled()
    },
  )
})
