import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BROADCAST_STATUS } from '@/apis/records/live'
import { PRE_WX_LIVE, WX_LIVE } from '@/features/live/broadcast/kinds'
import { useBroadcast } from '@/features/live/broadcast/useBroadcast'
import { relaunch } from '@/navigation'
import { withAppInBackground } from '@/platform/appState'
import { phonePrompt } from '@/store/gate'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { fakeFetch, success, type FakeResponse } from './fakeFetch'

const MINUTE_MS = 60_000
const HOUR_MS = 60 * MINUTE_MS

/** Far from the time of the phone's clock, because the two may differ. */
const SERVER_TIME = Date.UTC(2026, 0, 1)
const ON_AIR = success({ liveBroadcasting: { status: BROADCAST_STATUS.LIVE }, status: true, onLineCount: 3 })
/** A broadcast that starts in `ms`. If that is negative, the broadcast should have started already. */
const startsIn = (ms: number) =>
  success({
    liveBroadcasting: { status: BROADCAST_STATUS.ANNOUNCED, airtime: SERVER_TIME + ms },
    systemTime: SERVER_TIME,
  })

beforeEach(() => void vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

const closePage = () => relaunch('pages/live/entry')
const leaveAppAndReturn = () => withAppInBackground(async () => {})

interface Responses {
  BroadCastInfo: FakeResponse
  ViewCount?: FakeResponse
}

/**
 * Opens the page of a broadcast. `getRequestTypes` lists the requests so far: `info` for the broadcast itself, and `add`, `query` or
 * `subtract` for the number of viewers.
 */
async function openBroadcast(responses: Responses, kind = WX_LIVE) {
  await closePage()
  const requests = fakeFetch(responses as unknown as Record<string, FakeResponse>)
  const page = await runInPage(() => useBroadcast(kind), { path: 'pages/home/wxLive/WxLive', query: { id: 1 } })
  await advanceTime(0)
  const getRequestTypes = () => requests.map(({ body }) => new URLSearchParams(body).get('type') ?? 'info')
  return { ...page, getRequestTypes }
}

test.each([
  {
    title: 'a viewer is counted until the page closes',
    kind: WX_LIVE,
    ViewCount: success({ onLineCount: 4 }),
    expectedRequests: ['info', 'add', 'query', 'subtract'],
  },
  {
    title: 'a viewer whom the server may not have counted is not subtracted',
    kind: WX_LIVE,
    ViewCount: 'offline' as const,
    expectedRequests: ['info', 'add', 'query'],
  },
  {
    title: 'a preview reloads after each return to the app, and its viewer is not counted',
    kind: PRE_WX_LIVE,
    ViewCount: success({ onLineCount: 4 }),
    expectedRequests: ['info', 'info', 'query'],
  },
])('$title', async ({ kind, ViewCount, expectedRequests }) => {
  const { getRequestTypes } = await openBroadcast({ BroadCastInfo: ON_AIR, ViewCount }, kind)
  await leaveAppAndReturn()
  await advanceTime(MINUTE_MS)
  await closePage()
  await advanceTime(2 * MINUTE_MS)
  expect(getRequestTypes()).toEqual(expectedRequests)
})

test("the countdown follows the server's clock", async () => {
  const { countdown } = await openBroadcast({ BroadCastInfo: startsIn(5000) })
  expect(countdown.secondsLeft.value).toBe(5)
})

test('a broadcast that is late is reloaded now and then until its stream is available', async () => {
  const responses: Responses = { BroadCastInfo: startsIn(5000), ViewCount: success({}) }
  const { request, countdown, getRequestTypes } = await openBroadcast(responses)
  responses.BroadCastInfo = startsIn(-1000)
  await advanceTime(20_000)
  expect(countdown.secondsLeft.value).toBe(0)
  expect(getRequestTypes()).toEqual(['info', 'info'])

  responses.BroadCastInfo = ON_AIR
  await advanceTime(1.5 * MINUTE_MS)
  expect(request.data.value?.status).toBe(true)
})

test('a broadcast that was postponed is reloaded at its new time', async () => {
  const responses: Responses = { BroadCastInfo: startsIn(5000), ViewCount: success({}) }
  const { request } = await openBroadcast(responses)
  responses.BroadCastInfo = startsIn(590_000)
  await advanceTime(20_000)
  responses.BroadCastInfo = ON_AIR
  await advanceTime(10 * MINUTE_MS)
  expect(request.data.value?.status).toBe(true)
})

test('a broadcast that should have started 13 hours ago is reloaded only once', async () => {
  const { getRequestTypes } = await openBroadcast({ BroadCastInfo: startsIn(-13 * HOUR_MS) })
  await advanceTime(HOUR_MS)
  expect(getRequestTypes()).toEqual(['info', 'info'])
})

test('while the server does not respond, the page retries less and less often', async () => {
  const responses: Responses = { BroadCastInfo: startsIn(5000), ViewCount: success({}) }
  const { request, getRequestTypes } = await openBroadcast(responses)
  const countRequests = () => getRequestTypes().length
  responses.BroadCastInfo = 'offline'
  await advanceTime(20_000)
  expect(countRequests()).toBeGreaterThan(2)

  await advanceTime(HOUR_MS)
  // Each return to the app sends a request as well. These must not start further series of retries.
  for (let i = 0; i < 5; i++) await leaveAppAndReturn()
  const countAfterAnHour = countRequests()
  expect(countAfterAnHour).toBeLessThan(140)
  await advanceTime(10 * MINUTE_MS)
  expect(countRequests() - countAfterAnHour).toBeLessThan(22)

  responses.BroadCastInfo = ON_AIR
  await advanceTime(1.5 * MINUTE_MS)
  expect(request.data.value?.status).toBe(true)
})

test('a user without a phone number has to add one', async () => {
  const PHONE_REQUIRED = 201
  await openBroadcast({ BroadCastInfo: { code: PHONE_REQUIRED, msg: '请先绑定手机号' } })
  expect(phonePrompt).toEqual({ isShown: true, isMandatory: true })
})
