/**
 * What the app reports about the time that the user spends on pages, about how they found an item, and about tasks of
 * campaigns.
 */

import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { CONTENT_SOURCE, contentSource, setSubTypeOfResource as clearSourceOfOtherItems } from '@/apis/contentSource'
import { withAppInBackground } from '@/platform/appState'
import { finishNewDaysFun as reportCampaignTask, NewDaysTaskType } from '@/services/campaign'
import { cancelTimer as stopAndReportPageTime, pageDwellTime as startPageTimer } from '@/services/studyTime'
import { endSession, startSession } from '@/store/session'

const HOUR_IN_SECONDS = 3600
const fetchMock = vi.fn(async (_url: string, _options: { body: string }) => new Response('{"code":0,"data":null}'))
/** Returns the fields of all requests to this endpoint. */
const getSentFields = (endpoint: string) =>
  fetchMock.mock.calls
    .filter(([url]) => url.endsWith(`/${endpoint}`))
    .map(([, { body }]) => Object.fromEntries(new URLSearchParams(body)))

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', fetchMock)
  fetchMock.mockClear()
  localStorage.clear()
})
afterEach(() => {
  endSession('logout')
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

describe('the time on pages', () => {
  const advanceSeconds = (seconds: number) => vi.advanceTimersByTime(seconds * 1000)

  // If a test fails before it stops the timer, its time must not count in the next test.
  afterEach(stopAndReportPageTime)

  test('is only reported if it is at least a minute', async () => {
    startPageTimer()
    advanceSeconds(59)
    await stopAndReportPageTime()
    expect(getSentFields('studyDuration')).toEqual([])

    startPageTimer()
    advanceSeconds(60)
    await stopAndReportPageTime()
    expect(getSentFields('studyDuration')).toMatchObject([{ duration: '60' }])
  })

  test('continues on the next page', async () => {
    startPageTimer()
    advanceSeconds(30)
    startPageTimer() // The user has opened another page.
    advanceSeconds(35)
    await stopAndReportPageTime()
    expect(getSentFields('studyDuration')).toMatchObject([{ duration: '65' }])
  })

  test('does not include the time in the background', async () => {
    startPageTimer()
    advanceSeconds(30)
    await withAppInBackground(async () => advanceSeconds(2 * HOUR_IN_SECONDS))
    advanceSeconds(35)
    await stopAndReportPageTime()
    expect(getSentFields('studyDuration')).toMatchObject([{ duration: '65' }])
  })

  test('is reported once if the timer is stopped several times', async () => {
    startPageTimer()
    advanceSeconds(65)
    await Promise.all([stopAndReportPageTime(), stopAndReportPageTime()])
    advanceSeconds(120)
    await stopAndReportPageTime()
    expect(getSentFields('studyDuration')).toHaveLength(1)
  })
})

describe('how the user came to an item', () => {
  const FROM_SEARCH = { subTypeOfResource: CONTENT_SOURCE.SEARCH, pkId: 8 }

  test('stays stored while the user is on the page of that item', () => {
    contentSource.set(FROM_SEARCH)
    clearSourceOfOtherItems('8') // Pages know the id from their query, as a string.
    expect(contentSource.get()).toEqual(FROM_SEARCH)
  })

  test('is replaced by an empty source on the page of another item', () => {
    contentSource.set(FROM_SEARCH)
    clearSourceOfOtherItems(9)
    expect(contentSource.get()).toEqual({ subTypeOfResource: '', pkId: 9 })
  })
})

test('a campaign task that could not be reported causes no error', async () => {
  startSession({ token: 't', userinfo: { userId: 1 } })
  fetchMock.mockRejectedValueOnce(new Error('offline'))
  expect(await reportCampaignTask(NewDaysTaskType.share)).toBeUndefined()
  const NO_CAMPAIGN = '' // The user hasn't opened a campaign.
  expect(getSentFields('fulfilTask')).toMatchObject([{ activityId: NO_CAMPAIGN, taskType: '4' }])
})
