/** How the page of a broadcast counts its viewers, and reloads the broadcast until its stream is available. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BROADCAST_STATUS } from '@/apis/records/live'
import { PRE_WX_LIVE, WX_LIVE } from '@/features/live/broadcast/kinds'
import { useBroadcast } from '@/features/live/broadcast/useBroadcast'
import { relaunch } from '@/navigation'
import { phonePrompt } from '@/store/gate'
import { advanceTime, leaveAppAndReturn } from '../support/clock'
import { fakeFetch, success, type FakeResponse } from '../support/fakeFetch'
import { runInPage } from '../support/runInPage'

const MINUTE_MS = 60_000
const HOUR_MS = 60 * MINUTE_MS

/** How long before its start the broadcast is opened. */
const COUNTDOWN_MS = 5000

/** A time after the countdown and the reload at its end, and before the next reload of a broadcast that is late. */
const AFTER_COUNTDOWN_MS = 20_000

const SERVER_TIME = Date.UTC(2026, 0, 1)

/** The phone's clock is wrong by a day. */
const PHONE_TIME = SERVER_TIME - 24 * HOUR_MS

const ON_AIR_RESPONSE = success({ liveBroadcasting: { status: BROADCAST_STATUS.LIVE }, status: true, onLineCount: 3 })

/** Creates the response for a broadcast that hasn't started. If `msUntilStart` is negative, the broadcast is late. */
const createAnnouncementResponse = (msUntilStart: number) =>
  success({
    liveBroadcasting: { status: BROADCAST_STATUS.ANNOUNCED, airtime: SERVER_TIME + msUntilStart },
    systemTime: SERVER_TIME,
  })

beforeEach(() => {
  vi.useFakeTimers({ now: PHONE_TIME })
  // The page varies its delays by up to 50 %, so that phones don't all send their requests together. With this value, each
  // delay has its average length.
  vi.spyOn(Math, 'random').mockReturnValue(0.5)
})
afterEach(async () => {
  await closePage()
  vi.useRealTimers()
})

const closePage = () => relaunch('pages/live/entry')

type Responses = Partial<Record<'getBroadCastInfo' | 'getViewCount', FakeResponse>>

/**
 * Opens the page of a broadcast, and returns what `useBroadcast` returns. A test can change `responses` later.
 * `getRequestTypes` lists the requests so far: `info` for the broadcast itself, and `add`, `query` or `subtract` for
 * the number of viewers.
 */
async function openBroadcast(responses: Responses, kind = WX_LIVE) {
  const requests = fakeFetch(responses)
  const broadcast = await runInPage(() => useBroadcast(kind), { path: 'pages/home/wxLive/WxLive', query: { id: 1 } })
  await advanceTime(0)
  const getRequestTypes = () => requests.map(({ body }) => new URLSearchParams(body).get('type') ?? 'info')
  /** Moves the time forward, and returns how many requests the page has sent meanwhile. */
  async function countRequestsDuring(ms: number) {
    const previousCount = requests.length
    await advanceTime(ms)
    return requests.length - previousCount
  }
  return { ...broadcast, getRequestTypes, countRequestsDuring }
}

/** Opens a broadcast that is about to start. When the page reloads it at its start, the server doesn't respond. */
async function openBroadcastAndLoseServer() {
  const responses: Responses = { getBroadCastInfo: createAnnouncementResponse(COUNTDOWN_MS) }
  const broadcast = await openBroadcast(responses)
  responses.getBroadCastInfo = 'offline'
  return { ...broadcast, responses }
}

