import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { CONTENT_SOURCE, contentSource } from '@/apis/contentSource'
import { withAppInBackground } from '@/platform/appState'
import { finishNewDaysFun } from '@/services/campaign'
import { cancelTimer, pageDwellTime, setSubTypeOfResource } from '@/services/studyTime'
import { startSession } from '@/store/session'

/** What the app reports about the time that the user spends on pages, and about tasks of campaigns. */

const HOUR = 3600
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
afterEach(() => vi.useRealTimers())

describe('the time on pages', () => {
  const advanceSeconds = (seconds: number) => vi.advanceTimersByTime(seconds * 1000)

  test('is reported from one minute on', async () => {
    pageDwellTime()
    advanceSeconds(59)
    await cancelTimer()
    expect(getSentFields('studyDuration')).toEqual([])

    pageDwellTime()
    advanceSeconds(60)
    await cancelTimer()
    expect(getSentFields('studyDuration')).toMatchObject([{ duration: '60' }])
  })

  test('continues on the next page, and doesn’t include the time in the background', async () => {
    pageDwellTime()
    advanceSeconds(30)
    await withAppInBackground(async () => advanceSeconds(2 * HOUR))
    pageDwellTime()
    advanceSeconds(35)
    await cancelTimer()
    expect(getSentFields('studyDuration')).toMatchObject([{ duration: '65' }])
  })

  test('is reported once if the timer is stopped several times', async () => {
    pageDwellTime()
    advanceSeconds(65)
    await Promise.all([cancelTimer(), cancelTimer()])
    advanceSeconds(120)
    await cancelTimer()
    expect(getSentFields('studyDuration')).toHaveLength(1)
  })
})

describe('how the user came to an item', () => {
  const FROM_SEARCH = { subTypeOfResource: CONTENT_SOURCE.SEARCH, pkId: 8 }

  test('stays stored while the user is on the page of that item', () => {
    contentSource.set(FROM_SEARCH)
    setSubTypeOfResource('8')
    expect(contentSource.get()).toEqual(FROM_SEARCH)
  })

  test('is forgotten on the page of another item', () => {
    contentSource.set(FROM_SEARCH)
    setSubTypeOfResource(9)
    expect(contentSource.get()).toEqual({ subTypeOfResource: '', pkId: 9 })
  })
})

test('the report of a campaign task resolves with nothing if it fails', async () => {
  const SHARE_TASK = 4
  startSession({ token: 't', userinfo: { userId: 1 } })
  fetchMock.mockRejectedValueOnce(new Error('offline'))
  expect(await finishNewDaysFun(SHARE_TASK)).toBeUndefined()
  expect(getSentFields('fulfilTask')).toMatchObject([{ activityId: '', taskType: '4' }])
})
