/** How the page of a broadcast counts its viewers, and reloads the broadcast until its stream is available. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BROADCAST_STATUS } from '@/apis/records/live'
import { PRE_WX_LIVE, WX_LIVE } from '@/features/live/broadcast/kinds'
import { useBroadcast } from '@/features/live/broadcast/useBroadcast'
import { relaunch } from '@/navigation'
import { withAppInBackground } from '@/platform/appState'
import { phonePrompt } from '@/store/gate'
import { advanceTime } from '../support/clock'
import { fakeFetch, success, type FakeResponse } from '../support/fakeFetch'
import { runInPage } from '../support/runInPage'

const MINUTE_MS = 60_000
const HOUR_MS = 60 * MINUTE_MS

/**
 * Until the stream is available, the page reloads the broadcast every 30 to 90 seconds. The delay is random, so that
 * not all phones send their requests at once.
 */
const MIN_RELOAD_DELAY_MS = 30_000
const MAX_RELOAD_DELAY_MS = 90_000

const SERVER_TIME = Date.UTC(2026, 0, 1)
/** The phone's clock is wrong by a day. */
const PHONE_TIME = SERVER_TIME - 24 * HOUR_MS

const ON_AIR = success({ liveBroadcasting: { status: BROADCAST_STATUS.LIVE }, status: true, onLineCount: 3 })
/** Creates the response for a broadcast that hasn't started. If `msUntilStart` is negative, the broadcast is late. */
const createAnnouncement = (msUntilStart: number) =>
  success({
    liveBroadcasting: { status: BROADCAST_STATUS.ANNOUNCED, airtime: SERVER_TIME + msUntilStart },
    systemTime: SERVER_TIME,
  })

beforeEach(() => {
  vi.useFakeTimers({ now: PHONE_TIME })
})
afterEach(() => vi.useRealTimers())

const closePage = () => relaunch('pages/live/entry')
const leaveAppAndReturn = () => withAppInBackground(async () => {})

type Responses = Partial<Record<'getBroadCastInfo' | 'getViewCount', FakeResponse>>

/**
 * Opens the page of a broadcast. A test can change `responses` later. `getRequestTypes` lists the requests so far:
 * `info` for the broadcast itself, and `add`, `query` or `subtract` for the number of viewers.
 */
async function openBroadcast(responses: Responses, kind = WX_LIVE) {
  await closePage()
  const requests = fakeFetch(responses)
  const page = await runInPage(() => useBroadcast(kind), { path: 'pages/home/wxLive/WxLive', query: { id: 1 } })
  await advanceTime(0)
  const getRequestTypes = () => requests.map(({ body }) => new URLSearchParams(body).get('type') ?? 'info')
  return { ...page, getRequestTypes }
}

test.each([
  {
    title: 'a viewer is counted until the page closes',
    kind: WX_LIVE,
    viewerResponse: success({ onLineCount: 4 }),
    expectedRequests: ['info', 'add', 'query', 'subtract'],
  },
  {
    title: 'a viewer whom the server may not have counted is not subtracted',
    kind: WX_LIVE,
    viewerResponse: 'offline' as const,
    expectedRequests: ['info', 'add', 'query'],
  },
  {
    title: 'a preview reloads after each return to the app, and its viewer is not counted',
    kind: PRE_WX_LIVE,
    viewerResponse: success({ onLineCount: 4 }),
    expectedRequests: ['info', 'info', 'query'],
  },
])('$title', async ({ kind, viewerResponse, expectedRequests }) => {
  const { getRequestTypes } = await openBroadcast({ getBroadCastInfo: ON_AIR, getViewCount: viewerResponse }, kind)
  await leaveAppAndReturn()
  // The page requests the number of viewers every minute.
  await advanceTime(MINUTE_MS)
  await closePage()
  // After the page has closed, it must not send further requests.
  await advanceTime(2 * MINUTE_MS)
  expect(getRequestTypes()).toEqual(expectedRequests)
})

test("the countdown follows the server's clock", async () => {
  const { countdown } = await openBroadcast({ getBroadCastInfo: createAnnouncement(5000) })
  expect(countdown.secondsLeft.value).toBe(5)
})

test('a broadcast that is late is reloaded now and then until its stream is available', async () => {
  const responses: Responses = { getBroadCastInfo: createAnnouncement(5000), getViewCount: success({}) }
  const { request, countdown, getRequestTypes } = await openBroadcast(responses)
  responses.getBroadCastInfo = createAnnouncement(-1000)
  await advanceTime(20_000)
  expect(countdown.secondsLeft.value).toBe(0)
  // The page has reloaded once, at the end of the countdown.
  expect(getRequestTypes()).toEqual(['info', 'info'])

  responses.getBroadCastInfo = ON_AIR
  await advanceTime(MAX_RELOAD_DELAY_MS)
  expect(request.data.value?.status).toBe(true)
})

test('a broadcast that was postponed is reloaded at its new time', async () => {
  const responses: Responses = { getBroadCastInfo: createAnnouncement(5000), getViewCount: success({}) }
  const { request } = await openBroadcast(responses)
  // At the end of the countdown, the page learns that the broadcast starts almost ten minutes later.
  responses.getBroadCastInfo = createAnnouncement(590_000)
  await advanceTime(20_000)
  responses.getBroadCastInfo = ON_AIR
  await advanceTime(10 * MINUTE_MS)
  expect(request.data.value?.status).toBe(true)
})

test('a broadcast that is more than 12 hours late is reloaded only once', async () => {
  const { getRequestTypes } = await openBroadcast({ getBroadCastInfo: createAnnouncement(-13 * HOUR_MS) })
  await advanceTime(HOUR_MS)
  expect(getRequestTypes()).toEqual(['info', 'info'])
})

test('while the server does not respond, the page retries less and less often', async () => {
  const responses: Responses = { getBroadCastInfo: createAnnouncement(5000), getViewCount: success({}) }
  const { request, getRequestTypes } = await openBroadcast(responses)
  const countRequests = () => getRequestTypes().length
  responses.getBroadCastInfo = 'offline'
  await advanceTime(20_000)
  // After the first request and the one at the end of the countdown, there was at least one retry.
  expect(countRequests()).toBeGreaterThan(2)

  await advanceTime(HOUR_MS)
  // Each return to the app sends a request as well. These must not start further series of retries.
  for (let i = 0; i < 5; i++) await leaveAppAndReturn()
  const countAfterAnHour = countRequests()
  const quickRetriesAndReturns = 20
  expect(countAfterAnHour).toBeLessThan(HOUR_MS / MIN_RELOAD_DELAY_MS + quickRetriesAndReturns)
  await advanceTime(10 * MINUTE_MS)
  const newRequests = countRequests() - countAfterAnHour
  expect(newRequests).toBeLessThanOrEqual((10 * MINUTE_MS) / MIN_RELOAD_DELAY_MS + 1)

  responses.getBroadCastInfo = ON_AIR
  await advanceTime(MAX_RELOAD_DELAY_MS)
  expect(request.data.value?.status).toBe(true)
})

test('a user without a phone number has to add one', async () => {
  const PHONE_REQUIRED = 201
  await openBroadcast({ getBroadCastInfo: { code: PHONE_REQUIRED, msg: '请先绑定手机号' } })
  expect(phonePrompt).toEqual({ isShown: true, isMandatory: true })
})