test.each([
  {
    title: 'a viewer is counted until the page closes',
    kind: WX_LIVE,
    viewerResponse: success({ onLineCount: 4 }),
    // The user opens the page, waits for a minute, and closes the page.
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
    // The user opens the page, returns to the app, and waits for a minute.
    expectedRequests: ['info', 'info', 'query'],
  },
])('$title', async ({ kind, viewerResponse, expectedRequests }) => {
  const { getRequestTypes } = await openBroadcast(
    { getBroadCastInfo: ON_AIR_RESPONSE, getViewCount: viewerResponse },
    kind,
  )
  await leaveAppAndReturn()
  // The page requests the number of viewers every minute.
  await advanceTime(MINUTE_MS)
  await closePage()
  // After the page has closed, it must not send further requests.
  await advanceTime(2 * MINUTE_MS)
  expect(getRequestTypes()).toEqual(expectedRequests)
})

test("the countdown follows the server's clock", async () => {
  const { countdown } = await openBroadcast({ getBroadCastInfo: createAnnouncementResponse(COUNTDOWN_MS) })
  expect(countdown.secondsLeft.value).toBe(COUNTDOWN_MS / 1000)
})

test('a broadcast that is late is reloaded every minute until its stream is available', async () => {
  const responses: Responses = { getBroadCastInfo: createAnnouncementResponse(COUNTDOWN_MS) }
  const { request, countdown, getRequestTypes } = await openBroadcast(responses)
  responses.getBroadCastInfo = createAnnouncementResponse(-1000)
  await advanceTime(AFTER_COUNTDOWN_MS)
  expect(countdown.secondsLeft.value).toBe(0)
  expect(getRequestTypes()).toEqual(['info', 'info'])
  await advanceTime(MINUTE_MS)
  expect(getRequestTypes()).toEqual(['info', 'info', 'info'])

  responses.getBroadCastInfo = ON_AIR_RESPONSE
  await advanceTime(MINUTE_MS)
  expect(request.data.value?.status).toBe(true)
})

test('a broadcast that was postponed is only reloaded at its new time', async () => {
  const responses: Responses = { getBroadCastInfo: createAnnouncementResponse(COUNTDOWN_MS) }
  const { request, getRequestTypes } = await openBroadcast(responses)
  // At the end of the countdown, the page learns that the broadcast starts nine minutes later.
  responses.getBroadCastInfo = createAnnouncementResponse(9 * MINUTE_MS)
  await advanceTime(8 * MINUTE_MS)
  expect(getRequestTypes()).toEqual(['info', 'info'])

  responses.getBroadCastInfo = ON_AIR_RESPONSE
  await advanceTime(2 * MINUTE_MS)
  expect(request.data.value?.status).toBe(true)
})

test('a broadcast that is more than 12 hours late is reloaded only once', async () => {
  const { getRequestTypes } = await openBroadcast({ getBroadCastInfo: createAnnouncementResponse(-13 * HOUR_MS) })
  await advanceTime(HOUR_MS)
  expect(getRequestTypes()).toEqual(['info', 'info'])
})

test('while the server does not respond, the page retries less and less often, up to once a minute', async () => {
  const { request, responses, countRequestsDuring } = await openBroadcastAndLoseServer()
  // The reload at the end of the countdown, and two retries.
  expect(await countRequestsDuring(AFTER_COUNTDOWN_MS)).toBe(3)
  await advanceTime(HOUR_MS)
  expect(await countRequestsDuring(10 * MINUTE_MS)).toBe(10)

  responses.getBroadCastInfo = ON_AIR_RESPONSE
  await advanceTime(MINUTE_MS)
  expect(request.data.value?.status).toBe(true)
})

test('returns to the app do not start further series of retries', async () => {
  const { countRequestsDuring } = await openBroadcastAndLoseServer()
  await advanceTime(HOUR_MS)
  for (let i = 0; i < 5; i++) {
    await leaveAppAndReturn()
    await advanceTime(0) // Each return reloads the broadcast, which fails.
  }
  expect(await countRequestsDuring(10 * MINUTE_MS)).toBe(10)
})

test('a user without a phone number has to add one', async () => {
  const PHONE_REQUIRED = 201
  await openBroadcast({ getBroadCastInfo: { code: PHONE_REQUIRED, msg: '请先绑定手机号' } })
  expect(phonePrompt).toEqual({ isShown: true, isMandatory: true })
})
