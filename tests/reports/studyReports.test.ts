/** Tests how the app reports the time that the user spends on pages. */

import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { withAppInBackground } from '@/platform/appState'
import { cancelTimer as stopDwellTimerAndReport, pageDwellTime as startDwellTimer } from '@/services/studyTime'
import { endSession } from '@/store/session'

const HOUR_IN_SECONDS = 3600
const fetchMock = vi.fn(async (_url: string, _options: { body: string }) => new Response('{"code":0,"data":null}'))

/** Returns the fields of all requests to this endpoint. */
const getSentFields = (endpoint: string) =>
  fetchMock.mock.calls
    .filter(([url]) => url.endsWith(`/${endpoint}`))
    .map(([, { body }]) => Object.fromEntries(new URLSearchParams(body)))

beforeEach(() => {
  // The fake timers also replace `Date`, so the measured time is exactly what a test advances.
  vi.useFakeTimers()
  vi.stubGlobal('fetch', fetchMock)
  fetchMock.mockClear()
  localStorage.clear()
})
// The hook of the inner group runs before this one, so its last report still meets the fake clock
// and the mock. For the same reason, the session ends before the globals are restored.
afterEach(() => {
  endSession('logout')
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

describe('the time on pages', () => {
  const advanceSeconds = (seconds: number) => vi.advanceTimersByTime(seconds * 1000)

  // If a test fails before it stops the timer, its time must not count in the next test.
  afterEach(stopDwellTimerAndReport)

  test('the time on pages is only reported if it is at least a minute', async () => {
    startDwellTimer()
    advanceSeconds(59)
    await stopDwellTimerAndReport()
    expect(getSentFields('studyDuration')).toEqual([])

    // The 59 seconds from before are lost: had they been kept, the report would say 119. Exactly
    // 60 seconds are enough.
    startDwellTimer()
    advanceSeconds(60)
    await stopDwellTimerAndReport()
    expect(getSentFields('studyDuration')).toMatchObject([{ duration: '60' }])
  })

  test('the time on a page continues on the next one', async () => {
    startDwellTimer()
    advanceSeconds(30)
    // Starting a running timer doesn't reset it. Otherwise only 35 seconds would remain, too few
    // for a report.
    startDwellTimer() // The user has opened another page.
    advanceSeconds(35)
    await stopDwellTimerAndReport()
    expect(getSentFields('studyDuration')).toMatchObject([{ duration: '65' }])
  })

  test('the time on pages does not include the time in the background', async () => {
    startDwellTimer()
    advanceSeconds(30)
    // If these two hours counted, the duration would be 7265.
    await withAppInBackground(async () => advanceSeconds(2 * HOUR_IN_SECONDS))
    advanceSeconds(35)
    await stopDwellTimerAndReport()
    expect(getSentFields('studyDuration')).toMatchObject([{ duration: '65' }])
  })

  test('the time on pages is reported once if the timer is stopped several times', async () => {
    startDwellTimer()
    advanceSeconds(65)
    // The second call starts before the first one has finished, so the time must already be taken
    // when the request begins.
    await Promise.all([stopDwellTimerAndReport(), stopDwellTimerAndReport()])
    // Two more minutes would be enough for another report if the timer were still running.
    advanceSeconds(120)
    await stopDwellTimerAndReport()
    expect(getSentFields('studyDuration')).toHaveLength(1)
  })
})
